/*
 * Registers the types of the levels part under fixed names in one call. The list mixes assets,
 * goals, services, views and configs, and each string repeats the C++ name of its type.
 */
#include "game/levels/Levels.h"

#include "game/levels/DifficultyConfigs.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/HalfBreakConfigs.h"
#include "game/levels/HardLevelService.h"
#include "game/levels/HintBalloonView.h"
#include "game/levels/LevelDifficultyToolsConfig.h"
#include "game/levels/LevelGoalData.h"
#include "game/levels/LevelTagsService.h"
#include "game/levels/LevelsAnalyticsConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/StageProgression.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/levels/StarResultsService.h"
#include "game/levels/StarResultsView.h"
#include "game/levels/UniqueObjectItem.h"

namespace game {

// The string and the type are given separately, so renaming a class leaves its registered name as
// it was. Change the string only together with whatever refers to it.
void RegisterLevels() {
  Register<HardLevelHoleVisualsChanger>("HardLevelHoleVisualsChanger");
  Register<HardLevelService>("HardLevelService");
  Register<HardLevelsServiceSettings>("HardLevelsServiceSettings");
  // LevelConfig, like StageData and MapParameters below, has no include of its own here and
  // arrives through another header. Removing an include that seems unused can therefore break a
  // line that looks unrelated.
  Register<LevelConfig>("LevelConfig");
  Register<LevelDifficultyToolsConfig>("LevelDifficultyToolsConfig");
  Register<LevelGoalData>("LevelGoalData");
  // This service can't be made without a LevelsService, so being registered doesn't imply that a
  // type has a default constructor.
  Register<LevelTagsService>("LevelTagsService");
  Register<LevelsAnalyticsConfig>("LevelsAnalyticsConfig");
  Register<LevelsRegistry>("LevelsRegistry");
  Register<LevelsService>("LevelsService");
  Register<MapParameters>("MapParameters");
  Register<StageData>("StageData");
  Register<StageProgressionLevelRegistryConfig>("StageProgressionLevelRegistryConfig");
  Register<StageRewardData>("StageRewardData");
  Register<StarResultsGlobalConfig>("StarResultsGlobalConfig");
  Register<StarResultsLevelConfig>("StarResultsLevelConfig");
  Register<StarResultsService>("StarResultsService");
  Register<StarResultsView>("StarResultsView");
  Register<UniqueObjectItem>("UniqueObjectItem");
  Register<HintBalloonView>("HintBalloonView");
  // A derived class needs its own line, since registering HintBalloonView tells nothing about the
  // types built on it.
  Register<HintBalloonViewWithRewards>("HintBalloonViewWithRewards");
  Register<MapParametersConfig>("MapParametersConfig");
  Register<InGameMapSettingsList>("InGameMapSettingsList");
  Register<RandomMapWeighter>("RandomMapWeighter");
  Register<ICityMapABTestProvider>("ICityMapABTestProvider");
  Register<MapVariantsConfig>("MapVariantsConfig");
  Register<MapManager>("MapManager");
  Register<HintBalloonData>("HintBalloonData");
  Register<CameraSettings>("CameraSettings");
  Register<StageCameraSettings>("StageCameraSettings");
  Register<GameModeManager>("GameModeManager");
  Register<EarlyGameImprovementsConfig>("EarlyGameImprovementsConfig");
  Register<AdaptiveDifficultyConfig>("AdaptiveDifficultyConfig");
  Register<InGameHoleProgressionConfig>("InGameHoleProgressionConfig");
  Register<HalfBreakConfig>("HalfBreakConfig");
  Register<HalfBreakSettingsConfig>("HalfBreakSettingsConfig");
  Register<StageProgression>("StageProgression");
  Register<FallingObjectsKinematicConfig>("FallingObjectsKinematicConfig");
}

}  // namespace game
