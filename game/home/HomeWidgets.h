/*
 * Two home screen widgets that supply their own tracking id, visible state and click action to the
 * shared widget base; the daily rewards one also overrides the creation step and the remaining
 * time.
 */
#pragma once
#include "game/liveops/HomeScreenWidget.h"

namespace game {

class DailyRewardsWidget : public HomeScreenWidget {
  void OnCreated() override;
  std::string TrackingId() const override { return "daily_rewards_widget"; }
  std::string ResolveWidgetState() const override;
  std::optional<Duration> GetRemainingTimeForState(const std::string& state) override;
  void OnWidgetClick() override;
};

class GameModesHubWidget : public HomeScreenWidget {
  std::string TrackingId() const override { return "game_modes_widget"; }
  std::string ResolveWidgetState() const override;
  void OnWidgetClick() override;
};

}  // namespace game
