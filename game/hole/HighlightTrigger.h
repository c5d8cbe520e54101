/*
 * Declares the trigger that collects falling objects near a hole and holds the rules for
 * highlighting them. Init has to come first, since the size and level questions all read the hole
 * it stores. The trigger doesn't light anything itself: it offers the set and the answers, and
 * only turns a highlight off when an object leaves.
 */
#pragma once
#include <set>

#include "engine/physics/TriggerListener.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class FallingObject;
class Hole;

// The ground round the player's hole where what can be eaten may shine.
class HighlightTrigger : public Component, public TriggerListener {
public:
  void Init(Hole&);
  Vec3 GetTriggerSize() const;
  bool CanBeEaten(int objSizeRequired) const, UnderMaxSizeDiff(int objSizeRequired) const;
  bool ShouldHighlight(int objSizeRequired) const { return CanBeEaten(objSizeRequired) && UnderMaxSizeDiff(objSizeRequired); }
  float HighlightThickness(int objSizeRequired) const;
  const std::set<Ref<FallingObject>>& NearbyObjects() const { return m_nearbyObjects; }

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

private:
  void OnLevelChanged(int) { transform->SetLocalScale(GetTriggerSize()); }
  Ref<Hole> m_hole;
  std::set<Ref<FallingObject>> m_nearbyObjects;
};

}  // namespace game
