#include "game/devtools/Devtools.h"

#include "game/devtools/DebugCanvasProviderService.h"
#include "game/devtools/DebugManager.h"
#include "game/devtools/FPSDisplay.h"

namespace game {

void RegisterDevtools() {
  Register<DebugCanvasProviderService>("DebugCanvasProviderService");
  Register<DebugManager>("DebugManager");
  Register<FPSDisplay>("FPSDisplay");
}

}  // namespace game
