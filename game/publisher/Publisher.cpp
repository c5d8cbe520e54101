#include "game/publisher/Publisher.h"

#include "game/publisher/AdManager.h"
#include "game/publisher/AdsService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/BannerController.h"
#include "game/publisher/DeviceLoggerExceptionService.h"
#include "game/publisher/FacebookValueOptimizationCampaignManager.h"
#include "game/publisher/NativeShareService.h"
#include "game/publisher/SceneLoaderAnalytics.h"

namespace game {

void RegisterPublisher() {
  Register<RemoteConfig>("RemoteConfig");
  Register<AnalyticsController>("AnalyticsController");
  Register<AdsService>("AdsService");
  Register<AdManager>("AdManager");
  Register<BannerController>("BannerController");
  Register<ILoggerExceptionService>("ILoggerExceptionService");
  Register<DeviceLoggerExceptionService>("DeviceLoggerExceptionService");
  Register<NativeShareService>("NativeShareService");
  Register<SceneLoaderAnalytics>("SceneLoaderAnalytics");
  Register<SceneLoadMarker>("SceneLoadMarker");
  Register<FacebookValueOptimizationCampaignConfig>("FacebookValueOptimizationCampaignConfig");
  Register<FacebookValueOptimizationCampaignDebuggerSection>("FacebookValueOptimizationCampaignDebuggerSection");

  Register<CustomDebugger>("CustomDebugger");
  Register<debugger::DebugTextPair>("DebugTextPair");
  Register<debugger::DebugButtonWithInputField>("DebugButtonWithInputField");
  Register<debugger::DebugToggleButton>("DebugToggleButton");
  Register<debugger::DebugCheckboxButton>("DebugCheckboxButton");
  Register<debugger::DebugRadioButton>("DebugRadioButton");
  Register<debugger::DebugHideableSection>("DebugHideableSection");
}

}  // namespace game
