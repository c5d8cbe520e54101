#include "game/app/ABTestLoader.h"
#include "game/app/ABTestUIScreenAssetSelector.h"
#include "game/app/AddressablesService.h"
#include "game/app/App.h"
#include "game/app/AssetsLoaderService.h"
#include "game/app/BackgroundLoadingService.h"
#include "game/app/ConnectivityService.h"
#include "game/app/CountryCodeProvider.h"
#include "game/app/EngineEventsService.h"
#include "game/app/GameData.h"
#include "game/app/GameServicesInstaller.h"
#include "game/app/GameStateController.h"
#include "game/app/HomeServicesInstaller.h"
#include "game/app/LoadingCanvas.h"
#include "game/app/LocalizationService.h"
#include "game/app/PlayerData.h"
#include "game/app/PlayerProfileFactory.h"
#include "game/app/PlayerProfileService.h"
#include "game/app/PlayerProfileView.h"
#include "game/app/PlayerProfilesProviderService.h"
#include "game/app/PreloadManager.h"
#include "game/app/RankManager.h"
#include "game/app/SceneCamerasService.h"
#include "game/app/SceneLoaderService.h"
#include "game/app/SceneTimeLimitTracker.h"
#include "game/app/ServiceLocatorLegacy.h"
#include "game/app/SessionService.h"
#include "game/app/ShellConfigs.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/app/TimeProviders.h"
#include "game/app/TimeService.h"
#include "game/meta/RvForSpecialModeConfig.h"

namespace game {

void RegisterApp() {
  Register<ABTestLoader>("ABTestLoader");
  Register<ABTestUIScreenAssetSelector>("ABTestUIScreenAssetSelector");
  Register<AddressablesService>("AddressablesService");
  Register<AssetsLoaderService>("AssetsLoaderService");
  Register<App>("App");
  Register<BackgroundLoadingConfig>("BackgroundLoadingConfig");
  Register<BackgroundLoadingService>("BackgroundLoadingService");
  Register<ConnectivityService>("ConnectivityService");
  Register<CountryCodeProvider>("CountryCodeProvider");
  Register<EngineEventsService>("EngineEventsService");
  Register<EngineEventsService::Component>("EngineEventsService.Component");
  Register<FlightModeConfig>("FlightModeConfig");
  Register<FTUEConfig>("FTUEConfig");
  Register<GameServicesInstaller>("GameServicesInstaller");
  Register<GameStateController>("GameStateController");
  Register<GemsOverRVConfig>("GemsOverRVConfig");
  Register<GlobalServicesInstaller>("GlobalServicesInstaller");
  Register<HomeServicesInstaller>("HomeServicesInstaller");
  Register<ITimeOffsetProvider>("ITimeOffsetProvider");
  Register<ITimeService>("ITimeService");
  Register<ITimeServiceInitializer>("ITimeServiceInitializer");
  Register<LoadingCanvas>("LoadingCanvas");
  Register<LocalizationRemoteConfig>("LocalizationRemoteConfig");
  Register<LocalizationService>("LocalizationService");
  Register<MainPlayerProfileService>("MainPlayerProfileService");
  Register<NewSplashScreensABTestController>("NewSplashScreensABTestController");
  Register<NewSplashScreensConfig>("NewSplashScreensConfig");
  Register<PlayerData>("PlayerData");
  Register<PlayerProfileFactory>("PlayerProfileFactory");
  Register<PlayerProfilesProviderService>("PlayerProfilesProviderService");
  Register<PlayerProfileView>("PlayerProfileView");
  Register<PreloadManager>("PreloadManager");
  Register<ProfilePictureData>("ProfilePictureData");
  Register<QualitySettingsServiceABTestConfig>("QualitySettingsServiceABTestConfig");
  Register<RvForSpecialModeConfig>("RvForSpecialModeConfig");
  Register<SceneCamera>("SceneCamera");
  Register<RankManager>("RankManager");
  Register<SceneCamerasService>("SceneCamerasService");
  Register<SceneLoaderService>("SceneLoaderService");
  Register<SceneTimeLimitTracker>("SceneTimeLimitTracker");
  Register<ServiceLocatorLegacy>("ServiceLocatorLegacy");
  Register<SessionService>("SessionService");
  Register<SimpleApplicationStateService>("SimpleApplicationStateService");
  Register<SimpleGameStateService>("SimpleGameStateService");
  Register<TimeProviderConfig>("TimeProviderConfig");
  Register<TimeService>("TimeService");
  Register<VersionSetter>("VersionSetter");
}

}  // namespace game
