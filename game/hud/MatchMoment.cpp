/*
 * Adds the state of the running match to an event and sends it on; without a match nothing is
 * sent.
 */
#include "game/hud/MatchMoment.h"

#include "engine/base/Json.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/Referee.h"
#include "game/system/Brindle.h"

namespace game {

void TrackMatchMoment(const std::string& eventName, Json context) {
  const Ref<Referee> match = Referee::Instance();
  if (!match) return;
  // These three keys replace entries of the same name that the caller put into the context.
  context["game_time_ellapsed"] = match->Session().TimeSinceStartOfTheGameInSeconds;
  context["hole_size"] = match->CurrentHole() ? match->CurrentHole()->Level : 0;
  context["goal_percentage"] = match->GoalPercentage();
  Brindle::TrackCustomEventWithContext(eventName, std::move(context), "custom");
}

}  // namespace game
