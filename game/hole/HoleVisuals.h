#pragma once
#include "engine/base/Routine.h"
#include "engine/motion/Sequence.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Text.h"
#include "game/core/SerializableDictionary.h"
#include "game/feel/GameplayArtStyleConfig.h"
#include "game/hole/HoleAppearance.h"

namespace game {

class PowerupsService;
enum class PowerUpType;

// Which cap and tube remote configuration gives the hole.
class HoleGeometrySelector : public Component {
public:
  struct HoleGeometryMeshes {
    Ref<Mesh> CapMesh, TubeMesh;
    void Describe(Fields&);
  };
  void UpdateMeshFilters(DefaultHoleVariant variant);  // one that it doesn't know changes nothing
  void DebugNextGeometry();
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  SerializableDictionary<DefaultHoleVariant, HoleGeometryMeshes> m_holeGeometryMeshesByID;
  Ref<MeshRenderer> m_capMeshFilter, m_tubeMeshFilter;
  int m_debugGeometryConfigOffset = 0;
};

// The hole's newer look, if remote configuration wants it.
class HoleDefaultSkinVisualMutation : public Component {
public:
  static constexpr float HoleCapScaleY = 0.65f;
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  Ref<HoleAppearance> m_look;
  Ref<Material> m_holeTubeAndCapMaterial;
  Ref<Mesh> m_holeCapMesh, m_holeTubeMesh;
  Ref<MeshRenderer> m_capMeshRenderer, m_tubeMeshRenderer;
};

// A circle that shows the hole through whatever hides it.
class HoleXrayManager : public Component {
public:
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  Ref<SceneObject> m_XrayCircleStrong, m_XrayCircleSubtle;
};

// The line around a hole to wear.
class HoleOutline : public Component {
public:
  void SetSprite(Ref<Sprite> sprite) { spriteRenderer->sprite = sprite; }
  void Describe(Fields&) override;

private:
  Ref<SpriteRenderer> spriteRenderer;
};

// An effect that faces the player.
class HoleVFXLookAtMainCamera : public Component {
public:
  void OnCreated() override;
  void OnFrame() override;

private:
  Ref<Transform> m_camera;
};

// Two eyes that stare at something.
class SkullEye : public Component {
public:
  void Enable(Ref<Transform> target);
  void Disable();
  void OnCreated() override { Disable(); }
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  Routine Reveal();
  Ref<Transform> _head, _target;
  std::vector<Ref<SceneObject>> _eyes;
  std::vector<Ref<LineRenderer>> _lineRenderers;  // one for each eye
  Routine m_revealing;
};

}  // namespace game
