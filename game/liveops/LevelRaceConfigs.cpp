/*
 * Names the fields of the race settings for reading, checks the main ones and tells whether a race
 * is open at a given time. Initialize throws on hours out of range or an empty list of stages, so
 * a config that passed it has at least one stage.
 */
#include "game/liveops/LevelRaceConfigs.h"

#include <algorithm>

#include "engine/base/Culture.h"

namespace game {

void LevelRaceConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(AvailableOnDays))(NAMED(ShowLockedWidget))(NAMED(UnlockAtLevel))(NAMED(StartHour))(NAMED(EventTime));
  f(NAMED(StagePacks))(NAMED(LoopStages))(NAMED(BotCatchUpNotificationDelayMin))(NAMED(BotCatchUpNotificationDelayMax));
}

void LevelRaceConfig::Initialize() {
  if (StartHour < 0 || StartHour > 23 || EventTime < 1 || EventTime > 216) throw Error("there is no such time of day");
  if (StagePacks.empty()) throw Error("it has no stages");
}

bool LevelRaceConfig::IsCurrentlyAvailable(DateTime utcNow) const {
  // Yesterday's window may reach into today: with a start at 7 and 24 hours, Tuesday 03:00 belongs
  // to Monday's window, and only Monday has to be listed. The end itself is already outside.
  for (const int daysAgo : {0, 1}) {
    const DateTime day = utcNow.Date() - Duration::FromDays(daysAgo), start = day + Hours(StartHour);
    const std::string& name = Culture::Invariant().days[day.Weekday()];
    const bool isListed = std::find(AvailableOnDays.begin(), AvailableOnDays.end(), name) != AvailableOnDays.end();
    if (isListed && utcNow >= start && utcNow < start + Hours(EventTime)) return true;
  }
  return false;
}

void LevelRaceBotConfig::Describe(Fields& f) {
  f(NAMED(BotId))(NAMED(MaxTimeToFinishRace))(NAMED(MinTimeToFinishRace))(NAMED(MaxProgressWhenWinningLevel));
  f(NAMED(MinProgressWhenWinningLevel))(NAMED(MaxProgressWhenFailingLevel))(NAMED(MinProgressWhenFailingLevel));
}

void LevelRacePackConfig::Describe(Fields& f) {
  f(NAMED(Id))(NAMED(Levels))(NAMED(Rewards))(NAMED(BestBotIndex))(NAMED(DefaultBotIndex))(NAMED(MaxBestBotsCount));
}

}  // namespace game
