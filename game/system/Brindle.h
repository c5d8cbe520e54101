/*
 * Gives game code one set of static functions for analytics, crash reports, ads, privacy and
 * remote configuration, so no object has to be made or handed round. The SDK types named here are
 * mostly only declared, which spares callers the managers' headers. A game first subscribes to the
 * end of the initialization and reports game starts after it. The templates at the end put types
 * on the list of configs that the overload taking a Type builds.
 */
#pragma once
#include <exception>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Type.h"
#include "sdk/Settings.h"

namespace sdk {
// An enum class declared without a base has int underneath, so vectors of it work with this line
// alone. Its definition must keep int, or the two declarations clash.
enum class AnalyticsProvider;
// These three are only taken by reference, so a declaration is enough here; a caller that fills
// one needs its full definition.
struct GameStartedParameters;
struct GameFinishedParameters;
struct ItemTransactionParameters;
}  // namespace sdk

namespace game {
using namespace engine;

// The game's way to the publisher's services.
struct Brindle {
  using AnalyticsProvider = sdk::AnalyticsProvider;
  using InitFinished = Handler<sdk::BrindleInitCallbackResult>;
  static void SubscribeOnInitFinishedEvent(InitFinished);  // at once when it has finished already
  // Pass the handler that was subscribed, since it is what the event is asked to remove.
  static void UnSubscribeOnInitFinishedEvent(const InitFinished&);

  static void OnGameStarted(const sdk::GameStartedParameters&);
  static void OnGameFinished(const sdk::GameFinishedParameters&);
  static void OnItemTransaction(const sdk::ItemTransactionParameters&);
  static void OnGameInteractable();  // the first screen that can be touched stands

  static void TrackCustomEvent(std::string eventName);
  static void TrackCustomEvent(std::string eventName, Json eventProperties, std::string type = {},
                               std::vector<AnalyticsProvider> analyticsProviders = {});
  // Has no default arguments on purpose: with one for the context, a call with four arguments
  // would fit this overload and the one above equally well and wouldn't compile.
  static void TrackCustomEvent(std::string eventName, Json eventProperties, std::string type,
                               std::vector<AnalyticsProvider> analyticsProviders, Json eventContextProperties);
  static void TrackCustomEventWithContext(std::string eventName, Json eventContextProperties, std::string type = {},
                                          std::vector<AnalyticsProvider> analyticsProviders = {});
  static void AddPEXASessionContextParameter(std::string key, Json value, std::vector<std::string> selectedEventNames = {});  // none: all
  static void TrackFunnel(std::string funnelName, std::string funnelStep);
  static void TrackFunnel(std::string funnelName, std::string funnelStep, Json contextProperties);

  static void StartTrackScenePerformance(std::string sceneName), StopTrackScenePerformance();
  static void StartTrackCustomPerformance(std::string key), StopTrackCustomPerformance(std::string key);

  static void SetCrashReportingUserId(std::string userId);
  static void SetCrashReportingCustomData(std::string key, std::string value);
  static void LogCrashReportingMessage(std::string message);
  // Inside a catch block, std::current_exception() gives the pointer to pass.
  static void LogException(std::exception_ptr);

  using Answer = std::function<void(bool)>;
  static void ShowBanner(std::function<void(float height)> onDisplayed), HideBanner();
  static void ShowInterstitial(Answer onComplete, bool ignoreConditions, std::string interstitialType);  // whether one was shown
  // Tells whether one is loaded, not whether it may be shown now; showLogs also writes the answer
  // to the log.
  static bool IsInterstitialAvailable(bool showLogs = false);
  static bool InterstitialCanBeShown();  // available, and it is time for one
  static bool IsRewardedVideoAvailable(bool showLogs = false);
  static void SubscribeOnRewardedVideoLoaded(const Handler<bool>&, bool showLogs = false);  // is told the current state at once
  static void UnSubscribeOnRewardedVideoLoaded(const Handler<bool>&);
  static void ShowRewardedVideo(Answer onComplete, std::string rewardedType);  // whether it was watched to its reward
  static void OnRewardedVideoButtonShown(std::string rewardedType);
  static void SetAdsUserId(std::string userId);

  static void TryToShowAppRater();
  static void ShowGDPRSettings(std::function<void()> onSettingsClosed);
  static void RequestGdprApplicability(const Answer& callback);
  static void ShowGDPRBanner() {}

  // front() needs at least one item, and the overload that takes a Type provides it even when no
  // configuration is found. Further items are ignored.
  template <class T> static Ptr<T> GetItemOrDefault() { return GetItemsOrDefaults(TypeOf<T>()).front().template As<T>(); }
  template <class T> static std::vector<Ptr<T>> GetItemsOrDefaults();
  static std::vector<Ptr<Object>> GetItemsOrDefaults(const Type&);  // never empty
};

// Keeps the order and the number of the items, so this list isn't empty either. The call inside
// picks the overload by its argument; without one it would call this template again.
template <class T> std::vector<Ptr<T>> Brindle::GetItemsOrDefaults() {
  std::vector<Ptr<T>> items;
  for (const Ptr<Object>& item : GetItemsOrDefaults(TypeOf<T>())) items.push_back(item.As<T>());
  return items;
}

}  // namespace game
