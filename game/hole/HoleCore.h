#pragma once
#include "engine/physics/TriggerListener.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class Hole;

// As wide as its hole: swallows any smaller hole that lies inside.
class HoleCore : public Component, public TriggerListener {
public:
  void OnCreated() override;
  void OnTriggerEnter(Collider& other) override { Notify(other, true); }
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override { Notify(other, false); }

private:
  Ref<Hole> LivingHoleOf(const Collider& other) const;  // none: that is no other hole's core, or one of them is dead
  void Notify(const Collider& other, bool enter);
  Ref<Hole> m_hole;
};

}  // namespace game
