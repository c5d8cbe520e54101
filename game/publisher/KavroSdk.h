#pragma once
#include <map>
#include <string>

#include "engine/base/Object.h"

namespace sdk {
class JavaObject;
}

namespace game {
using namespace engine;

enum class KavroSdkInitializationMode { WithMediation, Standalone };  // somebody else starts the network, or we do

// The bridge to the publisher's advert network, a plug-in of the device. Where there is none, nothing happens and no advert is ready.
struct KavroSdk {
  static constexpr const char* PluginVersion = "1.1.0";
  static void OnMediationStarting(bool hasUserConsent, bool isCcpaApplicable);
  static void Initialize(KavroSdkInitializationMode, bool hasUserConsent, bool isCcpaApplicable,
                         const std::map<std::string, std::string>& extraParameters = {});
  static bool IsSdkInitialized();
  static void SetHasUserConsent(bool), SetDoNotSell(bool);
  static void SetTestAdsEnabled(bool), SetDebugModeEnabled(bool);
  static void SetSdkParameter(const std::string& key, const std::string& value);
  static void SetPublisherSignal(const std::string& key, const std::string& value);
  static void SetPublisherSignals(const std::string& json);
  static void SetExtraParameter(const std::string& key, const std::string& value) { SetSdkParameter(key, value); }
  static void SetExtraParameters(const std::string& json) { SetPublisherSignals(json); }
  static std::string LogSdkStateSnapshot();  // the network's own words; empty: none
  static std::string LogSdkDebugInfo();      // the publisher signals sent last

  static void LoadInterstitial(), ShowInterstitial(), LoadRewardedAd(), ShowRewardedAd();
  static bool IsInterstitialReady(), IsRewardedAdReady();
};

struct KavroPreferences {  // switches of the debugger's page, which hold from the next start on
  static bool IsTestAdsEnabled(), IsDebugModeEnabled();
  static void SetTestAdsEnabled(bool), SetDebugModeEnabled(bool);
};

}  // namespace game
