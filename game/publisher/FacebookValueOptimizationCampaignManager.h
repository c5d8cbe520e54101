#pragma once
#include "game/publisher/Debugger.h"
#include "game/system/RemoteConfig.h"
#include "sdk/AnalyticsManager.h"

namespace game {

struct FacebookValueOptimizationCampaignConfig : RemoteConfig {
  double highRevenueThreshold = 0;  // 0: off
  void Describe(Fields&) override;
};

// Adds up what adverts earn, and reports each time that a threshold is reached.
class FacebookValueOptimizationCampaignManager : public Object {
public:
  static FacebookValueOptimizationCampaignManager& Instance();
  void Init();
  double AggregatedRevenue() const;
  void SetAggregatedRevenue(double);  // outlives the run, in single precision
  int NumberOfHighRevenueEvents = 0;  // in this run
  Ptr<FacebookValueOptimizationCampaignConfig> Config;

private:
  void OnImpressionTrackedEvent(const sdk::ImpressionAnalyticsInfo&);
  mutable double _aggregatedRevenue = -1;  // not read yet
};

class FacebookValueOptimizationCampaignDebuggerSection : public CustomDebugger {
public:
  std::string GetTitle() const override { return "Facebook VOC"; }
  int GetOrderIndex() const override { return 0; }
  void SetupScreen(debugger::Screen&) override;
};

}  // namespace game
