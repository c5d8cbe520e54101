#include "game/liveops/LiveEventConfig.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"

namespace game {

void LiveEventConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(Id))(NAMED(AutoJoin))(NAMED(AutoCollectRewards))(NAMED(MaxHoursToCollectRewards));
  f(NAMED(AcknowledgeEventFinished))(NAMED(AcknowledgeTypes))(NAMED(StartDate))(NAMED(EndDate))(NAMED(AvailableOnDays));
  f(NAMED(EventStartHour))(NAMED(TimeReference))(NAMED(DurationMinutes))(NAMED(MinDurationMinutes))(NAMED(CooldownMinutes));
  f(NAMED(MaxTimeToAnnounceMinutes))(NAMED(MaxTimesToJoin))(NAMED(UnlockConditions))(NAMED(ShowWidgetAtLevel));
  f(NAMED(ShowWidgetWhenLocked))(NAMED(Visuals))(NAMED(Milestones));
}

static Duration Minutes(int minutes) { return Duration{std::max(minutes, 0) * 600'000'000ll}; }
static DateTime FromUnix(int seconds) { return DateTime(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc) + Duration::FromSeconds(seconds); }

void LiveEventConfig::Initialize() {
  Duration = Minutes(DurationMinutes);
  MinDuration = DurationMinutes < 1 ? engine::Duration() : Minutes(MinDurationMinutes);
  Cooldown = Minutes(CooldownMinutes);
  MaxTimeToAnnounce = Minutes(MaxTimeToAnnounceMinutes);
  CalendarStartDate = StartDate < 1 ? DateTime() : FromUnix(StartDate);
  CalendarEndDate = EndDate < 1 ? DateTime::Max() : FromUnix(EndDate);
  AcknowledgeTypesList.clear();
  UnlockConditionsDictionary.Clear();
  EventMilestonesMetadata.clear();
  Damage.clear();

  AcknowledgeType acknowledge;
  for (const std::string& name : AcknowledgeTypes)
    if (TryParseEnum(name, acknowledge)) AcknowledgeTypesList.push_back(acknowledge);
  const auto read = [this](const char* what, const std::string& text, const auto& use) {
    try {
      if (!text.empty()) use(ParseJson(text));
    } catch (const std::exception& error) {
      Damage = std::string("Error parsing ") + what + ": " + error.what();
      LogChannels::LiveOps.LogError("[" + Classes::nameOf(*this) + "] " + Damage);
    }
  };
  read("unlock conditions", UnlockConditions, [this](const Json& conditions) {
    ConditionKeys key;
    for (const auto& [name, value] : conditions.items())
      if (TryParseEnum(name, key)) UnlockConditionsDictionary[key] = value.get<int>();
  });
  read("event milestones", Milestones, [this](const Json& milestones) {
    if (!milestones.is_array()) throw Error("it is no list");
    FromJson(milestones, EventMilestonesMetadata);
  });
}

void BaseEventMilestone::Describe(Fields& f) { f(NAMED(id))(NAMED(levels))(NAMED(countdownMinutes))(NAMED(rewards))(NAMED(claimRewards)); }

void BaseEventMilestoneMetadata::Describe(Fields& f) { BaseEventMilestone::Describe(f), f(NAMED(metadata)); }

}  // namespace game
