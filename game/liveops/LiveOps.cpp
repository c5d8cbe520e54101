#include "game/liveops/LiveOps.h"

#include "engine/scene/Type.h"
#include "game/liveops/HoleEscapeScreen.h"
#include "game/liveops/LevelRaceConfigs.h"

namespace game {

static void RegisterHoleEscape() {
  Register<HoleEscapeLiveEventConfig>("HoleEscapeLiveEventConfig");
  Register<HoleEscapeServiceSettings>("HoleEscapeServiceSettings");
  Register<HoleEscapeService>("HoleEscapeService");
  Register<HoleEscapeStagePill>("HoleEscapeStagePill");
  Register<HoleEscapeScreen>("HoleEscapeScreen");
  Register<HoleEscapeInfoPopup>("HoleEscapeInfoPopup");
  Register<HoleEscapeMatchmakingPopup>("HoleEscapeMatchmakingPopup");
  Register<HoleEscapeRewardsPopup>("HoleEscapeRewardsPopup");
  Register<HoleEscapeTutorialPopup>("HoleEscapeTutorialPopup");
  Register<HoleEscapeTimedNoAdsPerkRewardView>("HoleEscapeTimedNoAdsPerkRewardView");
  Register<TimedNoAdsPerkTutorialPopup>("TimedNoAdsPerkTutorialPopup");
}

void RegisterLiveOps() {
  RegisterHoleEscape();
  Register<LevelRaceConfig>("LevelRaceConfig");
  Register<LevelRaceBotConfig>("LevelRaceBotConfig");
  Register<LevelRacePackConfig>("LevelRacePackConfig");
}

}  // namespace game
