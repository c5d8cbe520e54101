/*
 * Turns the plug-in's JSON texts into typed events for the game. ForwardEvent reads the name,
 * chooses the interstitial or rewarded group by its beginning and the event by the rest, and
 * InvokeEvent tells those who are subscribed at that moment. Impressions are told at once on the
 * calling thread; the others wait in KavroEventExecutor, so its component has to exist for them to
 * arrive.
 */
#include "game/publisher/KavroSdkCallbacks.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/publisher/KavroEventExecutor.h"
#include "game/publisher/KavroLogger.h"

namespace game {

using Utils = KavroSdkUtils;

std::string Utils::GetStringFromDictionary(const Json& dictionary, const char* key, const std::string& otherwise) {
  // A null counts as absent, so it gives the default too.
  if (!dictionary.is_object() || !dictionary.contains(key) || dictionary[key].is_null()) return otherwise;
  const Json& value = dictionary[key];
  // Other values are turned back into JSON text, so that 0.5 and "0.5" reach the number readers
  // alike.
  return value.is_string() ? value.get<std::string>() : JsonText(value);
}
double Utils::GetDoubleFromDictionary(const Json& dictionary, const char* key, double otherwise) {
  double number;
  // The invariant culture makes "0.5" read the same on a device whose language uses a decimal
  // comma. An absent key comes as an empty text, which is no number and gives the default.
  return TryParse(GetStringFromDictionary(dictionary, key), number, Culture::Invariant(), true) ? number : otherwise;
}
int Utils::GetIntFromDictionary(const Json& dictionary, const char* key, int otherwise) {
  int number;
  return TryParse(GetStringFromDictionary(dictionary, key), number, Culture::Invariant(), true) ? number : otherwise;
}
bool Utils::GetBoolFromDictionary(const Json& dictionary, const char* key, bool otherwise) {
  const std::string text = ToLower(GetStringFromDictionary(dictionary, key));
  // Only "true" and "false", in any case, decide. Anything else, such as "1" or an absent key,
  // gives the default.
  return text == "true" || (text != "false" && otherwise);
}

std::string KavroAdInfo::ToString() const {
  return Format("[KavroAdInfo: name={0}, id={1}, adFormat={2}, revenue={3}, creativeId={4}]", Name, Id, AdFormat, Revenue, CreativeId);
}

enum class Thread { Main, Own };

// The identity type keeps the arguments out of deduction: the event alone fixes A, so a braced
// list can be passed for the error.
template <class... A>
static void InvokeEvent(KavroEvent<A...>& event, const std::string& name, Thread thread, const std::type_identity_t<A>&... arguments) {
  // A copy, so callbacks run without the event's lock and may add or remove subscribers. One that
  // is removed after this still hears the event, and the shared pointer keeps it alive until then.
  auto subscribers = event.Subscribers();
  if (subscribers.empty()) return;
  if (subscribers.size() > 5) KavroLogger::LogWarning("Event " + name + " has too many subscribers (>5)");
  // Holds copies of everything, because on the main thread it runs in a later frame, when the
  // caller's name and arguments are gone.
  auto tell = [subscribers = std::move(subscribers), name, arguments...] {
    for (const auto& subscriber : subscribers) {
      // Caught for each subscriber, so that one that fails doesn't keep the event from the rest.
      try {
        (*subscriber)(arguments...);
      } catch (const std::exception& error) {
        KavroLogger::LogError("Error in event: " + name + ", " + error.what());
      }
    }
  };
  thread == Thread::Own ? tell() : KavroEventExecutor::ExecuteOnMainThread(std::move(tell));
}

void KavroSdkCallbacks::ForwardEvent(const std::string& eventPropsStr) {
  const Json event = ParseJson(eventPropsStr);
  if (!event.is_object()) return KavroLogger::LogError("Failed to forward event due to invalid event data");
  const std::string name = Utils::GetStringFromDictionary(event, "name");
  if (name.empty()) return KavroLogger::LogError("Event name is missing in the forwarded event data");
  if (name == "OnSdkInitializedEvent")
    return InvokeEvent(OnSdkInitialized, name, Thread::Main, Utils::GetBoolFromDictionary(event, "isSuccessfullyInitialized"));

  const KavroAdInfo ad{name, Utils::GetStringFromDictionary(event, "id"), Utils::GetStringFromDictionary(event, "adFormat"),
                       Utils::GetDoubleFromDictionary(event, "revenue"), Utils::GetStringFromDictionary(event, "creativeId")};
  const bool isInterstitial = name.starts_with("OnInterstitial");
  // Any other name falls to Rewarded as well, but its remainder below is empty, so it matches no
  // event and ends at the warning.
  AdEvents& ads = isInterstitial ? static_cast<AdEvents&>(Interstitial) : Rewarded;
  // Cuts off the 14 letters of "OnInterstitial" or the 12 of "OnRewardedAd":
  // "OnInterstitialLoadedEvent" and "OnRewardedAdLoadedEvent" both leave "LoadedEvent".
  const std::string what = isInterstitial ? name.substr(14) : name.starts_with("OnRewardedAd") ? name.substr(12) : "";
  if (what == "LoadedEvent")
    InvokeEvent(ads.OnAdLoaded, name, Thread::Main, ad);
  else if (what == "LoadFailedEvent")
    InvokeEvent(ads.OnAdLoadFailed, name, Thread::Main,
                {Utils::GetIntFromDictionary(event, "errorCode", -1), Utils::GetStringFromDictionary(event, "errorMessage")});
  else if (what == "DisplayedEvent")
    InvokeEvent(ads.OnAdDisplayed, name, Thread::Main, ad);
  else if (what == "ClickedEvent")
    InvokeEvent(ads.OnAdClicked, name, Thread::Main, ad);
  else if (what == "ImpressionEvent")
    InvokeEvent(ads.OnAdImpression, name, Thread::Own, ad);
  else if (what == "HiddenEvent" && isInterstitial)
    InvokeEvent(Interstitial.OnAdHidden, name, Thread::Main, ad);
  else if (what == "HiddenEvent") {
    // When the plug-in doesn't tell, the reward counts as earned; only an explicit false denies
    // it.
    const bool rewardUser = Utils::GetBoolFromDictionary(event, "rewardUser", true);
    KavroLogger::LogDebug(Format("Invoking event: {0}. Params: {1}, {2}", name, rewardUser, ad.ToString()));
    InvokeEvent(Rewarded.OnAdHidden, name, Thread::Main, rewardUser, ad);
  } else
    KavroLogger::LogWarning("Unknown KAVRO Ads event fired: " + name);
}

}  // namespace game
