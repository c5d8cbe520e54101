/*
 * Shows the rewards of a claim that is granted already, either all in a grid or one after another.
 * RewardsPopups::Show grants if need be and opens the screen; configuring it merges the rewards,
 * opening it brings the currency bars to the front, and closing it marks the claim as seen. The
 * merged list is only for the views: the claim itself stays as it was, since MarkSeen has to find
 * its entry by the same rewards.
 */
#include "game/economy/RewardsPopup.h"

#include "engine/device/Application.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "game/core/IService.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RewardView.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIScreensDatabase.h"
#include "game/ui/UIService.h"

namespace game {

void RewardsPopup::Describe(Fields& f) {
  f(NAMED(m_titleText));
  UIPopupOf::Describe(f);
}

// 10 gems, a skin and 5 gems become the skin and one reward of 15 gems.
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
      // Later amounts are added to this clone; adding to the claim's own reward would change what
      // the claim holds.
      sums.Add(currency->ResourceType(), currency->Clone({}).As<RewardCurrency>());
    }
  }
  for (auto [type, sum] : sums) merged.push_back(sum);
  return merged;
}

void RewardsPopup::OnConfigureWithParams() {
  const RewardsClaim& claim = ScreenParams().Claim;
  m_mergedRewards = Merged(claim.RewardsToGive);
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  // Without a title field or the localization service the title stays as it is.
  if (m_titleText && texts) m_titleText->text = texts->GetTranslation(claim.TitleKey.empty() ? "TXT_REWARDS_TITLE" : claim.TitleKey);
}

RewardContext RewardsPopup::ResolveContextForReward(const Ptr<IReward>& reward) const {
  if (reward.As<RewardSkin>()) return RewardContext::SkinBig;
  const auto currency = reward.As<RewardCurrency>();
  return currency && currency->ResourceType() == ResourceType::PerkTimedNoAds ? RewardContext::PerkBig : RewardContext::CurrencyBig;
}

// Gives null when there is no factory, so callers must check the view before they use it.
Ref<RewardView> RewardsPopup::InstantiateViewForReward(const Ptr<IReward>& reward, Ref<Transform> parent) const {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  return looks ? looks->SpawnRewardByContext(reward, ResolveContextForReward(reward), parent) : nullptr;
}

// The bars are raised in the name of this popup, and OnClosePostAnimation gives them back by the
// same name once the closing animation is over.
void RewardsPopup::OnOpenPreAnimation() {
  for (const Ptr<IReward>& reward : ScreenParams().Claim.RewardsToGive)
    if (const auto currency = reward.As<RewardCurrency>()) CurrencyBarUIService::BringToFront(currency->ResourceType(), this);
}

void RewardsPopup::OnClosePreAnimation() {
  // Returning before MarkSeen leaves the entry in the stored list, where ReadUnseen finds it.
  if (Application::IsQuitting()) return;  // the next run shows them
  ScreenParams().Claim.MarkSeen();
  RewardView::BurstGains(*object);
}

void RewardsPopup::OnClosePostAnimation() { CurrencyBarUIService::ReturnToBack(this); }

// ---- All at once

void RewardsPopup_Grid::Describe(Fields& f) {
  f(NAMED(m_rewardsContainer))(NAMED(m_claimButton))(NAMED(m_rewardsInitialDelay))(NAMED(m_rewardsChainDelay))(NAMED(m_timeToLook));
  RewardsPopup::Describe(f);
}

RewardContext RewardsPopup_Grid::ResolveContextForReward(const Ptr<IReward>& reward) const {
  return reward.As<RewardSkin>() ? RewardContext::SkinBig : RewardContext::Default;
}

void RewardsPopup_Grid::OnConfigureWithParams() {
  RewardsPopup::OnConfigureWithParams();
  // Configuring again must not leave the former views in the container. The list is emptied before
  // they are destroyed.
  for (const Ref<RewardView>& view : std::exchange(m_rewardViews, {}))
    if (view) Destroy(view->object);
  for (const Ptr<IReward>& reward : m_mergedRewards)
    if (const Ref<RewardView> view = InstantiateViewForReward(reward, m_rewardsContainer)) {
      m_rewardViews.push_back(view);
      // Hidden until the waits in OnOpenPreAnimation show them one by one.
      if (view->Animator()) view->Animator()->Hide(true);
    }
}

void RewardsPopup_Grid::OnOpenPreAnimation() {
  RewardsPopup::OnOpenPreAnimation();
  // With the default delays the views appear after 0.25, 0.35 and 0.45 seconds, and so on. The
  // unscaled clock keeps this pace even if game time is slowed or stopped.
  float delay = m_rewardsInitialDelay;
  for (const Ref<RewardView>& view : m_rewardViews) {
    Tween::Wait(delay, {.clock = Clock::Unscaled, .owner = view, .onComplete = [view] {
                          if (view->Animator()) view->Animator()->Show();
                        }});
    delay += m_rewardsChainDelay;
  }
}

