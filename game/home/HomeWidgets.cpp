/*
 * Gives the home buttons for daily gifts and game modes their states and opens the matching popup
 * on a tap. The base class asks ResolveWidgetState first and then, from SetState, the remaining
 * time, so for the gifts both answers have to agree on what is unclaimed.
 */
#include "game/home/HomeWidgets.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/DailyRewardsPopup.h"
#include "game/economy/DailyRewardsService.h"
#include "game/home/GameModesHub.h"
#include "game/ui/UIService.h"

namespace game {

// ---- Daily gifts

static Ptr<DailyRewardsService> DailyGifts() {
  Ptr<DailyRewardsService> service;
  // The result isn't checked here: without the service the pointer is null, and the callers test
  // for that.
  ServiceLocator::TryGetSceneService(service);
  return service;
}

void DailyRewardsWidget::OnCreated() {
  HomeScreenWidget::OnCreated();
  if (const auto gifts = DailyGifts()) gifts->Changed.Add(this, &DailyRewardsWidget::RefreshState);  // also while it is hidden
}

std::string DailyRewardsWidget::ResolveWidgetState() const {
  const auto gifts = DailyGifts();
  if (!gifts || !gifts->IsActive()) return BaseStates::Hidden;
  return gifts->HasAnyUnclaimedRewards() ? BaseStates::Claim : BaseStates::Cooldown;
}

std::optional<Duration> DailyRewardsWidget::GetRemainingTimeForState(const std::string&) {
  const auto gifts = DailyGifts();
  // Only waiting has a countdown. When it finishes, the base class resolves the state again, and a
  // gift that is ready by then turns Cooldown into Claim.
  if (!gifts || gifts->HasAnyUnclaimedRewards()) return {};
  return gifts->GetTimeTillNext();
}

void DailyRewardsWidget::OnWidgetClick() { ServiceLocator::Global()->Get<UIService>()->OpenScreen<DailyRewardsPopup>(UILayer::Popups); }

// ---- Other kinds of matches

std::string GameModesHubWidget::ResolveWidgetState() const {
  return GameModesHubConfig::ShouldShow() ? BaseStates::Active : BaseStates::Hidden;
}

void GameModesHubWidget::OnWidgetClick() {
  // Without a UIService the tap opens nothing.
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->OpenScreen<GameModesHubPopup>(UILayer::Popups);
}

}  // namespace game
