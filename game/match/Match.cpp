#include "game/match/Match.h"

#include "game/app/GameServicesInstaller.h"
#include "game/feel/CameraSmoothFollow.h"
#include "game/levels/Maps.h"
#include "game/match/BattleRoyaleGameManager.h"
#include "game/match/CameraManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/DifficultyConfigs.h"
#include "game/match/EndOfLevelMechanicService.h"
#include "game/match/EventChests.h"
#include "game/match/FeverTimeEndOfLevelMechanicHandler.h"
#include "game/match/GameConfigsService.h"
#include "game/match/GameLoaderManager.h"
#include "game/match/GameManager.h"
#include "game/match/GameModeManager.h"
#include "game/match/GameModeParameters.h"
#include "game/match/HalfTimeService.h"
#include "game/match/InGameUIConfig.h"
#include "game/match/InfiniteTower.h"
#include "game/match/InfiniteTowerEndOfLevelMechanicHandler.h"
#include "game/match/SpeedRunGameManager.h"

namespace game {

void RegisterMatch() {
  RegisterMaps();
  Register<GameModeParameters>("GameModeParameters");
  Register<GameModeManager>("GameModeManager");
  Register<GameSessionService>("GameSessionService");
  Register<InGameUIConfig>("InGameUIConfig");
  Register<EarlyGameImprovementsConfig>("EarlyGameImprovementsConfig");
  Register<AdaptiveDifficultyConfig>("AdaptiveDifficultyConfig");
  Register<InGameHoleProgressionConfig>("InGameHoleProgressionConfig");
  Register<GamePhysicsConfig>("GamePhysicsConfig");
  Register<FallingObjectsKinematicConfig>("FallingObjectsKinematicConfig");
  Register<MapBoundsConfig>("MapBoundsConfig");
  Register<GameConfigsService>("GameConfigsService");
  Register<EndOfLevelMechanicData>("EndOfLevelMechanicData");
  Register<EndOfLevelMechanicService>("EndOfLevelMechanicService");
  Register<EndOfLevelMechanicsRemoteConfig>("EndOfLevelMechanicsRemoteConfig");
  Register<FeverTimeEOLMConfig>("FeverTimeEOLMConfig");
  Register<FeverTimeCloud>("FeverTimeCloud");
  Register<FeverRainingObject>("FeverRainingObject");
  Register<InfiniteTowerEOLMConfig>("InfiniteTowerEOLMConfig");
  Register<InfiniteTower>("InfiniteTower");
  Register<DeathUIService>("DeathUIService");
  Register<HalfBreakConfig>("HalfBreakConfig");
  Register<HalfBreakSettingsConfig>("HalfBreakSettingsConfig");
  Register<HalfTimeConfig>("HalfTimeConfig");
  Register<HalfTimeService>("HalfTimeService");
  Register<ExtraTimeUIService>("ExtraTimeUIService");
  Register<EndGameResourceRewardController>("EndGameResourceRewardController");
  Register<EndGameRewardControllerWrapper>("EndGameRewardControllerWrapper");
  Register<GameServicesInstaller>("GameServicesInstaller");
  Register<GameLoaderManager>("GameLoaderManager");
  Register<RegisterSceneObject>("RegisterSceneObject");
  Register<CameraSmoothFollow>("CameraSmoothFollow", -20);
  Register<CameraManager>("CameraManager");
  Register<BaseGameManager>("BaseGameManager");
  Register<GameManager>("GameManager");
  Register<EventFallingObject>("EventFallingObject");
  Register<ChestIndicator>("ChestIndicator");
  Register<UIEventGameModeButton>("UIEventGameModeButton");
  Register<BattleRoyaleGameManager>("BattleRoyaleGameManager");
  Register<SpeedRunGameManager>("SpeedRunGameManager");
}

}  // namespace game
