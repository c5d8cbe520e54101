#include "game/app/App.h"

#include "game/app/ABTestLoader.h"
#include "game/app/AddressablesService.h"
#include "game/app/ConnectivityService.h"
#include "game/app/EngineEventsService.h"
#include "game/app/LocalizationService.h"
#include "game/app/SceneLoaderService.h"
#include "game/app/ShellConfigs.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/app/TimeService.h"

namespace game {

void RegisterApp() {
  Register<ABTestLoader>("ABTestLoader");
  Register<FTUEConfig>("FTUEConfig");
  Register<LocalizationRemoteConfig>("LocalizationRemoteConfig");
  Register<AddressablesService>("AddressablesService");
  Register<ConnectivityService>("ConnectivityService");
  Register<EngineEventsService>("EngineEventsService");
  Register<EngineEventsService::Component>("EngineEventsService.Component");
  Register<ITimeService>("ITimeService");
  Register<ITimeServiceInitializer>("ITimeServiceInitializer");
  Register<ITimeOffsetProvider>("ITimeOffsetProvider");
  Register<LocalizationService>("LocalizationService");
  Register<SceneLoaderService>("SceneLoaderService");
  Register<SimpleApplicationStateService>("SimpleApplicationStateService");
  Register<SimpleGameStateService>("SimpleGameStateService");
  Register<TimeService>("TimeService");
}

}  // namespace game
