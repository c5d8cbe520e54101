#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
using namespace engine;

struct LiveOpsPlayerData {  // one participant of a tournament
  std::string Name;
  int AvatarIndex = -1;                                          // of the bot's profile; -1: the local player
  float ScorePerHour = 0, ScorePerHour2 = 0, ScorePerHour3 = 0;  // terms of a bot's score over time
  int MaxScore = 0, EventScore = 0;
  int TempCounter = 0;    // collected in this match
  int ClaimedAmount = 0;  // last added to EventScore
  void Describe(Fields& f) {
    f(NAMED(Name))(NAMED(AvatarIndex))(NAMED(ScorePerHour))(NAMED(ScorePerHour2))(NAMED(ScorePerHour3))(NAMED(MaxScore));
    f(NAMED(EventScore))(NAMED(TempCounter))(NAMED(ClaimedAmount));
  }
};

struct LiveOpsEventData {                          // one tournament
  std::shared_ptr<LiveOpsPlayerData> LocalPlayer;  // none until it is started, as the others
  std::vector<LiveOpsPlayerData> BotPlayers;
  std::string EventId;  // "Collect-Chicken"
  std::string StartDateSerializable, EndDateSerializable, StateSerializable, TerminationDateSerializable;
  int TargetScore = -1, HomeScreenCounter = 0;
  bool DidOpenWindow = true;
  int TargetObject = 0, Currency = 0, LiveOpsTournamentsResourceType = 0;
  void Describe(Fields& f) {
    f(NAMED(LocalPlayer))(NAMED(BotPlayers))(NAMED(EventId))(NAMED(StartDateSerializable))(NAMED(EndDateSerializable));
    f(NAMED(StateSerializable))(NAMED(TerminationDateSerializable))(NAMED(TargetScore))(NAMED(HomeScreenCounter))(NAMED(DidOpenWindow));
    f(NAMED(TargetObject))(NAMED(Currency))(NAMED(LiveOpsTournamentsResourceType));
  }
};

struct LiveOpsPersistedData {  // all tournaments
  std::vector<LiveOpsEventData> Events;
  bool IsEventSeen(const std::string& eventId) const {
    for (const LiveOpsEventData& event : Events)
      if (event.EventId == eventId) return event.DidOpenWindow;
    return false;
  }
  bool operator==(const LiveOpsPersistedData& other) const { return this == &other; }  // whoever changes it forces the write
  void Describe(Fields& f) { f(NAMED(Events)); }
};

}  // namespace game
