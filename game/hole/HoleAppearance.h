#pragma once
#include "engine/motion/Tween.h"
#include "engine/render/ParticleSystem.h"

namespace game {
using namespace engine;

// What one sees of a hole: the opening in the ground, its tube, and the rim around it.
class HoleAppearance : public Component {
public:
  Color color;
  float Width() const { return m_width; }
  Ref<SceneObject> Worn() const { return m_skin ? m_skin->object : nullptr; }  // none: the plain rim
  void SetWidth(float width);
  void SetColor(Color);
  // A template, 1 wide inside, in place of the plain rim; none: the rim. It lies with this turn, and may also turn with the hole.
  void Wear(Ref<SceneObject> skin, bool turns, Quat rotation);
  void ResizeSkin(float ratio);           // 0: the smallest hole, 1: the biggest
  void SetSkinHeight(float height);       // beyond all measure it grows wider than high; 0: as wide
  void Turn(Quat);                        // to where the hole moves
  void SetCapDepth(float share);          // of the tube's
  void GrowTo(float width);               // with a flash of the rim and a burst of sparkles
  void Open(float width, float seconds);  // from nothing
  void Close(float seconds);

  void OnCreated() override;
  void Describe(Fields&) override;

private:
  Color Rim() const { return m_rim; }
  void ShowRim(Color);
  void MoveTo(float width, float seconds, Ease);
  float m_width = 2, m_capDepth = 1, m_skinHeight = 0;
  Color m_rim;
  Ref<Transform> m_skin;
  Quat m_skinRotation{1, 0, 0, 0};  // while the hole moves forwards
  bool m_skinTurns = false;
  Ptr<Tween> m_growing, m_flashing;
  Ref<Transform> m_opening, m_tube, m_bottom, m_lip;
  Ref<ParticleSystem> m_burst;
};

}  // namespace game
