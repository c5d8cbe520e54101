#include "game/app/App.h"

#include "game/app/ABTestLoader.h"
#include "game/app/EngineEventsService.h"
#include "game/app/ShellConfigs.h"

namespace game {

void RegisterApp() {
  Register<ABTestLoader>("ABTestLoader");
  Register<FTUEConfig>("FTUEConfig");
  Register<LocalizationRemoteConfig>("LocalizationRemoteConfig");
  Register<EngineEventsService>("EngineEventsService");
  Register<EngineEventsService::Component>("EngineEventsService.Component");
}

}  // namespace game
