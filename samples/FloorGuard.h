#pragma once
#include "engine/physics/TriggerListener.h"
#include "samples/Hole.h"

namespace samples {

// What falls into another hole must not come to lie on this one's floor.
class FloorGuard : public Component, public TriggerListener {
public:
  void OnCreated() override { m_hole = object->GetAbove<Hole>(); }
  void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
  void OnTriggerStay(Collider& other) override;

private:
  Ref<Hole> m_hole;
};

}  // namespace samples
