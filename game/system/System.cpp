/*
 * Registers this module's classes by name, so that content can refer to them by text.
 * RegisterSystem is one flat list of calls that pairs a C++ type with its string, and it must run
 * before content using these names is read. The string is separate from the type: renaming a class
 * in C++ doesn't change the name that content uses, and both have to be kept in step by hand.
 */
#include "game/system/System.h"

#include "engine/scene/Type.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AddressablesService.h"
#include "game/system/AppSession.h"
#include "game/system/AssetsLoaderService.h"
#include "game/system/BackgroundLoadingService.h"
#include "game/system/ConnectivityService.h"
#include "game/system/EngineEventsService.h"
#include "game/system/GameStateController.h"
#include "game/system/ITimeService.h"
#include "game/system/LocalizationService.h"
#include "game/system/RvForSpecialModeConfig.h"
#include "game/system/SceneCamerasService.h"
#include "game/system/SceneTimeLimitTracker.h"
#include "game/system/ServiceLocatorLegacy.h"
#include "game/system/SessionService.h"
#include "game/system/ShellConfigs.h"
#include "game/system/SimpleGameStateService.h"
#include "game/system/TimeProviders.h"
#include "game/system/TimeService.h"

namespace game {

void RegisterSystem() {
  Register<AppSession>("AppSession");
  Register<ABTestLoader>("ABTestLoader");
  Register<AddressablesService>("AddressablesService");
  Register<AssetsLoaderService>("AssetsLoaderService");
  Register<BackgroundLoadingConfig>("BackgroundLoadingConfig");
  Register<BackgroundLoadingService>("BackgroundLoadingService");
  Register<ConnectivityService>("ConnectivityService");
  Register<EngineEventsService>("EngineEventsService");
  // A nested class is named with a dot where C++ writes two colons, which keeps it apart from any
  // other Component.
  Register<EngineEventsService::Component>("EngineEventsService.Component");
  Register<FlightModeConfig>("FlightModeConfig");
  Register<FTUEConfig>("FTUEConfig");
  Register<GameStateController>("GameStateController");
  Register<GemsOverRVConfig>("GemsOverRVConfig");
  Register<ITimeOffsetProvider>("ITimeOffsetProvider");
  Register<ITimeService>("ITimeService");
  Register<ITimeServiceInitializer>("ITimeServiceInitializer");
  Register<LocalizationRemoteConfig>("LocalizationRemoteConfig");
  Register<LocalizationService>("LocalizationService");
  Register<NewSplashScreensConfig>("NewSplashScreensConfig");
  Register<QualitySettingsServiceABTestConfig>("QualitySettingsServiceABTestConfig");
  Register<RvForSpecialModeConfig>("RvForSpecialModeConfig");
  // A scene's content can carry this component, and SceneCamerasService adds it to cameras that
  // come without one.
  Register<SceneCamera>("SceneCamera");
  Register<SceneCamerasService>("SceneCamerasService");
  Register<SceneTimeLimitTracker>("SceneTimeLimitTracker");
  Register<ServiceLocatorLegacy>("ServiceLocatorLegacy");
  Register<SessionService>("SessionService");
  // The base SimpleStateServiceBase is a template and has no row; the concrete class made from it
  // does.
  Register<SimpleGameStateService>("SimpleGameStateService");
  Register<TimeProviderConfig>("TimeProviderConfig");
  Register<TimeService>("TimeService");
  // The shared base of the configuration structs has a name of its own, after several of the
  // structs derived from it. A new configuration struct needs its own row, as the base's row
  // doesn't cover it.
  Register<RemoteConfig>("RemoteConfig");
  Register<GeneralConfig>("GeneralConfig");
  Register<KelmhouseConfig>("KelmhouseConfig");
  Register<EmphasizeKillsConfig>("EmphasizeKillsConfig");
}

}  // namespace game
