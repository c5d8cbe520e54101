#pragma once
#include "engine/render/MeshRenderer.h"
#include "game/system/RemoteConfig.h"

namespace game {

class FallingObject;
class GameSessionService;
class Hole;
class InfiniteTower;

struct TransparencyConfig : RemoteConfig {
  bool HoleOutlineShaderEnabled = false;
  bool ThickTransparencyRaycastEnabled = true;     // what hides any part of the hole, not only its middle
  bool CameraSensitiveTransparencyEnabled = true;  // fades instead of switching
  bool OriginalMaterialsEnabled = true;
  bool KeepEatablesOpaque = true;
  void Describe(Fields& f) override;
};

// Whatever stands between the camera and the player's hole turns to clear glass.
class TransparencyManager : public Component {
public:
  static Ref<TransparencyManager> Instance();
  static constexpr int FrameSkipInterval = 3;
  void SetTarget(Ref<Transform> target, Ref<Hole> hole);
  bool IsTransparent(const SceneObject&) const;
  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  struct Part {
    Ref<MeshRenderer> renderer;
    std::vector<Ref<Material>> opaque;  // what it is made of otherwise
  };
  struct Pane {
    Ref<SceneObject> thing;
    std::vector<Part> parts;
    bool hides = true, isGlass = true;
    double switched = Time::now;  // glass stays a moment, and so does what it was: at the hole's edge it would flicker
    float opacity = Opaque, height = 0;
  };
  static constexpr float Opaque = 0.5f, FadeSeconds = 0.35f, SteadySeconds = 0.25f;
  static constexpr float RivalOpacity = 0.25f;           // of what a rival wears, at least: it warns of him
  static constexpr float ReturnSecondsPerMetre = 0.05f;  // of its height: a tower's shadow would fall over half a street at once
  static constexpr float CameraCollisionTransparencySphereRadius = 3, CameraCollisionTransparencySphereDistance = 10;
  void FindHiding();
  bool Look(SceneObject&, int holeLevelRequired, Vec3 eye);  // whether it hides the hole and has turned to glass
  bool IsEatable(int holeLevelRequired) const;
  void TurnToGlass(SceneObject&);
  Ref<Material> GlassFor(const Material& source);
  bool Hides(const SceneObject&) const;
  void Show(Pane&) const;
  std::vector<Pane> m_panes;
  std::vector<Vec4> m_beforeHole, m_nearCamera;  // planes round where things hide some of the hole, or much of the picture
  std::vector<Ref<FallingObject>> m_candidates;
  Ref<InfiniteTower> m_tower;
  float m_towerOpacity = 0;  // at least
  Ref<Material> m_transparentMaterial;
  std::map<const Material*, Ptr<Material>> m_glass;  // of what it stands for
  bool m_isGlassNearCamera = false;
  Ref<Transform> m_target;
  Ref<Hole> m_targetHole;
  Ptr<GameSessionService> m_session;
  Ptr<TransparencyConfig> m_config;
};

}  // namespace game
