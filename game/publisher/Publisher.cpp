/*
 * Enters classes under text names in a registry, all from one function. Components, services,
 * configurations and debugger controls go through the same call. The names are separate strings,
 * so the compiler does not check that they agree with their types or with the content that uses
 * them.
 */
#include "game/publisher/Publisher.h"

#include "game/publisher/AdsService.h"
#include "game/publisher/BannerContentFitter.h"
#include "game/publisher/BannerController.h"
#include "game/publisher/DeviceLoggerExceptionService.h"
#include "game/publisher/FacebookValueOptimizationCampaignManager.h"
#include "game/publisher/KavroDebuggerScreen.h"
#include "game/publisher/KavroEventExecutor.h"
#include "game/publisher/LocalNotificationManager.h"
#include "game/publisher/NativeAdvController.h"
#include "game/publisher/NativeShareService.h"
#include "game/publisher/SceneLoaderAnalytics.h"
#include "game/publisher/TakeABreakScreen.h"
#include "game/publisher/TakeABreakService.h"
#include "game/publisher/ThermalStateMonitoring.h"

namespace game {

// It has to run before content that uses these names is read. A further class that content should
// name needs a line here and its header above.
void RegisterPublisher() {
  // The string is what content refers to. Renaming the class alone leaves content working, while
  // changing the string cuts off content that still has the old one.
  Register<AdsService>("AdsService");
  Register<EnhancedAdsGracePeriodConfig>("EnhancedAdsGracePeriodConfig");
  Register<TakeABreakConfig>("TakeABreakConfig");
  Register<TakeABreakService>("TakeABreakService");
  Register<TakeABreakScreen>("TakeABreakScreen");
  Register<BannerController>("BannerController");
  Register<NativeAdsConfig>("NativeAdsConfig");
  Register<NativeAdvController>("NativeAdvController");
  // Has no include of its own, because it is declared in the same header as NativeAdvController.
  Register<UISkinUnlock>("UISkinUnlock");
  Register<KavroEventExecutor>("KavroEventExecutor");
  Register<ThermalStateMonitoring>("ThermalStateMonitoring");
  Register<KavroDebuggerScreen>("KavroDebuggerScreen");
  Register<LocalNotificationConfig>("LocalNotificationConfig");
  Register<LocalNotificationManager>("LocalNotificationManager");
  Register<ILoggerExceptionService>("ILoggerExceptionService");
  Register<DeviceLoggerExceptionService>("DeviceLoggerExceptionService");
  Register<NativeShareService>("NativeShareService");
  Register<SceneLoaderAnalytics>("SceneLoaderAnalytics");
  Register<SceneLoadMarker>("SceneLoadMarker");
  Register<FacebookValueOptimizationCampaignConfig>("FacebookValueOptimizationCampaignConfig");
  Register<FacebookValueOptimizationCampaignDebuggerSection>("FacebookValueOptimizationCampaignDebuggerSection");

  Register<CustomDebugger>("CustomDebugger");
  // The registered names leave out the namespace, so a class with the same short name elsewhere
  // would ask for the same entry.
  Register<debugger::DebugTextPair>("DebugTextPair");
  Register<debugger::DebugButtonWithInputField>("DebugButtonWithInputField");
  Register<debugger::DebugToggleButton>("DebugToggleButton");
  Register<debugger::DebugCheckboxButton>("DebugCheckboxButton");
  Register<debugger::DebugRadioButton>("DebugRadioButton");
  Register<debugger::DebugHideableSection>("DebugHideableSection");
  Register<BannerContentFitter>("BannerContentFitter");
}

}  // namespace game
