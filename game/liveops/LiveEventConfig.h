#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Json.h"
#include "engine/base/OrderedMap.h"
#include "game/system/RemoteConfig.h"

namespace game {

enum class AcknowledgeType { Popup, Notification };
enum class AcknowledgeEventFinished { Never, Always, IfAnyProgress };
enum class TimeReference { UTC, Local };
enum class ConditionKeys { Level };

struct BaseEventMilestone {  // what one run of an event asks for and pays
  using Rewards = std::vector<OrderedMap<std::string, int>>;
  std::string id;
  int levels = 0, countdownMinutes = 0;
  Rewards rewards;
  bool claimRewards = false;  // at once; else they wait for the player
  void Describe(Fields&);
};

struct BaseEventMilestoneMetadata : BaseEventMilestone {
  OrderedMap<std::string, Json> metadata;  // what only this kind of event knows
  void Describe(Fields&);
};

// When a recurring event runs, who may join it and what it pays. Dates are compared with the clock that TimeReference names.
struct LiveEventConfig : RemoteConfig {
  bool IsActive = false;
  std::string Id;  // also the key of what is stored
  bool AutoJoin = false, AutoCollectRewards = false;
  int MaxHoursToCollectRewards = 0;  // below 1: for ever
  game::AcknowledgeEventFinished AcknowledgeEventFinished = game::AcknowledgeEventFinished::Never;
  std::vector<std::string> AcknowledgeTypes;
  int StartDate = 0, EndDate = 0;  // unix seconds; 0: open
  std::vector<std::string> AvailableOnDays{"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};
  int EventStartHour = -1;
  game::TimeReference TimeReference = game::TimeReference::UTC;
  int DurationMinutes = 0, MinDurationMinutes = 0, CooldownMinutes = 0, MaxTimeToAnnounceMinutes = 0;
  int MaxTimesToJoin = 0;        // below 1: no limit
  std::string UnlockConditions;  // {"Level":8}
  int ShowWidgetAtLevel = 3;     // the level's number, from 1
  bool ShowWidgetWhenLocked = true;
  std::string Visuals, Milestones;

  // Derived when it is loaded:
  engine::Duration Duration, MinDuration, Cooldown, MaxTimeToAnnounce;
  DateTime CalendarStartDate, CalendarEndDate = DateTime::Max();
  std::vector<AcknowledgeType> AcknowledgeTypesList;
  OrderedMap<ConditionKeys, int> UnlockConditionsDictionary;
  std::vector<BaseEventMilestoneMetadata> EventMilestonesMetadata;
  std::string Damage;  // what can't be read in it: such an event stays away

  void Initialize() override;
  void Describe(Fields&) override;
};

}  // namespace game
