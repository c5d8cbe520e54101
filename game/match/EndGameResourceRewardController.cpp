/*
 * Names the four reward tables as fields, in the order of their declaration.
 */
#include "game/match/EndGameResourceRewardController.h"

namespace game {

void EndGameResourceRewardController::Describe(Fields& fields) {
  fields(NAMED(m_GameEndRewards))(NAMED(m_SpeedRunGameEndRewards))(NAMED(m_BattleRoyaleGameEndRewards))(NAMED(m_SpecialOfferV2));
}

}  // namespace game
