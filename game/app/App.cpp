#include "game/app/App.h"

#include "game/app/EngineEventsService.h"

namespace game {

void RegisterApp() {
  Register<EngineEventsService>("EngineEventsService");
  Register<EngineEventsService::Component>("EngineEventsService.Component");
}

}  // namespace game
