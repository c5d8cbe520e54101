/*
 * Shows what a match has earned and lets the player claim it once, doubled if he watches a video.
 * Setup stores the gains and spawns their views at scale zero, Reveal grows them one after
 * another, and ShowAll skips to the end. The stored gains, not the views, are what ClaimRewards
 * hands over, and m_isRewardClaimed guards both ways of claiming.
 */
#include "game/hud/MatchRewardsView.h"

#include "engine/base/Wait.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardView.h"

namespace game {

std::vector<Ptr<IReward>> MatchRewardsView::CollectRewards(const GameRewardsService::Gains& gains, const TournamentItems& items) {
  OrderedMap<ResourceType, int> sums;
  for (auto [placement, changes] : gains)
    for (const ResourceData& change : changes) sums[change.resourceType] += change.amount;
  std::vector<Ptr<IReward>> rewards;
  for (auto [type, amount] : sums) rewards.push_back(Make<RewardCurrency>(type, amount, ""));
  for (const LiveOpsTournamentsResourceData& item : items) rewards.push_back(Make<RewardLiveOpsTournamentsScore>(item, ""));
  return rewards;
}

void MatchRewardsView::Setup(GameRewardsService::Gains gains, TournamentItems items, bool canDouble) {
  m_gains = std::move(gains);
  m_tournamentItems = std::move(items);
  // Opens the claim again, so the same view can serve another set of gains.
  m_isRewardClaimed = false;
  Spawn();
  const bool hasRewards = m_rewardsContent->ChildCount() > 0;
  if (m_panel) m_panel->SetActive(hasRewards);
  // The offer needs the caller's consent, something to double and a way to pay for it.
  m_doubleRewardRVButton->object->SetActive(canDouble && hasRewards && RVButton::IsPayable());
  ShowDouble(*m_doubleRewardRVButton, false);  // until he sees what it doubles
  m_unseen = std::make_unique<UnseenGains>(ServiceLocator::FindGlobal<InventoryService>(), GameRewardsService::ListOf(m_gains));
}

void MatchRewardsView::Spawn() {
  // The reveal walks over these views, so it has to stop before they are destroyed.
  StopReveal();
  for (const Ref<Transform>& view : m_rewardsContent->Children()) Destroy(view->object);
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  if (!looks) return;
  for (const Ptr<IReward>& reward : CollectRewards(m_gains, m_tournamentItems)) {
    const bool isItem = bool(reward.As<RewardLiveOpsTournamentsScore>());
    const Ref<RewardView> view =
        looks->SpawnRewardByContext(reward, isItem ? RewardContext::EndGameScreenLiveOps : RewardContext::EndGameScreen, m_rewardsContent);
    // Starts invisible; Reveal or ShowAll brings it to full size.
    if (view) view->transform->SetLocalScale(Vec3(0));
  }
}

void MatchRewardsView::ShowDouble(RVButton& button, bool show) {
  Ref<CanvasGroup> group = button.Get<CanvasGroup>();
  if (!group) group = button.object->Add<CanvasGroup>();
  // Fading leaves the object active, unlike SetActive in Setup, so a button that is not offered at
  // all stays off whatever the alpha says.
  group->alpha = show ? 1 : 0;
  group->interactable = group->catchesTouch = show;
}

void MatchRewardsView::Reveal() {
  // Ends an earlier run first, so that two do not grow the same views. The new token also ends
  // with this view's lifetime.
  StopReveal();
  m_spawnCts = CancelSource({Lifetime()});
  Start(ShowRewardsSequentiallyAsync(m_spawnCts));
}

Task<> MatchRewardsView::ShowRewardsSequentiallyAsync(Token token) {
  // Walks over a copy, as the children may change while it waits.
  for (const Ref<Transform>& view : std::vector(m_rewardsContent->Children())) {
    // The delay comes before the first view too: with 0.2 seconds, three views start at 0.2, 0.4
    // and 0.6.
    if (co_await Quietly(Delay(m_rewardSpawnDelay, Clock::Scaled, token))) co_return;
    ShowGains();
    if (view) Tween::To(ScaleOf(*view), Vec3(1), m_rewardSpawnScaleDuration, {.ease = m_rewardSpawnScaleCurve});
  }
}

void MatchRewardsView::ShowGains() {
  // From now on the offer is visible, unless the rewards have been claimed. This runs for each
  // view revealed, so its steps must bear being repeated.
  ShowDouble(*m_doubleRewardRVButton, !m_isRewardClaimed);
  const auto inventory = ServiceLocator::FindGlobal<InventoryService>();
  if (m_ticketCounter && inventory && inventory->GetResourceAmount(ResourceType::SkipIts) > 0) m_ticketCounter->BringToFront(this);
  m_unseen = nullptr;
  RewardView::BurstGains(*m_rewardsContent->object);
}

void MatchRewardsView::ShowAll() {
  StopReveal();
  ShowGains();
  for (const Ref<Transform>& view : m_rewardsContent->Children()) {
    view->object->SetActive(true);
    // Running tweens have to end before the scale is set, or they would go on changing it.
    Tween::KillAll(*view, true);
    view->SetLocalScale(Vec3(1));
  }
}

bool MatchRewardsView::ClaimRewards(const RewardsTransactionInfo& info) {
  // The flag is raised before the service is called, so a second claim, plain or by video, gets
  // false and pays nothing more.
  if (std::exchange(m_isRewardClaimed, true)) return false;
  if (const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>())
    rewards->ClaimGameplayRewards(info, m_gains, int(m_tournamentItems.size()));
  return true;
}

void MatchRewardsView::OnRVCompleted(RVButton& button, bool success) {
  if (!success) return;
  const RewardsTransactionMetadataRV video{"DoubleGameplayReward", button.ImpressionId, button.SkipItPaymentToProcess()};
  // The 2 is the multiplier for the video. If the rewards were already claimed, neither the views
  // nor the listeners of doubled hear of it.
  if (!ClaimRewards({UserAction::RV, 2, video})) return;
  ShowAll();  // their views double them
  doubled.Raise();
}

void MatchRewardsView::OnEnabled() {
  m_doubleRewardRVButton->RVTrackingId = "DoubleGameplayReward";
  // The button asks this condition itself, so a claim made elsewhere also closes the offer.
  m_doubleRewardRVButton->SetupConditions([this] { return !m_isRewardClaimed; });
  m_doubleRewardRVButton->OnRVCompleted.Add(this, &MatchRewardsView::OnRVCompleted);
}

void MatchRewardsView::OnDisabled() {
  StopReveal();
  // Pairs with the Add in OnEnabled; otherwise each time the view is enabled again would add one
  // more call per video.
  m_doubleRewardRVButton->OnRVCompleted.RemoveAll(this);
}

void MatchRewardsView::Describe(Fields& f) {
  f(NAMED(m_rewardsContent))(NAMED(m_panel))(NAMED(m_doubleRewardRVButton))(NAMED(m_ticketCounter))(NAMED(m_rewardSpawnDelay));
  f(NAMED(m_rewardSpawnScaleCurve))(NAMED(m_rewardSpawnScaleDuration));
}

}  // namespace game
