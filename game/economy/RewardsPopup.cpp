#include "game/economy/RewardsPopup.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/app/LocalizationService.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"

namespace game {

void RewardsPopup::Describe(Fields& f) {
  f(NAMED(m_rewardsContainer))(NAMED(m_titleText))(NAMED(m_claimButton))(NAMED(m_rewardsInitialDelay))(NAMED(m_rewardsChainDelay));
  UIPopupOf::Describe(f);
}

RewardsListParser::List RewardsPopup::Merged(const RewardsListParser::List& rewards) {
  RewardsListParser::List merged;
  OrderedMap<ResourceType, Ptr<RewardCurrency>> sums;
  for (const Ptr<IReward>& reward : rewards) {
    const auto currency = reward.As<RewardCurrency>();
    if (!currency) {
      merged.push_back(reward);
    } else if (const Ptr<RewardCurrency>* sum = sums.Find(currency->ResourceType())) {
      (*sum)->m_resourceData.amount = AddInRange((*sum)->Amount(), currency->Amount());
    } else {
      sums.Add(currency->ResourceType(), currency->Clone({}).As<RewardCurrency>());
    }
  }
  for (auto [type, sum] : sums) merged.push_back(sum);
  return merged;
}

void RewardsPopup::OnConfigureWithParams() {
  m_rewardsClaimed = false;
  for (const Ref<RewardView>& view : m_rewardViews)
    if (view) Destroy(view->object);
  m_rewardViews.clear();
  const RewardsClaim& claim = ScreenParams().Claim;
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  if (m_titleText && texts && !claim.TitleKey.empty()) m_titleText->text = texts->GetTranslation(claim.TitleKey);
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  if (!looks) return;
  for (const Ptr<IReward>& reward : Merged(claim.RewardsToGive))
    if (const Ref<RewardView> view = looks->SpawnRewardByContext(reward, RewardContext::Default, m_rewardsContainer)) {
      m_rewardViews.push_back(view);
      if (view->Animator()) view->Animator()->Hide(true);
    }
}

void RewardsPopup::LiftCounters(bool lift) {
  Ptr<CurrencyBarUIService> bar;
  if (!ServiceLocator::TryGetSceneService(bar)) return;
  Ref<CurrencySlot> slot;
  for (const Ptr<IReward>& reward : ScreenParams().Claim.RewardsToGive) {
    const auto currency = reward.As<RewardCurrency>();
    if (currency && bar->TryGetCurrencySlot(currency->ResourceType(), slot)) lift ? slot->BringToFront() : slot->ReturnToBack();
  }
}

void RewardsPopup::OnClosePostAnimation() {
  ClaimRewards();
  LiftCounters(false);
}

void RewardsPopup::OnOpenPreAnimation() {
  LiftCounters(true);
  float delay = m_rewardsInitialDelay;
  for (const Ref<RewardView>& view : m_rewardViews) {
    Tween::Wait(delay, {.clock = Clock::Unscaled, .owner = view, .onComplete = [view] {
                          if (view->Animator()) view->Animator()->Show();
                        }});
    delay += m_rewardsChainDelay;
  }
}

void RewardsPopup::OnGetFocus() { m_claimButton->clicked.Add(this, &RewardsPopup::OnClaim); }
void RewardsPopup::OnLoseFocus() { m_claimButton->clicked.RemoveAll(this); }

void RewardsPopup::OnClaim() {
  ClaimRewards();
  Close();
}

void RewardsPopup::ClaimRewards() {
  if (std::exchange(m_rewardsClaimed, true)) return;
  ScreenParams().Claim.Grant(*ServiceLocator::Global()->Get<InventoryService>());
}

Task<> RewardsPopups::Show(const Type& popup, RewardsClaim claim) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (ui && ui->ScreensDatabase() && ui->ScreensDatabase()->IsScreenRegistered(popup)) {
    RewardsPopupParams params;
    params.Claim = std::move(claim);
    co_await ui->OpenScreenAndWaitForCloseAsync(popup, UIService::With(std::move(params)), UILayer::Popups);
  } else if (const auto inventory = ServiceLocator::FindGlobal<InventoryService>()) {
    claim.Grant(*inventory);
  }
}

}  // namespace game
