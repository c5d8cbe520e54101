/*
 * Pairs each devtools class that content may name with a string, in one run of Register calls that
 * has no branches and keeps no state here. Each string is spelled exactly as its class, so a
 * renamed class needs both halves of its line changed, and content that holds the old string would
 * no longer match. Plain helper structs such as PlacerElement are absent, since they are reached
 * through the Describe of the class that holds them.
 */
#include "game/devtools/Devtools.h"

#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/DebugCanvasProviderService.h"
#include "game/devtools/DebugManager.h"
#include "game/devtools/DebugScreens.h"
#include "game/devtools/DeviceConsoleService.h"
#include "game/devtools/FPSDisplay.h"
#include "game/devtools/FallingObjectsPlacer.h"
#include "game/devtools/FeatureDebugWidgets.h"
#include "game/devtools/FeaturesDebugPanelView.h"
#include "game/devtools/GraphicsDebugPanel.h"
#include "game/devtools/InventoryInspectorTests.h"
#include "game/devtools/LocalNotificationsDebugWidget.h"
#include "game/devtools/LogConsoles.h"
#include "game/devtools/MapCreationUtility.h"
#include "game/devtools/MatchDebugHUD.h"

namespace game {

void RegisterDevtools() {
  Register<CheatDebugPanel>("CheatDebugPanel");
  Register<CheatDebugPanelSettings>("CheatDebugPanelSettings");
  Register<DebugCanvasProviderService>("DebugCanvasProviderService");
  Register<DebugManager>("DebugManager");
  Register<DebugMenuButtonsHUD>("DebugMenuButtonsHUD");
  Register<FPSDisplay>("FPSDisplay");
  Register<InventoryInspectorTests>("InventoryInspectorTests");
  Register<GraphicsDebugPanel>("GraphicsDebugPanel");
  Register<TimersDebugScreen>("TimersDebugScreen");
  Register<LevelDataDebugPopup>("LevelDataDebugPopup");
  Register<FeatureDebugView>("FeatureDebugView");
  Register<FeaturesDebugPanelView>("FeaturesDebugPanelView");
  Register<StarResultsDebugWidget>("StarResultsDebugWidget");
  Register<WinStreakBonusDebugWidget>("WinStreakBonusDebugWidget");
  Register<LocalNotificationsDebugWidget>("LocalNotificationsDebugWidget");
  Register<LocalNotificationsDebugWidgetNotificationPill>("LocalNotificationsDebugWidgetNotificationPill");
  // Its constructor takes an AddressablesService, so Register has to accept a class that cannot be
  // made without arguments.
  Register<DeviceConsoleService>("DeviceConsoleService");
  Register<OnDeviceConsole>("OnDeviceConsole");
  Register<ConsoleSwipeOpener>("ConsoleSwipeOpener");
  Register<LogFileWriter>("LogFileWriter");
  Register<FallingObjectsPlacerParams>("FallingObjectsPlacerParams");
  Register<FallingObjectsPlacer>("FallingObjectsPlacer");
  Register<MapCreationUtility>("MapCreationUtility");
  // The placer finds grounds and red zones by these two component types, so a map's objects must
  // be able to carry them.
  Register<PlacerAreaId>("PlacerAreaId");
  Register<PlacerRedZoneId>("PlacerRedZoneId");
  Register<GamePlayDebugHUD>("GamePlayDebugHUD");
}

}  // namespace game
