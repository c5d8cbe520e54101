#pragma once
#include "engine/motion/Tween.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"

namespace samples {
using namespace engine;

// What one sees of a hole: the opening in the ground, its tube, and the rim around it.
class HoleLook : public Component {
public:
  Color color;
  void SetWidth(float width);
  void GrowTo(float width);  // with a flash of the rim and a burst of sparkles

  void OnCreated() override;
  void Describe(Fields&) override;

private:
  float Width() const { return m_width; }
  Color Rim() const { return m_rim; }
  void ShowRim(Color);
  float m_width = 2;
  Color m_rim;
  Ptr<Tween> m_growing, m_flashing;
  Ref<Transform> m_opening, m_tube, m_bottom, m_lip;
  Ref<ParticleSystem> m_burst;
};

}  // namespace samples
