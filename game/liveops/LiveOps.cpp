#include "game/liveops/LiveOps.h"

#include "engine/scene/Type.h"
#include "game/liveops/LevelRaceConfigs.h"

namespace game {

void RegisterLiveOps() {
  Register<LevelRaceConfig>("LevelRaceConfig");
  Register<LevelRaceBotConfig>("LevelRaceBotConfig");
  Register<LevelRacePackConfig>("LevelRacePackConfig");
}

}  // namespace game
