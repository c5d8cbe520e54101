#include "game/levels/Levels.h"

#include "game/levels/HardLevelService.h"
#include "game/levels/LevelDifficultyToolsConfig.h"
#include "game/levels/LevelGoalService.h"
#include "game/levels/LevelTagsService.h"
#include "game/levels/LevelsAnalyticsConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/levels/StageTutorials.h"
#include "game/levels/StarResultsService.h"
#include "game/levels/StarResultsView.h"
#include "game/meta/BoostersConfig.h"

namespace game {

void RegisterLevels() {
  Register<BoostersConfig>("BoostersConfig");
  Register<HardLevelHoleVisualsChanger>("HardLevelHoleVisualsChanger");
  Register<HardLevelService>("HardLevelService");
  Register<HardLevelsServiceSettings>("HardLevelsServiceSettings");
  Register<LevelConfig>("LevelConfig");
  Register<LevelDifficultyToolsConfig>("LevelDifficultyToolsConfig");
  Register<LevelGoalData>("LevelGoalData");
  Register<LevelGoalService>("LevelGoalService");
  Register<LevelTagsService>("LevelTagsService");
  Register<LevelsAnalyticsConfig>("LevelsAnalyticsConfig");
  Register<LevelsRegistry>("LevelsRegistry");
  Register<LevelsService>("LevelsService");
  Register<MapParameters>("MapParameters");
  Register<StageData>("StageData");
  Register<StageProgressionLevelRegistryConfig>("StageProgressionLevelRegistryConfig");
  Register<StageRewardData>("StageRewardData");
  Register<StageTutorial_FTUE1>("StageTutorial_FTUE1");
  Register<StageTutorial_FTUE2>("StageTutorial_FTUE2");
  Register<StageTutorial_SmallCity1>("StageTutorial_SmallCity1");
  Register<TutorialService>("TutorialService");
  Register<TutorialUIElement>("TutorialUIElement");
  Register<Tutorial3DDarkArea>("Tutorial3DDarkArea");
  Register<StarResultsGlobalConfig>("StarResultsGlobalConfig");
  Register<StarResultsLevelConfig>("StarResultsLevelConfig");
  Register<StarResultsService>("StarResultsService");
  Register<StarResultsView>("StarResultsView");
  Register<UniqueObjectItem>("UniqueObjectItem");
}

}  // namespace game
