/*
 * Hands the seasonal theme's one value to Fields under its own name.
 */
#include "game/liveops/LiveOpsConfigs.h"

namespace game {

void SeasonalThemeConfig::Describe(Fields& f) { f(NAMED(SeasonalTheme)); }

}  // namespace game
