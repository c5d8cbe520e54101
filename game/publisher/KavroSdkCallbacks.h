#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Json.h"

namespace game {
using namespace engine;

struct KavroAdInfo {
  std::string Name, Id, AdFormat;  // Name: the event's
  double Revenue = 0;
  std::string CreativeId;
  std::string ToString() const;
};

struct KavroErrorInfo {
  int Code = -1;
  std::string Message;
};

// Any thread may raise it, and add to it. Who is added later hears nothing of what was raised before.
template <class... A> class KavroEvent {
public:
  using Subscriber = std::shared_ptr<std::function<void(A...)>>;
  Subscriber Add(std::function<void(A...)> callback) {
    const std::lock_guard guard(m_lock);
    return m_subscribers.emplace_back(std::make_shared<std::function<void(A...)>>(std::move(callback)));
  }
  void Remove(const Subscriber& subscriber) {
    const std::lock_guard guard(m_lock);
    std::erase(m_subscribers, subscriber);
  }
  std::vector<Subscriber> Subscribers() {
    const std::lock_guard guard(m_lock);
    return m_subscribers;
  }

private:
  std::mutex m_lock;
  std::vector<Subscriber> m_subscribers;
};

// What the advert network's plug-in tells. All come on the main thread, but for impressions.
struct KavroSdkCallbacks {
  struct AdEvents {
    KavroEvent<KavroAdInfo> OnAdLoaded;
    KavroEvent<KavroErrorInfo> OnAdLoadFailed;
    KavroEvent<KavroAdInfo> OnAdDisplayed, OnAdClicked, OnAdImpression;
  };
  struct InterstitialEvents : AdEvents {
    KavroEvent<KavroAdInfo> OnAdHidden;
  };
  struct RewardedEvents : AdEvents {
    KavroEvent<bool, KavroAdInfo> OnAdHidden;  // whether the player earned the reward
  };
  static inline KavroEvent<bool> OnSdkInitialized;  // whether it succeeded
  static inline InterstitialEvents Interstitial;
  static inline RewardedEvents Rewarded;
  static void ForwardEvent(const std::string& eventPropsStr);  // on any thread; throws when the text is no JSON
};

struct KavroSdkUtils {  // numbers and flags may come as texts; what is absent or can't be read gives the default
  static std::string GetStringFromDictionary(const Json&, const char* key, const std::string& otherwise = {});
  static double GetDoubleFromDictionary(const Json&, const char* key, double otherwise = 0);
  static int GetIntFromDictionary(const Json&, const char* key, int otherwise = 0);
  static bool GetBoolFromDictionary(const Json&, const char* key, bool otherwise = false);
};

}  // namespace game
