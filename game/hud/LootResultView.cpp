/*
 * Shows what was eaten of a loot goal and works out which share of the whole that is. The whole is
 * not stored: it is what was eaten plus what still lies in the scene.
 */
#include "game/hud/LootResultView.h"

#include <algorithm>

#include "engine/render/Sprite.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/GoalHandlers.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIAnimator.h"

namespace game {

static int PointsLeft(const Ref<UniqueObjectItem>& item) {
  Ptr<GameSessionService> session;
  int points = 0;
  if (!ServiceLocator::TryGetSceneService(session)) return points;
  for (const Ref<FallingObject>& thing : session->StaticFallingObjects)
    if (thing && thing->UniqueObjectItemTag == item) points += std::max(thing->Points, 0);
  return points;
}

float LootResultView::Setup(const LootGoalHandler& goal) {
  const int eaten = int(goal.CurrentValue()), all = eaten + PointsLeft(goal.UniqueObjectItem());
  if (goal.UniqueObjectItem()) m_icon->sprite = goal.UniqueObjectItem()->Sprite();
  m_countText->text = NumberFormattingUtils::FormatNumber(eaten);
  m_countText->object->SetActive(eaten > 0);
  object->SetActive(true);
  m_animator->ForceShow();
  // With 30 eaten and 10 left this gives 30 / 40 = 0.75. If there was nothing at all it gives 1,
  // which also avoids dividing by zero.
  return all > 0 ? float(eaten) / float(all) : 1;
}

void LootResultView::Describe(Fields& f) { f(NAMED(m_icon))(NAMED(m_animator))(NAMED(m_countText)); }

}  // namespace game
