/*
 * Registers the classes of a match under text names, from end-of-level configs and game managers
 * to screens, tutorials and achievements. It is one flat list without conditions, and each entry
 * pairs a type with its own class name as a string.
 */
#include "game/match/Match.h"

#include "game/match/BattleRoyaleGameManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/EndOfLevelMechanicCreator.h"
#include "game/match/EventChests.h"
#include "game/match/FeverTimeEndOfLevelMechanicHandler.h"
#include "game/match/GameLoaderManager.h"
#include "game/match/GameManager.h"
#include "game/match/GameServicesInstaller.h"
#include "game/match/GameplayBendyWorldService.h"
#include "game/match/HalfTimeService.h"
#include "game/match/InfiniteTowerEndOfLevelMechanicHandler.h"
#include "game/match/KeepGoingScreen.h"
#include "game/match/MatchAchievements.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/match/SpeedRunGameManager.h"
#include "game/match/StageProgressionController.h"
#include "game/match/StageTutorials.h"

namespace game {

// A new class needs its header included above and a line here. The string is what content refers
// to, so renaming a class in code while content still uses the old name breaks that link; the
// compiler does not compare the two.
void RegisterMatch() {
  Register<EndOfLevelMechanicData>("EndOfLevelMechanicData");
  Register<EndOfLevelMechanicService>("EndOfLevelMechanicService");
  Register<EndOfLevelMechanicsRemoteConfig>("EndOfLevelMechanicsRemoteConfig");
  Register<FeverTimeEOLMConfig>("FeverTimeEOLMConfig");
  Register<FeverTimeCloud>("FeverTimeCloud");
  Register<FeverRainingObject>("FeverRainingObject");
  // Only the config is registered here, not its handler, whose constructor asks for this config
  // and a map id.
  Register<InfiniteTowerEOLMConfig>("InfiniteTowerEOLMConfig");
  Register<DeathUIService>("DeathUIService");
  Register<HalfTimeConfig>("HalfTimeConfig");
  Register<HalfTimeService>("HalfTimeService");
  Register<ExtraTimeUIService>("ExtraTimeUIService");
  Register<EndGameResourceRewardController>("EndGameResourceRewardController");
  Register<EndGameRewardControllerWrapper>("EndGameRewardControllerWrapper");
  Register<GameServicesInstaller>("GameServicesInstaller");
  Register<GameLoaderManager>("GameLoaderManager");
  Register<RegisterSceneObject>("RegisterSceneObject");
  Register<StageProgressionController>("StageProgressionController");
  Register<BaseGameManager>("BaseGameManager");
  Register<GameManager>("GameManager");
  Register<EventFallingObject>("EventFallingObject");
  Register<ChestIndicator>("ChestIndicator");
  Register<UIEventGameModeButton>("UIEventGameModeButton");
  Register<BattleRoyaleGameManager>("BattleRoyaleGameManager");
  Register<SpeedRunGameManager>("SpeedRunGameManager");
  Register<SceneLoaderService>("SceneLoaderService");
  Register<SimpleApplicationStateService>("SimpleApplicationStateService");
  Register<GameplayBendyWorldConfig>("GameplayBendyWorldConfig");
  Register<GameplayBendyWorldService>("GameplayBendyWorldService");
  Register<KeepGoingScreen>("KeepGoingScreen");
  // This screen and BonusLevelScreen add no code to KeepGoingScreen, but each needs a name of its
  // own because each has its own template.
  Register<FeverTimeScreen>("FeverTimeScreen");
  Register<BonusLevelScreen>("BonusLevelScreen");
  Register<FeverTimeOverlay>("FeverTimeOverlay");
  Register<StageTutorial_FTUE1>("StageTutorial_FTUE1");
  Register<StageTutorial_FTUE2>("StageTutorial_FTUE2");
  Register<StageTutorial_SmallCity1>("StageTutorial_SmallCity1");
  Register<TutorialService>("TutorialService");
  Register<TutorialUIElement>("TutorialUIElement");
  Register<Tutorial3DDarkArea>("Tutorial3DDarkArea");
  // Unlike the screens above, this class has no default constructor: it takes a SignalService and
  // a GameSessionService.
  Register<MatchAchievements>("MatchAchievements");
}

}  // namespace game
