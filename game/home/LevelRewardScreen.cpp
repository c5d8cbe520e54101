/*
 * Shows what the last match earned and hands it out once, single or doubled, before leading on to
 * the next match or home. The static checks tell whether there is anything to show, and the
 * parameters take a snapshot of the pending rewards that both the slots and the claim use. Button
 * handlers live only while the popup has focus. Claim, back, video and paid doubling all meet in
 * ClaimRewards, where one flag guards the grant and another guards the step onward.
 */
#include "game/home/LevelRewardScreen.h"

#include "engine/base/Json.h"
#include "engine/device/Application.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/CurrenciesManager.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardView.h"
#include "game/home/HomeScreen.h"
#include "game/hud/MatchRewardsView.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StarResultsService.h"
#include "game/levels/StarResultsView.h"
#include "game/match/StageProgressionController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

void LevelRewardScreenParams::InitFromManagers() {
  const auto rewards = ServiceLocator::Global()->Get<GameRewardsService>();
  Rewards = rewards->CalculatePendingResources();
  LiveOpsTournamentRewards = rewards->CalculatePendingLiveOpsTournamentResources();
  DoubleRewardsButtonEnabled = ABTestLoader::GetRemoteConfig<LevelRewardsScreenConfig>()->DoubleRewardsButtonEnabled;
  DoubleRewardsUseCurrencyInsteadOfRV = LevelRewardsScreenConfig::DoubleRewardsUseCurrencyInsteadOfRV;
  DoubleRewardsCurrencyPrice = LevelRewardsScreenConfig::DoubleRewardsCurrencyPrice;
  const auto stars = ServiceLocator::FindGlobal<StarResultsService>();
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  // Without these services the stars and the time keep their defaults; the rewards and the double
  // button are already filled in by then.
  if (!stars || !stages) return;
  const GameStats& last = *stages->LastGameStats;
  // A lost level gives 0 stars, but its elapsed time is still passed on.
  StarsObtained = last.IsLevelCompleted() ? stars->CalculateStarsForLevel(last.LevelIndex, last.ElapsedTime, last.BonusInitialTime) : 0;
  ElapsedTime = last.ElapsedTime;
}

// Either kind of pending reward is enough. The amounts are recalculated here, so the check needs
// no screen parameters.
bool LevelRewardScreen::ShouldShow() {
  const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>();
  return rewards && (rewards->CalculatePendingResources().Count() > 0 || !rewards->CalculatePendingLiveOpsTournamentResources().empty());
}

// Static, so it hides the base check rather than overriding it: the caller chooses by naming the
// class. It adds that stars are active and that the last level was completed.
bool LevelRewardScreen_Stars::ShouldShow() {
  const auto stars = ServiceLocator::FindGlobal<StarResultsService>();
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  return LevelRewardScreen::ShouldShow() && stars && stars->IsActive() && stages && stages->LastGameStats->IsLevelCompleted();
}

void LevelRewardScreen::Describe(Fields& f) {
  f(NAMED(m_rewardSlotsParent))(NAMED(m_claimButton))(NAMED(m_doubleRewardCurrencyButton))(NAMED(m_doubleRewardRVButton));
  f(NAMED(m_doublePriceIcon))(NAMED(m_doublePriceText))(NAMED(m_starResultsView));
  UIPopupOf::Describe(f);
}

void LevelRewardScreen::OnInitialize() {
  // The condition reads the flag through this at the time it is asked, so the same button changes
  // its behaviour once the reward is claimed.
  m_doubleRewardRVButton->SetupConditions([this] {
    if (m_isRewardClaimed) m_doubleRewardRVButton->ForceClickWithoutAd();  // goes on, without a video
    return !m_isRewardClaimed;
  });
}

void LevelRewardScreen::OnOpenPreAnimation() {
  InitVisuals();
  // Reset on every opening, so an instance that is opened again can claim its new rewards.
  m_isRewardClaimed = false;
  // Built from the ordinary rewards only; the tournament ones are not part of it. ClaimRewards
  // lets it go.
  m_unseen =
      std::make_unique<UnseenGains>(ServiceLocator::FindGlobal<InventoryService>(), GameRewardsService::ListOf(ScreenParams().Rewards));
}

void LevelRewardScreen::InitVisuals() {
  InitLevelRewardSlots();
  const LevelRewardScreenParams& params = ScreenParams();
  // The two double buttons exclude each other: this flag picks the paid one or the video one, and
  // DoubleRewardsButtonEnabled switches off both. The video button also needs RVButton::IsPayable.
  const bool isForCurrency = params.DoubleRewardsUseCurrencyInsteadOfRV;
  if (m_doubleRewardCurrencyButton) m_doubleRewardCurrencyButton->object->SetActive(params.DoubleRewardsButtonEnabled && isForCurrency);
  m_doubleRewardRVButton->object->SetActive(params.DoubleRewardsButtonEnabled && !isForCurrency && RVButton::IsPayable());
  const ResourceData price = params.DoubleRewardsCurrencyPrice;
  const ResourceViewData* look = ServiceLocator::Global()->Get<ResourceViewFactory>()->GetInventoryResource(price.resourceType);
  if (m_doublePriceIcon && look) m_doublePriceIcon->sprite = look->sprite;
  if (m_doublePriceText) m_doublePriceText->text = NumberFormattingUtils::ToLocalizedShortString(price.amount, 2);
  if (m_starResultsView) m_starResultsView->Setup(params.StarsObtained, params.ElapsedTime);
}

