/*
 * Keeps a running record of adverts, games, revenue and attribution, and hands it to KavroSdk as
 * one JSON document. With consent, Initialize loads what earlier runs left in Preferences,
 * subscribes to the AnalyticsManager events and sends a first document. Each load request and each
 * loaded advert then sends a new one; the other events only change the state, which goes out with
 * the next sending. Events may come from several threads, so the handlers change the state under
 * m_lock. Without consent nothing is loaded or subscribed.
 */
#include "game/publisher/KavroSignals.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "engine/scene/PerRun.h"
#include "game/publisher/KavroLogger.h"
#include "game/publisher/KavroSdk.h"
#include "game/publisher/SdkUtils.h"
#include "sdk/AnalyticsRecords.h"
#include "sdk/Settings.h"

namespace game {

using sdk::AdAnalyticsInfo, sdk::AnalyticsManager;
using Storage = sdk::AnalyticsStorageHelper;
using Collector = KavroSignalsCollector;

static constexpr const char *FirstAdsKey = "first_ad_sessions_key", *SessionAdsKey = "prev_ad_session_key",
                            *TotalRevenueKey = "total_ads_revenue_key", *SessionStartKey = "session_start_date_key",
                            *AttributionKey = "attribution_data_key";

static std::string Iso(DateTime time) { return DateTimeExtension::ToIsoFormat(time); }

template <class T> static T Read(const char* key) {  // what is damaged begins anew
  T record{};
  try {
    // A null document leaves the record at its defaults: an empty list, or amounts of zero.
    if (const Json json = ParseJson(Preferences::GetText(key)); !json.is_null()) FromJson(json, record);
  } catch (const std::exception&) {
    // A fresh record is returned, not the local one, since FromJson may have filled part of it
    // before it threw.
    return {};
  }
  return record;
}
template <class T> static void Save(const char* key, const T& record) { Preferences::Set(key, JsonText(ToJson(record))); }

// An empty text leaves the key out altogether, so the document never holds an empty string written
// by this helper.
static void Put(Json& json, const char* key, const std::string& text) {
  if (!text.empty()) json[key] = text;
}
template <class T> static void Put(Json& json, const char* key, const std::optional<T>& value) {
  if (!value) return;
  // Flags go out as 0 or 1. An optional that holds false is still written, as 0; one without a
  // value has already been left out above.
  if constexpr (std::is_same_v<T, bool>)
    json[key] = int(*value);
  else
    json[key] = *value;
}

// ---- An advert

void KavroAdData::Describe(Fields& f) {
  f(NAMED(Id))(NAMED(Placement))(NAMED(AdNetwork))(NAMED(Cpm))(NAMED(CreativeId))(NAMED(ReviewCreativeId))(NAMED(IsShown));
  f(NAMED(IsClicked))(NAMED(Duration))(NAMED(IsSkipped))(NAMED(Date));
}

// An advert is reported by OnLoaded and again by OnClosed, and this joins the two. If loading gave
// a Cpm of 1.5 and closing brings 0.02, 1.5 stays. IsClicked, Duration and IsSkipped have no value
// after loading, so closing fills them.
void KavroAdData::Update(const KavroAdData& newer) {
  for (std::string KavroAdData::*text : {&KavroAdData::AdNetwork, &KavroAdData::CreativeId, &KavroAdData::ReviewCreativeId})
    if ((this->*text).empty()) this->*text = newer.*text;
  if (!Cpm) Cpm = newer.Cpm;
  if (!IsClicked) IsClicked = newer.IsClicked;
  if (!Duration) Duration = newer.Duration;
  if (!IsSkipped) IsSkipped = newer.IsSkipped;
  Date = newer.Date;
  IsShown = newer.IsShown;
}

// The Id is not written; it serves to match reports in Remember. The keys placement (null when
// empty) and is_shown are there for every advert, the others once their value is known.
Json KavroAdData::ToDictionary() const {
  Json json{{"placement", Placement.empty() ? Json() : Json(Placement)}};
  Put(json, "crea_id", CreativeId);
  Put(json, "review_crea_id", ReviewCreativeId);
  Put(json, "ad_network", AdNetwork);
  Put(json, "cpm", Cpm);
  Put(json, "date", Date);
  Put(json, "duration", Duration);
  json["is_shown"] = int(IsShown);
  Put(json, "is_clicked", IsClicked);
  Put(json, "is_skipped", IsSkipped);
  return json;
}

static Json ToList(const std::vector<KavroAdData>& ads) {
  Json list = Json::array();
  for (const KavroAdData& ad : ads) list.push_back(ad.ToDictionary());
  return list;
}

// ---- Gathering

void Collector::Initialize(bool consent) {
  // The first call decides: a later one returns here, even if it brings another consent.
  if (std::exchange(m_isInitialized, true)) return;
  m_canCollectSignals = consent;
  try {
    if (consent) {
      // Load has to run before Subscribe. It fills the fields without taking m_lock, which holds
      // only as long as no handler can run beside it.
      Load();
      Subscribe();
    }
    SendSignals();
  } catch (const std::exception& error) {
    KavroLogger::LogError(std::string("Kavro publisher signals: initialization error: ") + error.what());
  }
}

void Collector::Load() {
  m_startTime = DateTime::UtcNow();
  m_session = Storage::GetSession();
  m_attribution = Read<KavroAttributionData>(AttributionKey);
  // Read before the next line overwrites it with the start of this session.
  m_previousSessionStart = Preferences::GetText(SessionStartKey);
  Preferences::Set(SessionStartKey, Iso(m_startTime));
  // Storage counts games over all sessions, so the count at the start is kept to be subtracted
  // later: 50 now and 57 when the document is built give a game_count of 7.
  m_initialGameCount = Storage::GetGameCount();
  m_firstAds = Read<std::vector<KavroAdData>>(FirstAdsKey);
  // From the first Remember on, this key holds the adverts of the current session, so the earlier
  // list has to be taken out now.
  m_previousAds = Read<std::vector<KavroAdData>>(SessionAdsKey);
  m_totalRevenue = Read<KavroAdsAmount>(TotalRevenueKey);
  // Of the fields of a placement only the click count outlives the run; loadIndex begins at 1
  // again.
  for (Placement* placement : {&m_fs, &m_rv}) placement->clickCount = Preferences::GetInt(placement->clickCountKey);
}

void Collector::Subscribe() {
  using A = AnalyticsManager;
  // Binds a handler that both formats share to its placement. The placement is captured by
  // reference, so it has to be m_fs or m_rv, which live as long as the collector, and never a
  // local.
  const auto on = [this](auto& event, Placement& placement, auto handler) {
    event.Add(this, [this, &placement, handler](const AdAnalyticsInfo& info) { (this->*handler)(placement, info); });
  };
  A::OnGameFinishedEvent.Add(this, &Collector::OnGameFinished);
  A::OnImpressionTrackedEvent.Add(this, &Collector::OnImpression);
  on(A::OnInterstitialLoadRequestEvent, m_fs, &Collector::OnLoadRequest);
  on(A::OnInterstitialLoadedEvent, m_fs, &Collector::OnLoaded);
  on(A::OnInterstitialShownEvent, m_fs, &Collector::OnShown);
  on(A::OnInterstitialClickedEvent, m_fs, &Collector::OnClicked);
  on(A::OnInterstitialDismissedEvent, m_fs, &Collector::OnClosed);
  on(A::OnInterstitialAdReviewEvent, m_fs, &Collector::OnReview);
  on(A::OnRewardedVideoLoadRequestEvent, m_rv, &Collector::OnLoadRequest);
  on(A::OnRewardedVideoLoadedEvent, m_rv, &Collector::OnLoaded);
  on(A::OnRewardedVideoShownEvent, m_rv, &Collector::OnShown);
  on(A::OnRewardedVideoClickedEvent, m_rv, &Collector::OnClicked);
  on(A::OnRewardedVideoClosedEvent, m_rv, &Collector::OnClosed);
  on(A::OnRewardedVideoAdReviewEvent, m_rv, &Collector::OnReview);
  A::OnTrackPerformanceMetricsEvent.Add(this, &Collector::OnFrames);
  A::OnAttributionChangedEvent.Add(this, &Collector::OnAttributionChanged);
}

void Collector::OnGameFinished(const sdk::GameFinishedParameters& game) {
  const std::lock_guard guard(m_lock);
  m_gameWonCount += game.status;
  // Milliseconds become seconds and each game loses its fraction: two games of 1900 add 2, not 3.
  m_playTime += game.gameDuration / 1000;
}

void Collector::OnImpression(const sdk::ImpressionAnalyticsInfo& impression) {
  const std::lock_guard guard(m_lock);
  if (!impression.Revenue) return;
  // Held here until the advert is closed, when OnClosed adds it to the revenue of the session and
  // to the total.
  if (impression.Format == sdk::AdUnitFormat::Interstitial) m_lastCpm.FsAmount = *impression.Revenue;
  if (impression.Format == sdk::AdUnitFormat::RewardedVideo) m_lastCpm.RvAmount = *impression.Revenue;
}

void Collector::OnFrames(const sdk::PerformanceMetricsAnalyticsInfo& frames) {
  const std::lock_guard guard(m_lock);
  m_frames = frames;
}

void Collector::OnAttributionChanged(const sdk::AttributionAnalyticsInfo& from) {
  const std::lock_guard guard(m_lock);
  // The whole record is replaced, so a field that the new report leaves empty does not keep its
  // old value. It is saved at once, for Load to find in the next run.
  m_attribution = {from.Network, from.Campaign, from.CostType, from.CostAmount, from.CostCurrency};
  Save(AttributionKey, m_attribution);
}

// The lock covers only the inner block. SendSignals takes m_lock itself, and a std::mutex cannot
// be locked twice by one thread, so calling it inside the block would be a deadlock.
void Collector::OnLoadRequest(Placement& placement, const AdAnalyticsInfo& info) {
  {
    const std::lock_guard guard(m_lock);
    ++m_loadRequestCount;
    // The placement keeps the latest request of its own format, m_currentAdId the latest of
    // either.
    m_currentAdId = placement.impressionId = info.ImpressionId;
  }
  SendSignals();
}

void Collector::OnLoaded(Placement& placement, const AdAnalyticsInfo& info) {
  {
    const std::lock_guard guard(m_lock);
    // The index starts at 1, so it numbers the load that comes next: the first request sends 1,
    // and the first loaded advert makes it 2.
    ++placement.loadIndex;
    KavroAdData ad{.Id = info.ImpressionId, .Placement = placement.name, .AdNetwork = info.AdNetworkName};
    ad.Cpm = info.*placement.cpm;
    ad.CreativeId = info.Creative;
    Remember(std::move(ad));
  }
  SendSignals();
}

// Clears what the previous advert of this placement left behind, so that OnClosed describes this
// one alone. Until then has_last_click still tells of the advert before.
void Collector::OnShown(Placement& placement, const AdAnalyticsInfo&) {
  const std::lock_guard guard(m_lock);
  placement.isClicked = false;
  placement.reviewCreativeId.clear();
  if (&placement == &m_rv) m_isRvSkipped = false;
}

void Collector::OnClicked(Placement& placement, const AdAnalyticsInfo&) {
  const std::lock_guard guard(m_lock);
  placement.isClicked = true;
  ++placement.clickCount;
}

void Collector::OnReview(Placement& placement, const AdAnalyticsInfo& info) {
  const std::lock_guard guard(m_lock);
  // The review id comes in an event of its own, so it waits here until OnClosed puts it into the
  // record.
  placement.reviewCreativeId = info.AdReviewCreativeId;
}

void Collector::OnClosed(Placement& placement, const AdAnalyticsInfo& info) {
  const std::lock_guard guard(m_lock);
  m_isRvSkipped = !info.AdReward.value_or(false);  // also after an interstitial, which has no reward
  const double revenue = m_lastCpm.*placement.amount;
  m_sessionRevenue.*placement.amount += revenue;
  m_totalRevenue.*placement.amount += revenue;
  KavroAdData ad{.Id = info.ImpressionId, .Placement = placement.name, .AdNetwork = info.AdNetworkName};
  // This reaches the lists only if loading gave no Cpm, since Update keeps a value that is known.
  ad.Cpm = revenue;
  ad.CreativeId = info.Creative;
  ad.ReviewCreativeId = placement.reviewCreativeId;
  ad.IsShown = true;
  ad.IsClicked = placement.isClicked;
  // Milliseconds to whole seconds: 30500 gives 30.
  ad.Duration = info.AdDuration / 1000;
  // Only a rewarded video can be skipped; for an interstitial this is false whatever the flag
  // says.
  ad.IsSkipped = &placement == &m_rv && m_isRvSkipped;
  Remember(std::move(ad));
  Save(TotalRevenueKey, m_totalRevenue);
  Preferences::Set(placement.clickCountKey, placement.clickCount);
}

// The caller must hold m_lock, as OnLoaded and OnClosed do. The advert is taken by value because
// its date is set here, to the moment of the report.
void Collector::Remember(KavroAdData ad) {
  ad.Date = Iso(DateTime::UtcNow());
  const auto update = [&](std::vector<KavroAdData>& ads) {
    const auto known = std::find_if(ads.begin(), ads.end(), [&](const KavroAdData& one) { return one.Id == ad.Id; });
    if (known != ads.end()) known->Update(ad);
    return known != ads.end();
  };
  if (!update(m_sessionAds)) {
    // The session list holds the latest 20: the twenty-first advert pushes out the oldest.
    if (m_sessionAds.size() == SESSION_CAPACITY) m_sessionAds.erase(m_sessionAds.begin());
    m_sessionAds.push_back(ad);
  }
  Save(SessionAdsKey, m_sessionAds);
  if (!update(m_firstAds)) {
    // The first list works the other way: once it has 20 adverts, new ones are turned away and
    // there is nothing to save. Those already in it are still completed by the update above.
    if (m_firstAds.size() == SESSION_CAPACITY) return;
    m_firstAds.push_back(ad);
  }
  Save(FirstAdsKey, m_firstAds);
}

// ---- Telling

void Collector::SendSignals() {
  try {
    // BuildSignalsWithConsent locks by itself, so the lock below must not be widened to take in
    // this line.
    const Json signals = m_canCollectSignals ? BuildSignalsWithConsent() : Json{{"unity_version", sdk::settings.version}};
    const std::string text = JsonText(signals);
    {
      const std::lock_guard guard(m_lock);
      m_lastCollectedSignals = text;
    }
    // Called outside the lock, so that events on other threads need not wait for the SDK. A
    // failure is logged and goes no further, as this runs inside event handlers.
    KavroSdk::SetPublisherSignals(text);
  } catch (const std::exception& error) {
    KavroLogger::LogError(std::string("Send Publisher Signals error: ") + error.what());
  }
}

std::string Collector::LastCollectedSignals() {
  const std::lock_guard guard(m_lock);
  return m_lastCollectedSignals;
}

Json Collector::BuildSignalsWithConsent() {
  const std::lock_guard guard(m_lock);
  const auto both = [](auto fs, auto rv) { return Json{{"fs", fs}, {"rv", rv}}; };
  // The user id may not be there at first, so it is asked for with each document until it is
  // found, and then kept.
  if (m_attributionUserId.empty())
    if (const auto attribution = AnalyticsManager::GetAttributionData()) m_attributionUserId = attribution->UserId;
  const std::optional<DateTime> installed = Storage::GetFirstAppLaunchDate();
  Json json = Json::object();
  Put(json, "unity_version", Application::info.version);
  Put(json, "brindle_version", sdk::settings.version);
  Put(json, "plugin_version", std::string(KavroSdk::PluginVersion));
  Put(json, "session_id", m_session.id);
  // An unknown date becomes an empty text, which Put leaves out.
  Put(json, "install_date", installed ? Iso(*installed) : "");
  Put(json, "session_start_date", Iso(m_startTime));
  Put(json, "prev_session_start_date", m_previousSessionStart);
  json["app_open_count_since_install"] = Storage::GetAppLaunchCount();
  json["session_count_since_install"] = m_session.count;
  Put(json, "pexa_user_id", Storage::GetUserId());
  Put(json, "mmp_id", m_attributionUserId);
  json["game_count_since_install"] = Storage::GetGameCount();
  json["game_count"] = Storage::GetGameCount() - m_initialGameCount;
  json["perf_metrics"] = {{"bad_frames", m_frames.BadFrames}, {"terrible_frames", m_frames.TerribleFrames}};
  json["game_count_success"] = m_gameWonCount;
  json["play_time"] = m_playTime;
  // The clock of the device may be set back during the session, and the time must not turn
  // negative then.
  json["total_time"] = std::max(0, int((DateTime::UtcNow() - m_startTime).Seconds()));
  Json& attribution = json["attribution"] = Json::object();
  Put(attribution, "network", m_attribution.Network);
  Put(attribution, "campaign", m_attribution.Campaign);
  Put(attribution, "cost_type", m_attribution.CostType);
  Put(attribution, "cost_amount", m_attribution.CostAmount);
  Put(attribution, "cost_currency", m_attribution.CostCurrency);
  json["fs_load_index"] = m_fs.loadIndex;
  json["rv_load_index"] = m_rv.loadIndex;
  json["fs_count_since_install"] = Storage::GetShowInterstitialCount();
  json["rv_count_since_install"] = Storage::GetShowRewardedVideoCount();
  json["fs_click_count_since_install"] = m_fs.clickCount;
  json["rv_click_count_since_install"] = m_rv.clickCount;
  json["rev_gen"] = both(m_sessionRevenue.FsAmount, m_sessionRevenue.RvAmount);
  json["rev_gen_since_install"] = both(m_totalRevenue.FsAmount, m_totalRevenue.RvAmount);
  Put(json, "pexa_impression_id", m_currentAdId);
  Put(json, "pexa_fs_impression_id", m_fs.impressionId);
  Put(json, "pexa_rv_impression_id", m_rv.impressionId);
  json["count_req"] = m_loadRequestCount;
  json["has_last_click"] = both(int(m_fs.isClicked), int(m_rv.isClicked));
  // Three views of the adverts: the latest of this session, those stored when the run began, and
  // the first since the installation.
  json["last_x_session_desc"] = ToList(m_sessionAds);
  json["prev_x_session_desc"] = ToList(m_previousAds);
  json["first_x_session_desc"] = ToList(m_firstAds);
  json["has_skip_prior_rv"] = int(m_isRvSkipped);
  return json;
}

static PerRun<Collector> s_collector;
void KavroPublisherSignals::Initialize(bool consent) { s_collector->Initialize(consent); }
std::string KavroPublisherSignals::GetLastCollectedSignals() { return s_collector->LastCollectedSignals(); }

}  // namespace game
