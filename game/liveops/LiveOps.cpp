/*
 * Makes the live events' classes known by name, so that content can refer to them. RegisterLiveOps
 * is the single entry: it registers the hole escape's and the level race's classes, has the
 * tournaments register theirs, and adds the escape's home widget itself. The text given with each
 * class is the name content uses, so changing one breaks content that holds the old name.
 */
#include "game/liveops/LiveOps.h"

#include "engine/scene/Type.h"
#include "game/liveops/HoleEscapeDebugScreen.h"
#include "game/liveops/HoleEscapeScreen.h"
#include "game/liveops/LevelRaceScreens.h"
#include "game/liveops/LevelRaceService.h"
#include "game/liveops/LevelRaceWidget.h"
#include "game/liveops/LiveEventWidget.h"

namespace game {

// Data, service, screens and popups are registered together; the home widget is added in
// RegisterLiveOps.
static void RegisterHoleEscape() {
  Register<HoleEscapeLiveEventConfig>("HoleEscapeLiveEventConfig");
  Register<HoleEscapeServiceSettings>("HoleEscapeServiceSettings");
  Register<HoleEscapeService>("HoleEscapeService");
  Register<HoleEscapeStagePill>("HoleEscapeStagePill");
  Register<HoleEscapeScreen>("HoleEscapeScreen");
  Register<HoleEscapeDebugScreen>("HoleEscapeDebugScreen");
  Register<HoleEscapeInfoPopup>("HoleEscapeInfoPopup");
  Register<HoleEscapeMatchmakingPopup>("HoleEscapeMatchmakingPopup");
  Register<HoleEscapeRewardsPopup>("HoleEscapeRewardsPopup");
  Register<HoleEscapeTutorialPopup>("HoleEscapeTutorialPopup");
  Register<HoleEscapeTimedNoAdsPerkRewardView>("HoleEscapeTimedNoAdsPerkRewardView");
  Register<TimedNoAdsPerkTutorialPopup>("TimedNoAdsPerkTutorialPopup");
}

// A class that content names for the race needs a line here; its home widget is in this list,
// unlike the escape's.
static void RegisterLevelRace() {
  Register<LevelRaceConfig>("LevelRaceConfig");
  Register<LevelRaceBotConfig>("LevelRaceBotConfig");
  Register<LevelRacePackConfig>("LevelRacePackConfig");
  Register<LevelRaceServiceSettings>("LevelRaceServiceSettings");
  Register<LevelRaceWidget>("LevelRaceWidget");
  Register<LevelRaceAvatar>("LevelRaceAvatar");
  Register<LevelRaceProgressSlider>("LevelRaceProgressSlider");
  Register<LevelRaceProgressScreen>("LevelRaceProgressScreen");
  Register<LevelRaceInfoPopup>("LevelRaceInfoPopup");
  Register<LevelRaceFinishPopup>("LevelRaceFinishPopup");
  Register<LevelRaceRewardsPopup>("LevelRaceRewardsPopup");
  Register<LevelRaceTutorialPopup>("LevelRaceTutorialPopup");
  Register<LevelRacePregameWidget>("LevelRacePregameWidget");
}

void RegisterLiveOps() {
  RegisterHoleEscape();
  RegisterLevelRace();
  RegisterTournaments();
  Register<HoleEscapeWidget>("HoleEscapeWidget");
}

}  // namespace game
