/*
 * Passes the game's calls on to the SDK managers for analytics, crash reports, ads and privacy,
 * and turns remote configuration into typed objects. The forwarding functions keep no state;
 * strings, Json and callbacks taken by value are moved on to the manager. The start and the end of
 * a level go to crash reports and analytics alike. For configuration, GetItemsOrDefaults picks the
 * Json, from the Orvane items or else from a content file, and MakeConfig builds one object per
 * item and fills it through a ConfigReader.
 */
#include "game/system/Brindle.h"

#include "engine/base/Json.h"
#include "engine/device/Files.h"
#include "game/system/RemoteConfig.h"
#include "sdk/AdsManager.h"
#include "sdk/AnalyticsManager.h"
#include "sdk/AnalyticsRecords.h"
#include "sdk/BrindleBehaviour.h"
#include "sdk/CrashReportCore.h"
#include "sdk/OrvaneManager.h"
#include "sdk/Privacy.h"

namespace game {
using sdk::AdsManager, sdk::AnalyticsManager, sdk::BrindleBehaviour, sdk::CrashReportCore;

void Brindle::SubscribeOnInitFinishedEvent(InitFinished callback) { BrindleBehaviour::initFinished.Add(std::move(callback)); }
void Brindle::UnSubscribeOnInitFinishedEvent(const InitFinished& callback) { BrindleBehaviour::initFinished.Remove(callback); }

void Brindle::OnGameStarted(const sdk::GameStartedParameters& game) {
  // An early call is logged and nothing more: the level start still goes to both managers below.
  if (!BrindleBehaviour::initFinished.HasSpoken())
    Log::Write(LogType::Error,
               "OnGameStarted is called too early. Please subscribe to Brindle.SubscribeOnInitFinishedEvent and wait until the Quenzo "
               "Brindle is initialized.");
  CrashReportCore::LogLevelStart(game.level);
  AnalyticsManager::TrackGameStart(game);
}

void Brindle::OnGameFinished(const sdk::GameFinishedParameters& game) {
  CrashReportCore::LogLevelFinish(game.level);
  AnalyticsManager::TrackGameEnd(game);
}

void Brindle::OnItemTransaction(const sdk::ItemTransactionParameters& transaction) { AnalyticsManager::TrackItemTransaction(transaction); }
// Goes straight to the manager with no properties, type, providers or context.
void Brindle::OnGameInteractable() { AnalyticsManager::TrackCustomEvent("game_interactable", {}, "", {}, {}); }

void Brindle::TrackCustomEvent(std::string eventName) { TrackCustomEvent(std::move(eventName), {}, {}, {}, {}); }
void Brindle::TrackCustomEvent(std::string eventName, Json eventProperties, std::string type, std::vector<AnalyticsProvider> providers) {
  TrackCustomEvent(std::move(eventName), std::move(eventProperties), std::move(type), std::move(providers), {});
}
// The other overloads and TrackCustomEventWithContext end here, so a change to what is sent with
// the game's custom events belongs in this one.
void Brindle::TrackCustomEvent(std::string eventName, Json eventProperties, std::string type, std::vector<AnalyticsProvider> providers,
                               Json context) {
  AnalyticsManager::TrackCustomEvent(std::move(eventName), std::move(eventProperties), std::move(type), std::move(providers),
                                     std::move(context));
}
// Properties and context are both Json, so an overload couldn't tell them apart; the separate name
// does, and the properties stay empty.
void Brindle::TrackCustomEventWithContext(std::string eventName, Json context, std::string type, std::vector<AnalyticsProvider> providers) {
  TrackCustomEvent(std::move(eventName), {}, std::move(type), std::move(providers), std::move(context));
}
void Brindle::AddPEXASessionContextParameter(std::string key, Json value, std::vector<std::string> selectedEventNames) {
  AnalyticsManager::SetContext(std::move(key), std::move(value), std::move(selectedEventNames));
}
void Brindle::TrackFunnel(std::string funnelName, std::string funnelStep) { TrackFunnel(std::move(funnelName), std::move(funnelStep), {}); }
void Brindle::TrackFunnel(std::string funnelName, std::string funnelStep, Json context) {
  AnalyticsManager::TrackFunnel(std::move(funnelName), std::move(funnelStep), std::move(context));
}

void Brindle::StartTrackScenePerformance(std::string sceneName) { AnalyticsManager::StartTrackScenePerformance(std::move(sceneName)); }
void Brindle::StopTrackScenePerformance() { AnalyticsManager::StopTrackScenePerformance(); }
void Brindle::StartTrackCustomPerformance(std::string key) { AnalyticsManager::StartTrackCustomPerformance(std::move(key)); }
void Brindle::StopTrackCustomPerformance(std::string key) { AnalyticsManager::StopTrackCustomPerformance(std::move(key)); }

void Brindle::SetCrashReportingUserId(std::string userId) { CrashReportCore::SetUserId(std::move(userId)); }
void Brindle::SetCrashReportingCustomData(std::string key, std::string value) {
  CrashReportCore::SetCustomData(std::move(key), std::move(value));
}
void Brindle::LogCrashReportingMessage(std::string message) { CrashReportCore::Log(std::move(message)); }
void Brindle::LogException(std::exception_ptr error) { CrashReportCore::LogException(std::move(error)); }

void Brindle::ShowBanner(std::function<void(float height)> onDisplayed) { AdsManager::Banner.Show(std::move(onDisplayed)); }
void Brindle::HideBanner() { AdsManager::Banner.Hide(); }

static void LogAvailable(const char* what, bool isAvailable) {
  Log::Write(LogType::Log, std::string(what) + (isAvailable ? " is available" : " isn't available"));
}

void Brindle::ShowInterstitial(Answer onComplete, bool ignoreConditions, std::string interstitialType) {
  AdsManager::Interstitial.Show(std::move(onComplete), std::move(interstitialType), ignoreConditions);
}
bool Brindle::IsInterstitialAvailable(bool showLogs) {
  // Looks at the loading state alone, so this can be true while InterstitialCanBeShown, which asks
  // ReadyToShow, is still false.
  const bool isAvailable = AdsManager::Interstitial.state == sdk::BaseAd::State::Loaded;
  if (showLogs) LogAvailable("The interstitial", isAvailable);
  return isAvailable;
}
bool Brindle::InterstitialCanBeShown() { return AdsManager::Interstitial.ReadyToShow(); }

bool Brindle::IsRewardedVideoAvailable(bool showLogs) {
  const bool isAvailable = AdsManager::RewardedVideo.ReadyToShow();
  if (showLogs) LogAvailable("The rewarded video", isAvailable);
  return isAvailable;
}
// The callback is added first and then called before this returns, so whatever it uses must be
// ready by now. That first answer comes from the same check as IsRewardedVideoAvailable.
void Brindle::SubscribeOnRewardedVideoLoaded(const Handler<bool>& callback, bool showLogs) {
  AdsManager::RewardedVideo.available.changed->Add(callback);
  callback(IsRewardedVideoAvailable(showLogs));
}
void Brindle::UnSubscribeOnRewardedVideoLoaded(const Handler<bool>& callback) { AdsManager::RewardedVideo.available.Remove(callback); }
void Brindle::ShowRewardedVideo(Answer onComplete, std::string rewardedType) {
  AdsManager::RewardedVideo.Show(std::move(onComplete), std::move(rewardedType));
}
void Brindle::OnRewardedVideoButtonShown(std::string rewardedType) { AdsManager::RewardedVideo.OnButtonShown(std::move(rewardedType)); }
// The id becomes a custom value of the crash reports, under the key "ads user".
void Brindle::SetAdsUserId(std::string userId) { CrashReportCore::SetCustomData("ads user", std::move(userId)); }

void Brindle::TryToShowAppRater() { sdk::TryToShowAppRater(); }
void Brindle::ShowGDPRSettings(std::function<void()> onSettingsClosed) { sdk::OpenPrivacySettings(std::move(onSettingsClosed)); }
// Answers true before it returns, without asking anything. An empty callback is skipped, since
// calling an empty std::function throws.
void Brindle::RequestGdprApplicability(const Answer& callback) {
  if (callback) callback(true);
}

// ---- Remote configuration

// One damaged value costs that value alone.
struct ConfigReader : JsonReader {
  // A reference, not a copy: the name given to the constructor must outlive the reader. MakeConfig
  // passes the name of the type, which it holds by reference for the whole call.
  const std::string& config;
  ConfigReader(const Json& json, const std::string& name) : JsonReader(json), config(name) {}
  // Builds a dotted path from the config's name and the places the reader is in, so that the log
  // tells which value is bad. With the config "Shop" and the places "offers" and "price" it reads
  // "Shop.offers.price isn't ...". Places with an empty name are left out.
  void Complain(const char* wanted) const override {
    std::string where = config;
    for (const Place& place : m_path)
      if (*place.name) where.append(".").append(place.name);
    // At most 100 characters of the value are logged, so a large object can't flood the log.
    Log::Write(LogType::Error, "Remote configuration: " + where + " isn't " + wanted + ": " + JsonText(Here()).substr(0, 100));
  }
};

// Makes an object with the defaults of its type and lets the Json overwrite them. It returns an
// object in every case: without Json, or with Json of the wrong kind, the defaults stand.
static Ptr<Object> MakeConfig(const Type& type, const Json* json) {
  const Ptr<Object> config = type.facts.make();
  const Ptr<RemoteConfig> remote = config.As<RemoteConfig>();
  // A RemoteConfig that doesn't sync keeps its built-in values, whether the Json came from Orvane
  // or from the file. Types that aren't a RemoteConfig are read whenever there is Json.
  if (!json || (remote && !remote->SyncWithOrvane())) return config;
  ConfigReader reader(*json, type.name);
  if (json->is_object())
    config->Describe(reader);
  else
    reader.Complain("an object");
  return config;
}

// The file is named after the full name of the type, while the Orvane items are looked up by the
// short one. Renaming a type or moving it to another namespace can therefore part it from its
// defaults.
static Json DefaultItems(const Type& type) {
  const std::filesystem::path file = Files::Content() / "DefaultJsons" / (type.fullName + ".json");
  try {
    return ParseJson(Files::Read(file).value_or(""));
  } catch (const std::exception& error) {
    // A failure to read or parse ends here, with the path in the log. The empty Json returned
    // instead leads the caller to a single config with built-in values.
    Log::Write(LogType::Error, file.string() + ": " + error.what());
    return {};
  }
}

// An array of three items gives three configs in the same order, and a lone object gives one. An
// empty array or an empty value gives one config with the defaults, so callers may take the first
// without a check.
std::vector<Ptr<Object>> Brindle::GetItemsOrDefaults(const Type& type) {
  const auto& items = *sdk::OrvaneManager::items;
  const auto found = items.find(type.name);
  // Orvane's items replace the file as a whole; the two are never merged. An entry that is there
  // but empty counts as none. The Json is held here because MakeConfig gets pointers into it.
  const Json json = found != items.end() && !found->second.empty() ? found->second : DefaultItems(type);
  std::vector<Ptr<Object>> configs;
  if (json.is_array())
    for (const Json& item : json) configs.push_back(MakeConfig(type, &item));
  // Reached by an empty array and by all that isn't an array. Empty Json is passed as null to get
  // silent defaults; a bare number, say, is passed on, so that MakeConfig logs it and then keeps
  // the defaults.
  if (configs.empty()) configs.push_back(MakeConfig(type, json.empty() ? nullptr : &json));
  return configs;
}

}  // namespace game
