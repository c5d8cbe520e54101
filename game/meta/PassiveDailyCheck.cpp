/*
 * Counts a day played when more than a day has passed since the last saved time. Begin waits until
 * the time service vouches for its time, checks once and then listens for the application coming
 * back or quitting. Check compares first and saves afterwards, as saving first would wipe out the
 * gap it measures.
 */
#include "game/meta/PassiveDailyCheck.h"

#include "engine/base/Culture.h"
#include "engine/base/Wait.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/meta/AchievementManager.h"
#include "game/system/ITimeService.h"

namespace game {

// Asked anew on each use, because a clock that was valid before may not be so later.
static Ptr<ITimeService> Clock() {  // none as long as it may be wrong
  const auto clock = ServiceLocator::FindGlobal<ITimeService>();
  return clock && clock->IsTimeValidEnough() ? clock : nullptr;
}

void PassiveDailyCheck::OnStarted() { Start(Begin()); }

Task<> PassiveDailyCheck::Begin() {
  for (int i = 0; i < 2; ++i) {
    co_await Reach(Moment::FrameEnd, Lifetime());
    co_await NextFrame(Lifetime());
  }
  co_await Until([] { return bool(Clock()); }, Lifetime());
  Check();
  // Added only after the first check, so an early change of focus can't run one before the wait is
  // over.
  Application::focusChanged.Add(this, [this](bool hasFocus) {
    if (hasFocus) Check();
  });
  Application::pauseChanged.Add(this, [this](bool isPaused) {
    if (!isPaused) Check();
  });
  Application::quitting.Add(this, &PassiveDailyCheck::SaveTime);
}

void PassiveDailyCheck::Check() {
  const auto clock = Clock();
  DateTime last;
  // On the first run there is no saved text to parse, so nothing is counted and the time is just
  // stored. A gap of 25 hours counts once, and so does one of three days.
  if (clock && DateTime::TryParse(Preferences::GetText(PLAYER_PREFS_LAST_CONNECTION), last) &&
      last < clock->CurrentDateTimeUtc() - Duration::FromDays(1))
    if (const Ref<AchievementManager> manager = AchievementManager::Instance())
      manager->IncrementPersistentData(AchievementKeys::DaysPlayed);
  SaveTime();
}

void PassiveDailyCheck::SaveTime() {
  // Without a valid clock the earlier time stays in place. The invariant culture keeps the text
  // the same whatever the device's language, so that Check can read it back.
  if (const auto clock = Clock())
    Preferences::Set(PLAYER_PREFS_LAST_CONNECTION, clock->CurrentDateTimeUtc().Text("G", Culture::Invariant()));
}

}  // namespace game
