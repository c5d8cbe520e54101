/*
 * Passes the game's calls to a Java plug-in that is looked up once a run; without it, a call
 * through Call gives false or an empty text. Initialize tells the plug-in consent and parameters,
 * and on its first call also the stored debugger switches. In standalone mode it then starts the
 * network and hands it a proxy, through which events come back to KavroSdkCallbacks. With
 * mediation it stops before that, since the network is started elsewhere.
 */
#include "game/publisher/KavroSdk.h"

#include "engine/device/Preferences.h"
#include "engine/scene/PerRun.h"
#include "game/publisher/KavroEventExecutor.h"
#include "game/publisher/KavroLogger.h"
#include "game/publisher/KavroSdkCallbacks.h"
#include "game/publisher/KavroSignals.h"
#include "sdk/Java.h"

namespace game {

struct Plugin {
  std::shared_ptr<sdk::JavaObject> java;  // none: the device has no such network
  // Says that Initialize has run, not that the network is ready; for that, IsSdkInitialized asks
  // the plug-in.
  bool isInitialized = false;
  Plugin() {
    // A failed lookup is an expected case, so it is logged for debugging only and leaves java
    // empty, which Call tests.
    try {
      java = sdk::JavaClass("com.quenzo.kavro.KavroPlugin");
    } catch (const std::exception& error) {
      KavroLogger::LogDebug(error.what());
    }
  }
};
static PerRun<Plugin> s_plugin;

// T() is valid for void as well, so one template serves calls with and without a result.
template <class T = void> static T Call(const char* method, auto... arguments) {
  if (!s_plugin->java) return T();
  return s_plugin->java->Call<T>(method, std::move(arguments)...);
}

class BackgroundEventCallbackProxy : public sdk::JavaObject {  // the plug-in calls it on threads of its own
public:
  sdk::JavaValue Invoke(std::string_view method, std::vector<sdk::JavaValue> arguments) override {
    // Nothing may be thrown into the plug-in's threads. A missing argument, one that is no text,
    // and a text that is no JSON all throw, and end up in the log.
    try {
      if (method == "onEvent") KavroSdkCallbacks::ForwardEvent(std::get<std::string>(arguments.at(0)));
    } catch (const std::exception& error) {
      KavroLogger::LogError(std::string("Publisher callback execution failed: ") + error.what());
    }
    return {};
  }
};

// Somebody else starts the network here; it only has to know what the player has agreed to.
void KavroSdk::OnMediationStarting(bool hasUserConsent, bool isCcpaApplicable) {
  SetSdkParameter("ads_enforcement", "false");
  SetHasUserConsent(hasUserConsent);
  SetDoNotSell(isCcpaApplicable && !hasUserConsent);
  Initialize(KavroSdkInitializationMode::WithMediation, hasUserConsent, isCcpaApplicable);
}

void KavroSdk::Initialize(KavroSdkInitializationMode mode, bool hasUserConsent, bool isCcpaApplicable,
                          const std::map<std::string, std::string>& extraParameters) {
  KavroPublisherSignals::Initialize(hasUserConsent);
  SetHasUserConsent(hasUserConsent);
  // True only where CCPA applies and the player hasn't agreed. Where it doesn't apply this is
  // false, whatever the consent.
  SetDoNotSell(isCcpaApplicable && !hasUserConsent);
  SetSdkParameter("enable_self_attribution_tracking", "true");
  // Sent after the fixed parameter, so that a caller's value for the same key is the later one.
  for (const auto& [key, value] : extraParameters) SetSdkParameter(key, value);
  // Sets the flag and looks at its old value. Further calls end here, after consent and parameters
  // were passed on anew, so calling again updates them; the mode of the first call holds for the
  // run.
  if (std::exchange(s_plugin->isInitialized, true)) return;
  try {
    SetTestAdsEnabled(KavroPreferences::IsTestAdsEnabled());
    SetDebugModeEnabled(KavroPreferences::IsDebugModeEnabled());
    if (mode != KavroSdkInitializationMode::Standalone) return;
    // Made before the network starts, because events for the main thread wait in its queue until a
    // frame runs them.
    KavroEventExecutor::InitializeIfNeeded();
    Call("initialize", std::shared_ptr<sdk::JavaObject>(std::make_shared<BackgroundEventCallbackProxy>()));
  } catch (const std::exception& error) {
    KavroLogger::LogError(std::string("KavroSdkInitializer initialization failed: ") + error.what());
  }
}

bool KavroSdk::IsSdkInitialized() { return Call<bool>("isInitialized"); }
void KavroSdk::SetHasUserConsent(bool consent) { Call("setHasUserConsent", consent); }
void KavroSdk::SetDoNotSell(bool doNotSell) { Call("setDoNotSell", doNotSell); }
void KavroSdk::SetTestAdsEnabled(bool enabled) { Call("setTestMode", enabled); }
void KavroSdk::SetDebugModeEnabled(bool enabled) {
  Call("setVerboseLogging", enabled);
  if (enabled) SetSdkParameter("diagnostic_sampling_percentage", "100");
}
void KavroSdk::SetSdkParameter(const std::string& key, const std::string& value) { Call("setSdkParameter", key, value); }
void KavroSdk::SetPublisherSignal(const std::string& key, const std::string& value) { Call("setPublisherSignal", key, value); }
void KavroSdk::SetPublisherSignals(const std::string& json) { Call("setPublisherSignals", json); }
// The names cross over: this one calls the plug-in's logSdkDebugInfo, while LogSdkDebugInfo below
// returns the signals that KavroPublisherSignals collected last.
std::string KavroSdk::LogSdkStateSnapshot() { return Call<std::string>("logSdkDebugInfo"); }
std::string KavroSdk::LogSdkDebugInfo() { return KavroPublisherSignals::GetLastCollectedSignals(); }
void KavroSdk::LoadInterstitial() { Call("loadInterstitial"); }
bool KavroSdk::IsInterstitialReady() { return Call<bool>("isInterstitialReady"); }
void KavroSdk::ShowInterstitial() { Call("showInterstitial"); }
void KavroSdk::LoadRewardedAd() { Call("loadRewardedAd"); }
bool KavroSdk::IsRewardedAdReady() { return Call<bool>("isRewardedAdReady"); }
void KavroSdk::ShowRewardedAd() { Call("showRewardedAd"); }

static constexpr const char *TestAdsKey = "kavro_test_ads_enabled", *DebugModeKey = "kavro_debug_mode_enabled";
// Only a stored 1 means on; the setters write 1 or 0.
bool KavroPreferences::IsTestAdsEnabled() { return Preferences::GetInt(TestAdsKey) == 1; }
bool KavroPreferences::IsDebugModeEnabled() { return Preferences::GetInt(DebugModeKey) == 1; }
void KavroPreferences::SetTestAdsEnabled(bool enabled) { Preferences::Set(TestAdsKey, int(enabled)); }
void KavroPreferences::SetDebugModeEnabled(bool enabled) { Preferences::Set(DebugModeKey, int(enabled)); }

}  // namespace game
