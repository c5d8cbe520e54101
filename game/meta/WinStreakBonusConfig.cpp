/*
 * Names the fields of both configs for Describe; the parsed BoosterRewards stay out.
 */
#include "game/meta/WinStreakBonusConfig.h"

namespace game {

void WinStreakBonusConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(UnlockAtLevel))(NAMED(InitialStep)); }

void WinStreakBonusStepConfig::Describe(Fields& f) { f(NAMED(RewardsJson)); }

}  // namespace game
