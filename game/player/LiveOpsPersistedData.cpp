/*
 * Lists the fields through which tournaments are read and written, from the whole record down to
 * the single player. A field missing from these lists isn't stored, so a new one must be added
 * here as well.
 */
#include "game/player/LiveOpsPersistedData.h"

namespace game {

void LiveOpsPlayerData::Describe(Fields& f) {
  f(NAMED(Name))(NAMED(AvatarIndex))(NAMED(ScorePerHour))(NAMED(ScorePerHour2))(NAMED(ScorePerHour3))(NAMED(MaxScore));
  f(NAMED(EventScore))(NAMED(TempCounter))(NAMED(ClaimedAmount));
}

void LiveOpsEventData::Describe(Fields& f) {
  f(NAMED(LocalPlayer))(NAMED(BotPlayers))(NAMED(EventId))(NAMED(StartDateSerializable))(NAMED(EndDateSerializable));
  f(NAMED(StateSerializable))(NAMED(TerminationDateSerializable))(NAMED(TargetScore))(NAMED(HomeScreenCounter))(NAMED(DidOpenWindow));
  f(NAMED(TargetObject))(NAMED(Currency))(NAMED(LiveOpsTournamentsResourceType));
}

void LiveOpsPersistedData::Describe(Fields& f) { f(NAMED(Events)); }

}  // namespace game
