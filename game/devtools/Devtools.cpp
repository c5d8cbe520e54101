#include "game/devtools/Devtools.h"

#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/DebugCanvasProviderService.h"
#include "game/devtools/DebugManager.h"
#include "game/devtools/FPSDisplay.h"

namespace game {

void RegisterDevtools() {
  Register<CheatDebugPanel>("CheatDebugPanel");
  Register<CheatDebugPanelSettings>("CheatDebugPanelSettings");
  Register<DebugCanvasProviderService>("DebugCanvasProviderService");
  Register<DebugManager>("DebugManager");
  Register<FPSDisplay>("FPSDisplay");
}

}  // namespace game
