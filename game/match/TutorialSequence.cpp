/*
 * Drives a tutorial through two parts that derived classes supply. StartAsync hands over to Run,
 * which pauses the match, waits for the component to start, plays the first part, and resumes the
 * match for the second. Whether that finishes, is cancelled or fails, End follows. StartAsync also
 * looks up the session service that Player, Session and PauseGame use unchecked, so they must not
 * be called earlier.
 */
#include "game/match/TutorialSequence.h"

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/hole/Hole.h"
#include "game/match/BaseGameManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/TutorialService.h"
#include "game/system/Brindle.h"

namespace game {

// Overrides must call this one, or Run waits in vain for the flag and gives up after five seconds.
void TutorialSequence::OnStarted() { m_hasStarted = true; }

Task<> TutorialSequence::StartAsync() {
  Brindle::TrackCustomEventWithContext("tutorial_started", {{"tutorial_id", Id()}});
  IsRunning = true;
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  OnStart.Raise();
  m_cancellationTokenSource.Renew({Lifetime()});
  std::exception_ptr error;
  try {
    co_await Run(m_cancellationTokenSource);
  } catch (const Cancelled&) {
    LogChannels::Tutorial.LogDebug("Tutorial sequence \"" + Id() + "\" was cancelled");
  } catch (...) {
    // Kept until the pause is lifted and End has run, then passed on to the caller. A
    // cancellation, by contrast, is an ordinary end and goes no further.
    error = std::current_exception();
  }
  // Still set if the sequence broke off before Run resumed the match.
  if (m_hasPaused) PauseGame(false);  // nobody else would
  End();
  if (error) std::rethrow_exception(error);
}

Task<> TutorialSequence::Run(Token token) {
  PauseGame(true);  // at once, or holes would begin to eat
  co_await Until([this, latest = Time::now + 5] { return m_hasStarted || Time::now >= latest; }, token);
  if (!m_hasStarted) {
    m_cancellationTokenSource.Cancel();
    throw Error("Tutorial sequence \"" + Id() + "\" didn't start in time");
  }
  co_await ExecutePreGameAsync(token);
  // While the player is being asked something, play doesn't begin even if the match has been
  // called.
  co_await Until([] { return BaseGameManager::IsCalled() && !IsPlayerAsked(); }, token);
  PauseGame(false);
  co_await ExecuteAsync(token);
}

void TutorialSequence::PauseGame(bool pause) {
  m_hasPaused = pause;
  if (const Ref<BaseGameManager> match = BaseGameManager::Instance()) match->IsInPregame = pause;  // until the first touch
  // The pause of a match that has ended is left as it is.
  if (!m_gameSessionService->HasGameEnded) m_gameSessionService->PauseGame(pause, *this);
}

void TutorialSequence::End() {
  // Cleared first, so that EndInternal and the listeners of OnEnd already find the tutorial
  // stopped.
  IsRunning = false;
  Brindle::TrackCustomEventWithContext("tutorial_finished", {{"tutorial_id", Id()}});
  EndInternal();
  OnEnd.Raise();
}

Ref<TutorialUIElement> TutorialSequence::GetTutorialElementAndAssert(const std::string& id, const std::string& descriptiveName) const {
  const auto tutorials = ServiceLocator::FindGlobal<TutorialService>();
  const Ref<TutorialUIElement> element = tutorials ? tutorials->GetUIElement(id) : Ref<TutorialUIElement>();
  LogChannels::Tutorial.Assert(bool(element), "Attempting to launch tutorial sequence \"" + Id() + "\", but " + descriptiveName +
                                                  " couldn't be found or doesn't have the expected TutorialUIElement Id \"" + id + "\".");
  return element;
}

Hole& TutorialSequence::Player() const { return *m_gameSessionService->CurrentHole; }
int TutorialSequence::ObjectsEaten() { return BaseGameManager::Instance()->ObjectsEaten; }
void TutorialSequence::Track(const std::string& step) { Brindle::TrackCustomEventWithContext("tutorial_" + step, {}); }

void TutorialSequence::PlaceAboveHole(HintBalloonView& balloon, Vec2 offset) const {
  // Half the size towards +z from the centre: for a hole of size 4, the point is 2 away.
  const Vec3 edge = Player().HoleMovementTransform()->Position() + Vec3(0, 0, Player().Size / 2);
  if (const Ref<RectTransform> place = balloon.transform.As<RectTransform>())
    UIUtils::FollowWorldPosition(edge, {}, *place, offset + Vec2(0, 150));
}

Task<> TutorialSequence::FollowWhile(HintBalloonView& balloon, std::function<bool()> goesOn, Token token, Vec2 offset) {
  // Asked before each placement, so a condition that is false at once leaves the balloon where it
  // was. Waiting for the late part of the frame lets the balloon follow the hole's newest position
  // instead of trailing behind.
  while (goesOn()) {
    PlaceAboveHole(balloon, offset);
    co_await NextFrame(token);
    co_await Reach(Moment::Late, token);
  }
}

}  // namespace game
