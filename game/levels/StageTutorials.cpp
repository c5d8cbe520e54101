/*
 * Leads the player through the first levels with hint balloons, each shown until the player has
 * done what it asks. In both tutorials the pre-game step shows the first balloon, and the main
 * step takes over with it already visible, follows the hole and hides it. Later balloons are shown
 * and hidden within the main step. The waits carry the token, and EndInternal hides whatever may
 * still be up.
 */
#include "game/levels/StageTutorials.h"

#include "engine/base/Wait.h"
#include "game/core/UIExtensions.h"
#include "game/hole/Hole.h"
#include "game/hud/GameHudService.h"
#include "game/hud/MissionsHUD.h"

namespace game {

// ---- Move, eat, look at the goals

Task<> StageTutorial_FTUE1::ExecutePreGameAsync(Token token) {
  co_await Delay(m_moveBalloonDelay, Clock::Scaled, token);
  PlaceAboveHole(*m_moveHintBalloon);
  m_moveHintBalloon->Show(true);
}

Task<> StageTutorial_FTUE1::ExecuteAsync(Token token) {
  Track("ftue1_step_1_pre");
  const Vec3 start = Player().CurrentPosition();
  // Measures the straight distance from the starting point, not the path travelled, and it must
  // exceed the minimum.
  const auto hasNotMoved = [this, start] { return glm::distance(Player().CurrentPosition(), start) <= m_minimumMoveDistance; };
  co_await FollowWhile(*m_moveHintBalloon, hasNotMoved, token);
  m_moveHintBalloon->Hide(true);
  Track("ftue1_step_1_post");

  Track("ftue1_step_2_pre");
  co_await Delay(m_eatBalloonDelay, Clock::Scaled, token);
  m_eatHintBalloon->Show(true);
  // Counted after the delay, so earlier meals don't help: with 4 eaten by now and 3 asked for, the
  // balloon stays until 7.
  const int enough = ObjectsEaten() + m_amountOfItemsToEat;
  co_await FollowWhile(
      *m_eatHintBalloon, [enough] { return ObjectsEaten() < enough; }, token);
  m_eatHintBalloon->Hide(true);
  Track("ftue1_step_2_post");

  Track("ftue1_step_3_pre");
  co_await Delay(m_missionsBalloonDelay, Clock::Scaled, token);
  // Without the goals HUD the balloon is still shown, just not attached to the cards.
  if (const Ref<MissionsHUD> goals = HudElement<MissionsHUD>())
    UIUtils::FollowUIItemInADifferentCanvas(*goals->Cards().As<RectTransform>(), *m_missionsHintBalloon->transform.As<RectTransform>(),
                                            {0, -385});
  m_missionsHintBalloon->Show(true);
  // Taken before the minimum duration, so something eaten during that delay already satisfies the
  // wait after it. The balloon goes once both the time has passed and one more object is eaten.
  const int oneMore = ObjectsEaten() + 1;
  co_await Delay(m_missionsBalloonMinDuration, Clock::Scaled, token);
  co_await Until([oneMore] { return ObjectsEaten() >= oneMore; }, token);
  m_missionsHintBalloon->Hide(true);
  Track("ftue1_step_3_post");
}

void StageTutorial_FTUE1::EndInternal() {
  // May come at any step, so it hides all three without asking which is showing, and skips those
  // not set.
  for (const Ref<HintBalloonView>& balloon : {m_moveHintBalloon, m_eatHintBalloon, m_missionsHintBalloon})
    if (balloon) balloon->Hide(true);
}

void StageTutorial_FTUE1::Describe(Fields& fields) {
  fields(NAMED(m_moveHintBalloon))(NAMED(m_eatHintBalloon))(NAMED(m_missionsHintBalloon))(NAMED(m_minimumMoveDistance));
  fields(NAMED(m_amountOfItemsToEat))(NAMED(m_moveBalloonDelay))(NAMED(m_eatBalloonDelay))(NAMED(m_missionsBalloonDelay));
  fields(NAMED(m_missionsBalloonMinDuration));
}

// ---- Grow

Task<> StageTutorial_FTUE2::ExecutePreGameAsync(Token token) {
  co_await Delay(m_initialDelay, Clock::Scaled, token);
  PlaceAboveHole(*m_hintBalloon);
  m_hintBalloon->Show(true);
}

Task<> StageTutorial_FTUE2::ExecuteAsync(Token token) {
  Track("ftue2_step_1_pre");
  // Relative to the level at this moment: at level 1 with 2 level-ups asked for, the hint stays
  // until level 3.
  const int target = Player().Level + m_amountOfLevelUps;
  co_await FollowWhile(
      *m_hintBalloon, [this, target] { return Player().Level < target; }, token);
  m_hintBalloon->Hide(true);
  Track("ftue2_step_1_post");
}

void StageTutorial_FTUE2::EndInternal() {
  if (m_hintBalloon) m_hintBalloon->Hide(true);
}

void StageTutorial_FTUE2::Describe(Fields& fields) { fields(NAMED(m_hintBalloon))(NAMED(m_amountOfLevelUps))(NAMED(m_initialDelay)); }

}  // namespace game
