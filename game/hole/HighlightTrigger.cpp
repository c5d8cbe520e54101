/*
 * Keeps track of the falling objects near the hole and answers whether, and how strongly, one of
 * them should shine. Init ties the trigger to a hole, and from then on each level change rescales
 * it. The physics callbacks fill and empty the set of nearby objects, and the limits come from the
 * remote config at each call.
 */
#include "game/hole/HighlightTrigger.h"

#include "engine/physics/Collider.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/TagUtils.h"
#include "game/system/ABTestLoader.h"

namespace game {

static float Between(float low, float high, float share) { return glm::mix(low, high, std::clamp(share, 0.f, 1.f)); }

void HighlightTrigger::Init(Hole& hole) {
  m_hole = &hole;
  hole.OnLevelChanged.Add(this, &HighlightTrigger::OnLevelChanged);
  // The event tells only of later changes, so the first size is set by hand. m_hole has to be set
  // by now, because the size is worked out from it.
  OnLevelChanged(hole.Level);
}

Vec3 HighlightTrigger::GetTriggerSize() const {
  const Ptr<GamePlayConfig> config = ABTestLoader::GetRemoteConfig<GamePlayConfig>();
  const float width = Between(config->highlightObjectsAreaMin, config->highlightObjectsAreaMax, m_hole->LevelLerp());
  return {width, 1, width};
}

bool HighlightTrigger::CanBeEaten(int objSizeRequired) const { return m_hole->Level >= objSizeRequired; }

bool HighlightTrigger::UnderMaxSizeDiff(int objSizeRequired) const {
  // The limit itself is already too much: with a limit of 3, a level 7 hole passes objects of size
  // 5 but not of size 4.
  return m_hole->Level - objSizeRequired < ABTestLoader::GetRemoteConfig<GamePlayConfig>()->highlightMaxLevelDiff;
}

float HighlightTrigger::HighlightThickness(int objSizeRequired) const {
  const Ptr<GamePlayConfig> config = ABTestLoader::GetRemoteConfig<GamePlayConfig>();
  // The closer an object is to the hole's level, the thicker its line: size 2 at level 8 lies a
  // quarter of the way from thinnest to thickest.
  return Between(config->highlightMinThickness, config->highlightMaxThickness, float(objSizeRequired) / float(m_hole->Level));
}

void HighlightTrigger::OnTriggerEnter(Collider& other) {
  if (!TagUtils::HasFallingObjectTag(other)) return;
  if (const Ref<FallingObject> object = other.Get<FallingObject>()) m_nearbyObjects.insert(object);
}

void HighlightTrigger::OnTriggerExit(Collider& other) {
  const Ref<FallingObject> object = other.Get<FallingObject>();
  // Only an object that was in the set has its highlight turned off.
  if (object && m_nearbyObjects.erase(object)) object->Highlight(false, {1, 1, 1, 1}, 0);
}

}  // namespace game
