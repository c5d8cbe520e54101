#pragma once
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Json.h"
#include "sdk/AnalyticsManager.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {
using namespace engine;

struct KavroAdData {  // one advert, from its loading to its end
  std::string Id, Placement, AdNetwork;
  std::optional<double> Cpm;
  std::string CreativeId, ReviewCreativeId;
  bool IsShown = false;
  std::optional<bool> IsClicked;
  std::optional<int> Duration;  // seconds
  std::optional<bool> IsSkipped;
  std::string Date;
  void Update(const KavroAdData& newer);  // what is known already stays, but for the date and whether it was shown
  Json ToDictionary() const;
  void Describe(Fields&);
};

struct KavroAttributionData {  // the advert that brought the player here
  std::string Network, Campaign, CostType;
  std::optional<double> CostAmount;
  std::string CostCurrency;
  void Describe(Fields& f) { f(NAMED(Network))(NAMED(Campaign))(NAMED(CostType))(NAMED(CostAmount))(NAMED(CostCurrency)); }
};

struct KavroAdsAmount {
  double FsAmount = 0, RvAmount = 0;
  void Describe(Fields& f) { f(NAMED(FsAmount))(NAMED(RvAmount)); }
};

// Gathers what the advert network may know of the player, the session and past adverts. Without consent that is a version, once.
class KavroSignalsCollector : public Object {
public:
  void Initialize(bool consent);
  std::string LastCollectedSignals();  // the document sent last; empty: none yet

private:
  static constexpr size_t SESSION_CAPACITY = 20;
  struct Placement {  // interstitials, or rewarded videos
    const char* name;
    const char* clickCountKey;
    double KavroAdsAmount::*amount;
    std::optional<double> sdk::AdAnalyticsInfo::*cpm;
    int loadIndex = 1, clickCount = 0;
    bool isClicked = false;
    std::string impressionId{}, reviewCreativeId{};
  };
  void Subscribe();
  void Load();
  void SendSignals();
  Json BuildSignalsWithConsent();
  void OnLoadRequest(Placement&, const sdk::AdAnalyticsInfo&), OnLoaded(Placement&, const sdk::AdAnalyticsInfo&);
  void OnShown(Placement&, const sdk::AdAnalyticsInfo&), OnClicked(Placement&, const sdk::AdAnalyticsInfo&);
  void OnReview(Placement&, const sdk::AdAnalyticsInfo&), OnClosed(Placement&, const sdk::AdAnalyticsInfo&);
  void Remember(KavroAdData);
  void OnGameFinished(const sdk::GameFinishedParameters&);
  void OnImpression(const sdk::ImpressionAnalyticsInfo&);
  void OnFrames(const sdk::PerformanceMetricsAnalyticsInfo&);
  void OnAttributionChanged(const sdk::AttributionAnalyticsInfo&);

  std::mutex m_lock;  // reports come from any thread
  bool m_isInitialized = false, m_canCollectSignals = false;
  std::string m_lastCollectedSignals;
  Placement m_fs{"fs", "fs_click_count_key", &KavroAdsAmount::FsAmount, &sdk::AdAnalyticsInfo::InterstitialCpm};
  Placement m_rv{"rv", "rv_click_count_key", &KavroAdsAmount::RvAmount, &sdk::AdAnalyticsInfo::RewardedVideoCpm};
  KavroAdsAmount m_sessionRevenue, m_totalRevenue, m_lastCpm;
  int m_loadRequestCount = 0;
  std::string m_currentAdId;
  bool m_isRvSkipped = false;
  std::vector<KavroAdData> m_firstAds, m_sessionAds, m_previousAds;  // since the installation, of this session, of the last one

  DateTime m_startTime;
  std::string m_previousSessionStart;
  sdk::SessionInfo m_session;
  sdk::PerformanceMetricsAnalyticsInfo m_frames;
  KavroAttributionData m_attribution;
  std::string m_attributionUserId;
  int m_initialGameCount = 0, m_gameWonCount = 0, m_playTime = 0;
};

struct KavroPublisherSignals {
  static void Initialize(bool consent);
  static std::string GetLastCollectedSignals();
};

}  // namespace game
