/*
 * Turns the result of a match into the word reported for it, and ends the match at once on a
 * timeout when nothing follows the goals.
 */
#include "game/levels/IEndofLevelMechanicHandler.h"

#include "engine/base/Json.h"
#include "game/levels/Referee.h"

namespace game {

std::string EndOfLevelMechanicsHelper::AnalyticsValueForGameResult(EndGameResult result) {
  switch (result) {
    case EndGameResult::Success:
      return SuccessResult;
    case EndGameResult::Timeout:
      return TimeoutResult;
    case EndGameResult::Eaten:
      return EatenResult;
    // A result without a case of its own is reported as "undefined".
    default:
      return UndefinedResult;
  }
}

void NoEndOfLevelMechanicHandler::OnTimeout() { Referee::Instance()->GameEnd(EndGameResult::Timeout); }

void NoEndOfLevelMechanicHandler::TrackAnalytics(Json& properties, EndGameResult result) {
  properties["game_end_reason"] = EndOfLevelMechanicsHelper::AnalyticsValueForGameResult(result);
}

}  // namespace game
