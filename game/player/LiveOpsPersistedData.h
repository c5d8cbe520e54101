#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "game/core/ResourceType.h"

namespace game {
using namespace engine;

struct LiveOpsPlayerData {  // one participant of a tournament
  std::string Name;
  int AvatarIndex = -1;                                          // of the bot's profile; -1: the local player
  float ScorePerHour = 0, ScorePerHour2 = 0, ScorePerHour3 = 0;  // terms of a bot's score over time
  int MaxScore = 0, EventScore = 0;
  int TempCounter = 0;    // collected in this match
  int ClaimedAmount = 0;  // last added to EventScore
  void Describe(Fields&);
};

struct LiveOpsEventData {  // one tournament
  enum class State { ReadyToStart, InProgress, Finished, Collected, InCooldown };
  std::shared_ptr<LiveOpsPlayerData> LocalPlayer;  // none until it is started, as the others
  std::vector<LiveOpsPlayerData> BotPlayers;
  std::string EventId;                                                                                     // "Collect-Chicken"
  std::string StartDateSerializable, EndDateSerializable, StateSerializable, TerminationDateSerializable;  // dates in UTC
  int TargetScore = -1, HomeScreenCounter = 0;
  bool DidOpenWindow = true;
  int TargetObject = 0, Currency = 0;
  game::LiveOpsTournamentsResourceType LiveOpsTournamentsResourceType = game::LiveOpsTournamentsResourceType::Unknown;

  DateTime StartDate() const { return ReadDate(StartDateSerializable); }
  DateTime EndDate() const { return ReadDate(EndDateSerializable); }
  DateTime TerminationDate() const { return ReadDate(TerminationDateSerializable); }
  State CurrentState() const;  // throws when it is none
  void SetCurrentState(State state) { StateSerializable = EnumName(state); }
  bool HasWon() const;   // it is over, and nobody is ahead of the player
  bool IsValid() const;  // of a stored one: it can go on
  static std::string WriteDate(DateTime);
  static DateTime ReadDate(const std::string&);  // what can't be read is now
  void Describe(Fields&);
};

struct LiveOpsPersistedData {  // all tournaments
  std::vector<std::shared_ptr<LiveOpsEventData>> Events;
  std::shared_ptr<LiveOpsEventData> Find(const std::string& eventId) const {  // none: there is none
    for (const auto& event : Events)
      if (event && event->EventId == eventId) return event;
    return {};
  }
  bool IsEventSeen(const std::string& eventId) const {
    const auto event = Find(eventId);
    return event && event->DidOpenWindow;
  }
  bool operator==(const LiveOpsPersistedData& other) const { return this == &other; }  // whoever changes it forces the write
  void Describe(Fields&);
};

}  // namespace game