void RewardsPopup_Grid::OnOpenPostAnimation() {
  // The time starts when the opening animation is over, whether or not the last view has appeared
  // by then.
  if (m_timeToLook > 0) Start(WhenLeftAlone(m_timeToLook, [this] { Close(); }));
}

// Listens only while the popup has the focus; OnLoseFocus must undo it, or the next focus would
// add a second listener.
void RewardsPopup_Grid::OnGetFocus() { m_claimButton->clicked.Add(this, &RewardsPopup_Grid::Close); }
void RewardsPopup_Grid::OnLoseFocus() { m_claimButton->clicked.RemoveAll(this); }

void RewardsPopup_Chest::Describe(Fields& f) {
  f(NAMED(m_delayShowUI))(NAMED(m_uiShowAnimationDuration))(NAMED(m_uiCanvas));
  RewardsPopup_Grid::Describe(f);
}

void RewardsPopup_Chest::OnOpenPreAnimation() {
  RewardsPopup_Grid::OnOpenPreAnimation();
  // Starts at 0 so that nothing of the canvas shows during m_delayShowUI. The waits of the reward
  // views began in the call above and don't take this delay into account, so m_rewardsInitialDelay
  // has to allow for it.
  m_uiCanvas->alpha = 0;
  CanvasGroupExtensions::Fade(*m_uiCanvas, 1, {}, m_uiShowAnimationDuration, false, m_delayShowUI);
}

// ---- One after another

void RewardsPopup_Sequential::Describe(Fields& f) {
  f(NAMED(m_rewardAnchor))(NAMED(m_rewardAnimator))(NAMED(m_continueButton))(NAMED(m_timeToLook));
  RewardsPopup::Describe(f);
}

void RewardsPopup_Sequential::OnConfigureWithParams() {
  RewardsPopup::OnConfigureWithParams();
  m_pendingRewards.assign(m_mergedRewards.begin(), m_mergedRewards.end());
}

// Hides the anchor's animator first, then brings the first reward without a tap.
void RewardsPopup_Sequential::OnOpenPreAnimation() {
  RewardsPopup::OnOpenPreAnimation();
  m_rewardAnimator->Hide(true);
  OpenNextReward();
}

void RewardsPopup_Sequential::OnGetFocus() { m_continueButton->clicked.Add(this, &RewardsPopup_Sequential::OpenNextReward); }
void RewardsPopup_Sequential::OnLoseFocus() { m_continueButton->clicked.RemoveAll(this); }

// The opening, the button, the back button and the timer all come through here. The last reward
// stays until one more call finds the queue empty: with two rewards, opening shows the first, one
// tap the second, and another tap closes the popup.
Task<> RewardsPopup_Sequential::OpenNextRewardAsync() {
  if (m_pendingRewards.empty()) {
    m_rewardAnimator->Hide();  // as the popup does meanwhile
    Close();
    co_return;
  }
  const Ptr<IReward> reward = m_pendingRewards.front();  // taken before the wait: a quick second tap brings the one after it
  m_pendingRewards.pop_front();
  co_await m_rewardAnimator->HideAsync();
  // The popup may have been closed and destroyed during the wait, so this is asked before its
  // members are used again.
  if (!IsAlive()) co_return;
  if (m_currentRewardView) Destroy(m_currentRewardView->object);
  // The local copy lets the timer below tell whether its own reward is still the one on display.
  const Ref<RewardView> shown = m_currentRewardView = InstantiateViewForReward(reward, m_rewardAnchor);
  co_await m_rewardAnimator->ShowAsync();
  if (!IsAlive() || m_timeToLook <= 0) co_return;
  co_await WhenLeftAlone(m_timeToLook, [this, shown] {
    if (shown == m_currentRewardView) OpenNextReward();  // else a tap has brought the next one
  });
}

// A claim that is no longer due opens nothing. Otherwise GrantUnseen has set its Popup, which the
// other Show relies on.
Task<> RewardsPopups::Show(const Type& popup, RewardsClaim claim) {
  if (claim.GrantUnseen(*ServiceLocator::Global()->Get<InventoryService>(), popup)) co_await Show(std::move(claim));
}

Task<> RewardsPopups::Show(RewardsClaim claim) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  // With no screen to open, the claim counts as seen at once; otherwise its gains would stay held
  // back and its entry would stay in the list.
  if (!ui || !ui->ScreensDatabase() || !ui->ScreensDatabase()->IsScreenRegistered(*claim.Popup)) co_return claim.MarkSeen();
  // Refers to the type itself and not to the claim, so it stays valid after the claim has been
  // moved away.
  const Type& popup = *claim.Popup;
  RewardsPopupParams params;
  params.Claim = std::move(claim);
  co_await ui->OpenScreenAndWaitForCloseAsync(popup, UIService::With(std::move(params)), UILayer::Popups);
}

}  // namespace game
