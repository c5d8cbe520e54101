#pragma once
#include "engine/physics/TriggerListener.h"
#include "samples/Hole.h"

namespace samples {

// Lets things fall into its hole, and eats them once they have.
class Mouth : public Component, public TriggerListener {
public:
  static constexpr float EatenBelow = -3;
  void OnCreated() override { m_hole = object->GetAbove<Hole>(); }
  void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

private:
  Ref<Hole> m_hole;
};

}  // namespace samples
