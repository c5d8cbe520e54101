/*
 * Keeps the saved record of the race and offers the steps that change it. SetStage leaves a stage
 * waiting, StartStage sets it running with a target and rewards, and ClaimedStage closes it, after
 * which NextStage can prepare the following one. HasStarted and HasClaimed together tell these
 * phases apart. Data gives access to the one stored record, which is edited in place, so a change
 * has to end in Save, directly or through ResetEndDate.
 */
#include "game/liveops/LevelRaceData.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/PersistentValue.h"
#include "game/liveops/LevelRaceConfigs.h"
#include "game/system/ABTestLoader.h"

namespace game {

// ---- The record

std::optional<DateTime> LevelRacePersistentData::GetEndDate() const {
  DateTime date;
  if (!DateTime::TryParse(EndDate, "o", date)) return {};
  return date;
}

void LevelRacePersistentData::SetEndDate(DateTime date) { EndDate = date.Text("o", Culture::Invariant()); }

bool LevelRacePersistentData::DidPassEventTime(DateTime utcNow) const {
  const std::optional<DateTime> end = GetEndDate();
  // A missing or unreadable end date counts as passed; the exact moment of the end does not.
  return !end || utcNow > *end;
}

bool LevelRacePersistentData::operator==(const LevelRacePersistentData& o) const {
  // LastSeenProgress, BotsProgress and Rewards are left out, so records that differ only there
  // count as equal.
  return StageStartedDate == o.StageStartedDate && EndDate == o.EndDate && CurrentProgress == o.CurrentProgress &&
         CurrentTarget == o.CurrentTarget && StageIndex == o.StageIndex && Rank == o.Rank && HasStarted == o.HasStarted &&
         HasClaimed == o.HasClaimed;
}

void LevelRacePersistentData::Describe(Fields& f) {
  f(NAMED(StageStartedDate))(NAMED(EndDate))(NAMED(LastSeenProgress))(NAMED(CurrentProgress))(NAMED(CurrentTarget))(NAMED(StageIndex));
  f(NAMED(Rank))(NAMED(HasStarted))(NAMED(HasClaimed))(NAMED(BotsProgress))(NAMED(Rewards));
}

// ---- Reading

using Controller = LevelRaceDataController;

static PersistentValue<std::shared_ptr<LevelRacePersistentData>>& Stored() {
  struct State {
    PersistentValue<std::shared_ptr<LevelRacePersistentData>> Race{"pv_level_race_data", std::make_shared<LevelRacePersistentData>(),
                                                                   ConflictResolution::Latest};
  };
  static PerRun<State> state;
  return state->Race;
}

LevelRacePersistentData& Controller::Data() { return *Stored().Value(); }
// The record was edited in place, so the pointer handed in is the one already held, and comparing
// old with new would show no change.
void Controller::Save() { Stored().SetValueForced(Stored().Value()); }
Ptr<LevelRaceConfig> Controller::Config() { return ABTestLoader::GetRemoteConfig<LevelRaceConfig>(); }

// LevelCompleted counts on without a limit, so the stored number may exceed the target: 7 of 5
// reads as 5.
int Controller::CurrentProgress() const { return std::clamp(Data().CurrentProgress, 0, std::max(CurrentTarget(), 0)); }
float Controller::CurrentProgressNormalized() const { return CurrentTarget() > 0 ? float(CurrentProgress()) / CurrentTarget() : 0; }
float Controller::LastSeenProgressNormalized() const { return CurrentTarget() > 0 ? float(LastSeenProgress()) / CurrentTarget() : 0; }
bool Controller::DidPassEventTime() const { return Data().DidPassEventTime(m_timeService->CurrentDateTimeUtc()); }

// The time is up and the target was reached, but the reward is still to be collected.
bool Controller::HasExpiredButNotClaimed() const { return DidPassEventTime() && HasFinishedStage() && HasStarted() && !HasClaimed(); }

bool Controller::ThreeOpponentsAlreadyFinished() const {
  const auto hasFinished = [this](const LevelRaceBotProgress& bot) { return bot.CurrentLevel >= CurrentTarget(); };
  return std::count_if(BotsProgress().begin(), BotsProgress().end(), hasFinished) > 2;
}

DateTime Controller::GetEndDate() const {
  const auto config = Config();
  const DateTime now = m_timeService->CurrentDateTimeUtc();
  // Today's window, counted from midnight UTC. With a start at 7 and 24 hours, at 03:00 on the
  // 10th it ends on the 11th at 07:00, but yesterday's runs until 07:00 on the 10th and is
  // returned instead. The config's listed days play no part here; IsCurrentlyAvailable checks
  // them.
  const DateTime start = DateTime(now.Date().Ticks()) + Hours(config->StartHour), end = start + Hours(config->EventTime);
  const DateTime yesterdaysEnd = end - Duration::FromDays(1);
  if (now < yesterdaysEnd) {
    LogChannels::LevelRace.LogDebug(Format("Yesterdays end date is still valid, using that end date: {0:o}.", yesterdaysEnd));
    return yesterdaysEnd;
  }
  LogChannels::LevelRace.LogDebug(Format("End date for current stage is fetched: {0:o}.", end));
  return end;
}

// ---- Writing

void Controller::SetupFirstStage() {
  Data().LastSeenProgress = Data().CurrentProgress = 0;
  // Nothing is open to be claimed before the first stage has been started.
  Data().HasClaimed = true;
  Data().BotsProgress.clear();
  SetStage(0);
}

void Controller::SetStage(int index) {
  Data().HasStarted = false;
  Data().StageIndex = index;
  // This also saves, so the fields have to be set before it.
  ResetEndDate();
}

void Controller::StartStage(int target, std::vector<std::string> rewards) {
  LevelRacePersistentData& data = Data();
  data.HasStarted = true;
  data.HasClaimed = false;
  data.StageStartedDate = m_timeService->CurrentDateTimeUtc().Text("o", Culture::Invariant());
  data.LastSeenProgress = data.CurrentProgress = 0;
  // -1 means no final place yet; ValidatePersistedRanks gives one only while the rank is negative.
  data.Rank = -1;
  data.CurrentTarget = target;
  data.Rewards = std::move(rewards);
  ResetEndDate();  // whoever was invited late has all the time, too
}

void Controller::NextStage() {
  // Cleared before SetStage, which does the saving. Target, rank and rewards keep their old values
  // until StartStage.
  Data().CurrentProgress = Data().LastSeenProgress = 0;
  SetStage(StageIndex() + 1);
}

void Controller::ProgressionScreenOpened() {
  // Takes the clamped progress, so the normalized value can't exceed 1 for the same target.
  Data().LastSeenProgress = CurrentProgress();
  Save();
}

void Controller::LevelCompleted() { SetCurrentProgress(Data().CurrentProgress + 1); }

void Controller::UpdateBotsProgress(std::vector<LevelRaceBotProgress> bots) {
  // Levels are held between 0 and the current target, so StartStage has to set the target before
  // the rivals of a new stage are written.
  for (LevelRaceBotProgress& bot : bots) bot.CurrentLevel = std::clamp(bot.CurrentLevel, 0, std::max(CurrentTarget(), 0));
  Data().BotsProgress = std::move(bots);
  Save();
}

void Controller::SetRank(int rank) {
  Data().Rank = rank;
  Save();
}

void Controller::ClaimedStage() {
  Data().HasStarted = false;
  Data().HasClaimed = true;
  // The rivals go at once, while the player's progress and rank stay readable until the next stage
  // is set up.
  Data().BotsProgress.clear();
  Save();
}

// ---- For developers

void Controller::SetCurrentProgress(int progress) {
  Data().CurrentProgress = progress;
  Save();
}

void Controller::ForceBotProgress(int index, int level) {
  // Neither clamped nor matched by CurrentTimeProgress: the next UpdateBotProgress works the level
  // out from the time again and overwrites this one, unless it skips the rival. An index outside
  // the list throws.
  Data().BotsProgress.at(index).CurrentLevel = level;
  Save();
}

void Controller::SetEndDate(DateTime date) {
  Data().SetEndDate(date);
  Save();
}

void Controller::ResetEndDate() { SetEndDate(GetEndDate()); }

void Controller::Reset() {
  LevelRacePersistentData& data = Data();
  data.CurrentProgress = data.StageIndex = 0;
  data.Rank = -1;
  // With both flags set the stage counts as started and already claimed, so
  // HasExpiredButNotClaimed stays false.
  data.HasStarted = data.HasClaimed = true;
  // The same rivals stay, with their profiles and race times, and go back to the start without a
  // place.
  for (LevelRaceBotProgress& bot : data.BotsProgress) {
    bot.CurrentTimeProgress = bot.CurrentLevel = 0;
    bot.Rank = -1;
  }
  ResetEndDate();
}

void Controller::ClearAll() { Stored().Reset(); }

void LevelRaceBotProgress::Describe(Fields& f) {
  f(NAMED(BotId))(NAMED(PlayerProfile))(NAMED(TimeToFinishRace))(NAMED(CurrentTimeProgress))(NAMED(CurrentLevel));
  f(NAMED(PreviousLevel))(NAMED(RaceLength))(NAMED(Rank));
}

}  // namespace game
