/*
 * Enters the home's classes in the registry, each under a string equal to its class name. There is
 * no other logic: RegisterHome is one flat run of calls, grouped by subject. It has to run before
 * content that uses these names is read. A new class that content should name needs its header
 * among the includes and a line in this list.
 */
#include "game/home/Home.h"

#include "game/home/Diorama.h"
#include "game/home/GameModesHub.h"
#include "game/home/HomeManager.h"
#include "game/home/HomeNavigationManager.h"
#include "game/home/HomeScreen.h"
#include "game/home/HomeUIService.h"
#include "game/home/HomeViews.h"
#include "game/home/HomeWidgets.h"
#include "game/home/LevelChestRewards.h"
#include "game/home/LevelRewardScreen.h"
#include "game/home/NewHomeV235.h"
#include "game/home/OfferWidgets.h"
#include "game/home/PlayerAttackScreens.h"
#include "game/home/PlayerProfilePopup.h"
#include "game/home/PregamePopup.h"
#include "game/home/PregamePopupTutorials.h"
#include "game/home/RvForSpecialPopups.h"
#include "game/home/SagaMap.h"
#include "game/home/SettingsPopup.h"
#include "game/home/SurveyPopup.h"

namespace game {

// The strings are the link to content, not the C++ names. When a class is renamed, its string has
// to stay as it is, or the content that uses it has to change along with it.
void RegisterHome() {
  // Its Describe gives out names of its own, for the operations Play, BonusPlayButtonClick and
  // OnChangeGameMode. They need the same care as the class names here.
  Register<HomeManager>("HomeManager");
  // Its code stands in HomeManager.cpp, although it works on its own: it switches its object off
  // under certain themes.
  Register<HideForSeasonalThemes>("HideForSeasonalThemes");
  Register<HomeUIServiceSettings>("HomeUIServiceSettings");
  Register<HomeUICanvasContent>("HomeUICanvasContent");
  // The first screen that HomeManager::StartUp loads; it is opened later, when the counters and
  // the footer have been put in.
  Register<HomeScreen>("HomeScreen");
  Register<NewHomeV235_SceneController>("NewHomeV235_SceneController");
  Register<NewHomeV235_ServiceSettings>("NewHomeV235_ServiceSettings");
  // Fetched by StartUp as a scene service, to prepare the home scene before the home screen opens.
  Register<NewHomeV235_Service>("NewHomeV235_Service");
  Register<HomePlayButton>("HomePlayButton");
  Register<BoostPlayRVButton>("BoostPlayRVButton");
  Register<StageProgressionMainMenuView>("StageProgressionMainMenuView");
  Register<HomeScreenDifficulty>("HomeScreenDifficulty");
  Register<ShowInHome>("ShowInHome");
  Register<MovingBGIcon>("MovingBGIcon");
  Register<RawImageShifter>("RawImageShifter");
  Register<RefillTimeView>("RefillTimeView");
  Register<SameWidthCamera>("SameWidthCamera");

  // The row of tabs and what it is made of. The controller finds its buttons by their type and not
  // by these names.
  Register<FooterController>("FooterController");
  Register<FooterButton>("FooterButton");
  Register<HomeFooterButton>("HomeFooterButton");
  Register<SkinsFooterButton>("SkinsFooterButton");
  Register<StoreFooterButton>("StoreFooterButton");
  Register<DioramaFooterButton>("DioramaFooterButton");
  Register<MapFooterButton>("MapFooterButton");
  Register<FooterButtonStyle>("FooterButtonStyle");
  Register<FooterButtonStyleNormal>("FooterButtonStyleNormal");
  Register<FooterButtonStyleRebornPlay>("FooterButtonStyleRebornPlay");

  Register<SagaMapInitializer>("SagaMapInitializer");
  Register<SagaMapController_Fixed>("SagaMapController_Fixed");
  Register<SagaMapLevelSlot>("SagaMapLevelSlot");
  Register<SagaMapPill>("SagaMapPill");

  Register<OpenSettingsButton>("OpenSettingsButton");
  Register<SettingsPopup>("SettingsPopup");
  Register<SignInWithGoogleConfig>("SignInWithGoogleConfig");
  Register<SignInWithGoogleButton>("SignInWithGoogleButton");
  Register<PlayerProfilePopup>("PlayerProfilePopup");
  Register<PlayerProfileAvatarsCellView>("PlayerProfileAvatarsCellView");
  Register<PlayerProfileAvatarsCellLine>("PlayerProfileAvatarsCellLine");
  Register<PlayerProfileAvatarsScrollView>("PlayerProfileAvatarsScrollView");
  Register<PlayerProfileViewHUD>("PlayerProfileViewHUD");

  Register<WidgetInstantiatedSignal>("WidgetInstantiatedSignal");
  Register<WidgetDestroyedSignal>("WidgetDestroyedSignal");
  Register<DailyRewardsWidget>("DailyRewardsWidget");
  Register<GameModesHubWidget>("GameModesHubWidget");
  Register<LevelChestRewardsWidget>("LevelChestRewardsWidget");
  Register<TimedNoAdsPerkWidget>("TimedNoAdsPerkWidget");
  Register<RvForSpecialModeWidget>("RvForSpecialModeWidget");
  Register<LevelChestRewardsPopup>("LevelChestRewardsPopup");
  // A config and not a component. It stands in the same list as the classes that take their
  // settings from it.
  Register<GameModesHubConfig>("GameModesHubConfig");
  Register<GameModePill>("GameModePill");
  // The popup works with pills and the button below opens the popup, so these entries belong
  // together.
  Register<GameModesHubPopup>("GameModesHubPopup");
  Register<GameModesHubButtonController>("GameModesHubButtonController");

  Register<PregamePopup>("PregamePopup");
  Register<PregamePopupTutorials>("PregamePopupTutorials");
  Register<PregamePopup_WinStreakBonus>("PregamePopup_WinStreakBonus");
  Register<PregameBoostersWidget>("PregameBoostersWidget");
  Register<PregameBoosterUIView>("PregameBoosterUIView");

  Register<CohortedSurveyConfig>("CohortedSurveyConfig");
  Register<CohortedSurveysGeneralConfig>("CohortedSurveysGeneralConfig");
  Register<SurveyPopup>("SurveyPopup");
  Register<HomeNavigationManager>("HomeNavigationManager");
  Register<LevelRewardsScreenConfig>("LevelRewardsScreenConfig");
  // HomeManager::TryOpenLevelRewardsScreenAsync chooses among four kinds of this screen. Two are
  // here, the two for PlayerAttack at the end of the list; a fifth kind would need both an entry
  // here and a branch there.
  Register<LevelRewardScreen>("LevelRewardScreen");
  Register<LevelRewardScreen_Stars>("LevelRewardScreen_Stars");
  Register<GoogleSignedInPopup>("GoogleSignedInPopup");

  Register<DioramaServiceSettings>("DioramaServiceSettings");
  Register<DioramaVisualsSettings>("DioramaVisualsSettings");
  Register<DioramaPreviewer>("DioramaPreviewer");
  Register<HomeServicesInstaller>("HomeServicesInstaller");
  // This popup and the next are the offers made before a match. HomeManager opens at most one of
  // them for a tap on play.
  Register<RvForSpecialMapPopup>("RvForSpecialMapPopup");
  Register<RvForSpecialModePopup>("RvForSpecialModePopup");
  Register<PregamePopup_PlayerAttack>("PregamePopup_PlayerAttack");
  Register<PregamePopup_PlayerAttack_WinStreakBonus>("PregamePopup_PlayerAttack_WinStreakBonus");
  Register<PlayerAttackTutorialPopup>("PlayerAttackTutorialPopup");
  Register<LevelRewardScreen_PlayerAttack>("LevelRewardScreen_PlayerAttack");
  Register<LevelRewardScreen_Stars_PlayerAttack>("LevelRewardScreen_Stars_PlayerAttack");
}

}  // namespace game
