/*
 * Adds the revenue of each advert impression to a stored sum; once the sum reaches the configured
 * threshold, one event goes to Adjust and the sum starts again at zero. Init has to come first,
 * because it subscribes to the impressions and sets the Config that the handler reads unchecked.
 * Impressions from other threads are posted to the main one, so that two of them can't both read
 * the old sum and lose an addition. The debugger section shows the same figures.
 */
#include "game/publisher/FacebookValueOptimizationCampaignManager.h"

#include "engine/base/Culture.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "engine/scene/PerRun.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

static constexpr const char* AggregatedRevenueKey = "FacebookValueOptimizationCampaign-AggregatedRevenueKey";

static void Tell(const std::string& line) { Log::Write(LogType::Log, "FacebookVOCManager: " + line); }
// Eight decimals, since one impression may earn far less than a cent: 0.00125 becomes
// "0.00125000".
static std::string Money(double amount) { return Format(Culture::Invariant(), "{0:0.00000000}", std::array{Argument(amount)}); }

FacebookValueOptimizationCampaignManager& FacebookValueOptimizationCampaignManager::Instance() {
  static auto& s_instance = *new PerRun<FacebookValueOptimizationCampaignManager>;
  return *s_instance;
}

void FacebookValueOptimizationCampaignManager::Init() {
  Config = Brindle::GetItemOrDefault<FacebookValueOptimizationCampaignConfig>();
  sdk::AnalyticsManager::OnImpressionTrackedEvent.Add(this, &FacebookValueOptimizationCampaignManager::OnImpressionTrackedEvent);
  Tell("Initialized with a threshold of " + Money(Config->highRevenueThreshold) + " and aggregated revenue of " +
       Money(AggregatedRevenue()));
}

double FacebookValueOptimizationCampaignManager::AggregatedRevenue() const {
  // A negative value marks a sum that wasn't read yet. The first call takes it from the
  // preferences, later ones use the field.
  if (_aggregatedRevenue < 0) _aggregatedRevenue = Preferences::GetFloat(AggregatedRevenueKey);
  return _aggregatedRevenue;
}

void FacebookValueOptimizationCampaignManager::SetAggregatedRevenue(double revenue) {
  // The field keeps double precision for this run; a later run goes on from the value rounded to
  // float.
  _aggregatedRevenue = revenue;
  Preferences::Set(AggregatedRevenueKey, float(revenue));
}

void FacebookValueOptimizationCampaignManager::OnImpressionTrackedEvent(const sdk::ImpressionAnalyticsInfo& impression) {
  if (!IsMainThread()) return Post([this, impression] { OnImpressionTrackedEvent(impression); });  // the sum belongs to one thread
  const double revenue = impression.Revenue.value_or(0);
  Tell("------------ Receiving " + Money(revenue) + "$ from '" + (impression.Format ? EnumName(*impression.Format) : "unknown format") +
       " ------------'");
  // Written as a negation so that NaN ends here too, along with zero and less. The stored sum
  // stays as it was.
  if (!(Config->highRevenueThreshold > 0)) return;
  // With a threshold of 0.05, a sum of 0.03 and revenue of 0.04 make 0.07: the event tells 0.07
  // and the sum returns to 0. The 0.02 above the threshold isn't carried over, and one impression
  // sends one event at most.
  SetAggregatedRevenue(AggregatedRevenue() + revenue);
  Tell("Aggregated revenue now is " + Money(AggregatedRevenue()) + "$");
  if (AggregatedRevenue() < Config->highRevenueThreshold) return;
  // Made before the reset below, as the event needs the sum that reached the threshold.
  const std::string sum = Format("{0:0.###}", AggregatedRevenue());
  Tell("Aggregated revenue is above the threshold, sending the high revenue Adjust event with parameters:  aggregated revenue = " + sum +
       ", currency = " + impression.Currency);
  Brindle::TrackCustomEvent("high_revenue", {{"aggregated_revenue", sum}, {"currency", impression.Currency}}, "",
                            {Brindle::AnalyticsProvider::Adjust});
  Tell("Resetting the aggregated revenue");
  SetAggregatedRevenue(0);
  ++NumberOfHighRevenueEvents;
}

void FacebookValueOptimizationCampaignDebuggerSection::SetupScreen(debugger::Screen& screen) {
  auto& manager = FacebookValueOptimizationCampaignManager::Instance();
  screen.Label("Version", "v0.5");
  screen.Button("Refresh", [&screen] { screen.RefreshWidgets(); });
  screen.Label("# HR events", [&manager] { return std::to_string(manager.NumberOfHighRevenueEvents); });
  // Config is empty until Init has run, and this page can be opened earlier.
  screen.Label("High revenue threshold", [&manager] { return manager.Config ? Money(manager.Config->highRevenueThreshold) : "none yet"; });
  screen.Label("Aggregated revenue", [&manager] { return Money(manager.AggregatedRevenue()); });
}

void FacebookValueOptimizationCampaignConfig::Describe(Fields& f) { f(NAMED(highRevenueThreshold)); }

}  // namespace game