void LevelRewardScreen::InitLevelRewardSlots() {
  // The list is emptied before its views are destroyed, so calling this again replaces the slots
  // instead of adding to them. Views that are already gone are skipped.
  for (const Ref<SceneObject>& view : std::exchange(m_rewardViews, {}))
    if (view) Destroy(view);
  const auto looks = ServiceLocator::Global()->Get<ResourceViewFactory>();
  for (const Ptr<IReward>& reward : MatchRewardsView::CollectRewards(ScreenParams().Rewards, ScreenParams().LiveOpsTournamentRewards)) {
    // Tournament scores get their own kind of slot; other rewards use the currency slot. A reward
    // for which no view is spawned is left out of the list.
    const bool isItem = bool(reward.As<RewardLiveOpsTournamentsScore>());
    const RewardContext context = isItem ? RewardContext::LiveOpsSlot : RewardContext::CurrencySlot;
    if (const Ref<RewardView> view = looks->SpawnRewardByContext(reward, context, m_rewardSlotsParent))
      m_rewardViews.push_back(view->object);
  }
}

void LevelRewardScreen::OnGetFocus() {
  m_claimButton->clicked.Add(this, &LevelRewardScreen::OnClickClaim);
  m_doubleRewardRVButton->OnRVCompleted.Add(this, &LevelRewardScreen::OnRVCompleted);
  if (m_doubleRewardCurrencyButton) m_doubleRewardCurrencyButton->clicked.Add(this, &LevelRewardScreen::OnClickClaimDouble);
  // The ticket bar is raised only when a tap on the visible video button would cost a ticket. It
  // is registered under this popup, and OnLoseFocus gives it back with the same key.
  if (m_doubleRewardRVButton->object->IsActive() && m_doubleRewardRVButton->CostsTicket())
    CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
  // Allows one step onward per focus. If the popup stays open after a claim and regains focus, the
  // player can go on again, while m_isRewardClaimed still prevents a second grant.
  m_canContinue = true;
}

// Mirrors OnGetFocus; without it, the next focus would add the handlers a second time and one tap
// would run them twice.
void LevelRewardScreen::OnLoseFocus() {
  CurrencyBarUIService::ReturnToBack(this);
  m_claimButton->clicked.RemoveAll(this);
  m_doubleRewardRVButton->OnRVCompleted.RemoveAll(this);
  if (m_doubleRewardCurrencyButton) m_doubleRewardCurrencyButton->clicked.RemoveAll(this);
}

void LevelRewardScreen::OnBackButton() { ClaimRewards({UserAction::Close}); }  // or only leaves, when the match didn't begin

void LevelRewardScreen::OnRVCompleted(RVButton& button, bool success) {
  // A video that was not completed changes nothing, so the plain claim remains available.
  if (success)
    ClaimRewards(
        {UserAction::RV, 2, RewardsTransactionMetadataRV{button.RVTrackingId, button.ImpressionId, button.SkipItPaymentToProcess()}});
}

void LevelRewardScreen::OnClickClaimDouble() {
  // Once claimed, the button only leads on, and no price is asked.
  if (m_isRewardClaimed) return Continue();
  const ResourceData price = ScreenParams().DoubleRewardsCurrencyPrice;
  if (ScreenParams().DebugMode) return ClaimRewards({UserAction::Double, 2});
  // The reward is claimed only if the price can be paid; otherwise the popup stays as it is. The
  // price travels with the claim as its payment data.
  if (CurrenciesManager::CanPayOrLeadToMore(price)) ClaimRewards({UserAction::Double, 2, RewardsTransactionMetadataResourcePayment{price}});
}

void LevelRewardScreen::ClaimRewards(const RewardsTransactionInfo& info) {
  // The exchange comes first in the condition, so the flag is set in debug mode too, although
  // nothing is granted there. For tournament rewards only their number is passed, not the entries.
  if (!std::exchange(m_isRewardClaimed, true) && !ScreenParams().DebugMode)
    ServiceLocator::Global()->Get<GameRewardsService>()->ClaimGameplayRewards(info, ScreenParams().Rewards,
                                                                              int(ScreenParams().LiveOpsTournamentRewards.size()));
  m_unseen = nullptr;
  RewardView::BurstGains(*object);
  // Cleared before moving on, so a second tap within the same focus does not start another
  // transition.
  if (std::exchange(m_canContinue, false)) Continue();
}

void LevelRewardScreen::Continue() {
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  // A missing levels service counts as no instant play and leads to the home screen.
  if (levels && levels->InstantPlay()) {  // it stays until the match begins, and leads home if there is no energy for one
    if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<RequestInstantPlaySignal>();
    return levels->DEBUG_ForceDisableInstantPlay(true);
  }
  // Home is opened first and this popup closes after it.
  ServiceLocator::Global()->Get<UIService>()->OpenScreen<HomeScreen>(UILayer::Default);
  Close();
}

void GoogleSignedInPopup::QuitApp() { Application::Quit(); }
void GoogleSignedInPopup::Describe(Fields& f) {
  f.Operation<&GoogleSignedInPopup::QuitApp>("QuitApp");
  UIScreen::Describe(f);
}

// Only the enabled flag is listed. The currency switch and the price are compile-time constants,
// which a config cannot change.
void LevelRewardsScreenConfig::Describe(Fields& f) { f(NAMED(DoubleRewardsButtonEnabled)); }

}  // namespace game
