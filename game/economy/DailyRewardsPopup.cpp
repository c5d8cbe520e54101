/*
 * Shows the cycle of daily gifts and lets the player claim what is due, in the plain way or by a
 * rewarded video. The scene's service holds the state; Setup only draws it, once on opening and
 * again at each Changed event. A claim goes through Claim, which hands it to the gift popup, waits
 * for that and then closes this one. The ticket counter is lifted while this popup has the focus
 * and the video button costs a ticket.
 */
#include "game/economy/DailyRewardsPopup.h"

#include "engine/base/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/InventoryService.h"
#include "game/economy/RVButton.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopup.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIStateToggle.h"

namespace game {

// ---- A day

void DailyRewardsPopupElement::Describe(Fields& f) {
  f(NAMED(m_uiStates))(NAMED(m_dayText))(NAMED(m_rewardsContainer))(NAMED(m_rewardContext));
  UIComponent::Describe(f);
}

void DailyRewardsPopupElement::SetState(const std::string& name) { m_uiStates->SetState(name); }
void DailyRewardsPopupElement::SetDate(int day) { m_dayText->text = LocalizationService::Text("TXT_DAILY_DAY", day); }

// Draws only currency rewards; other kinds in the list are left out of the day's picture.
void DailyRewardsPopupElement::AddRewards(const RewardsListParser::List& rewards) {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  for (const Ptr<IReward>& reward : rewards)
    if (looks && reward.As<RewardCurrency>()) looks->SpawnRewardByContext(reward, m_rewardContext, m_rewardsContainer);
}

// ---- The popup

void DailyRewardsPopup::Describe(Fields& f) {
  f(NAMED(m_dailyRewardElementPrefab))(NAMED(m_dailyRewardLastDayElementPrefab))(NAMED(m_dailyRewardsContainer));
  f(NAMED(m_dailyRewardsLastDayContainer))(NAMED(m_claimButtonsContainer))(NAMED(m_timeTillNextRewardText))(NAMED(m_moreRewardsNext));
  f(NAMED(m_claimButton))(NAMED(m_closeButton))(NAMED(m_rvClaimButton));
  UIPopup::Describe(f);
}

void DailyRewardsPopup::OnInitialize() {
  m_claimButton->clicked.Add(this, &DailyRewardsPopup::OnClaim);
  m_closeButton->clicked.Add(this, [this] { Close(); });
  // Keeps the video button from being used while a claim is under way, on top of the check in
  // Claim.
  m_rvClaimButton->SetupConditions([this] { return !m_isClaiming; });
  m_rvClaimButton->OnRVCompleted.Add(this, &DailyRewardsPopup::OnRVClaim);
}

// The service must be found here first, since the rest of the popup uses it without a test; a
// scene without one ends in an error. Setup runs once by hand because Changed reports only later
// changes.
void DailyRewardsPopup::OnOpenPreAnimation() {
  if (!ServiceLocator::TryGetSceneService(m_service)) throw Error("There are no daily gifts in this scene");
  m_rvClaimButton->object->SetActive(ABTestLoader::GetRemoteConfig<DailyRewardsConfig>()->EnableRV);
  m_rvClaimButton->RVTrackingId = m_service->GetDoubleTrackingId();
  AnalyticsController::RVButtonDisplayed(m_service->GetDoubleTrackingId());
  Brindle::TrackCustomEvent("daily_reward_popup_show", {{"daily_reward_id", m_service->GetCurrentRewardTrackingId()}});
  Setup();
  m_service->Changed.Add(this, &DailyRewardsPopup::Setup);  // what was claimed has its tick when its gift has closed
}

void DailyRewardsPopup::OnClosePreAnimation() { AnalyticsController::TrackHomeWidgetClose(); }
// Disconnected only after the closing animation, so a change during it is still drawn.
void DailyRewardsPopup::OnClosePostAnimation() { m_service->Changed.RemoveAll(this); }

// Lifting is tied to the focus, so the counter goes back when another popup comes on top and is
// lifted again afterwards.
void DailyRewardsPopup::OnGetFocus() {
  if (m_rvClaimButton->object->IsActive() && m_rvClaimButton->CostsTicket())
    CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
}
void DailyRewardsPopup::OnLoseFocus() { CurrencyBarUIService::ReturnToBack(this); }

void DailyRewardsPopup::SetNextTarget(bool pendingClaim, Duration timeTillNext) {
  m_timeTillNextRewardText->object->SetActive(!pendingClaim);  // dashes over the buttons would tell nothing
  if (pendingClaim) {                                          // it may have been due for thousands of years
    m_timeTillNextRewardText->text = "--";
    return;
  }
  using Time = TimeFormattingUtils;
  m_timeTillNextRewardText->text = LocalizationService::Text(
      NextRewardLocalizationKey, Time::FormatTime(timeTillNext.Seconds(), Time::Format::Abbreviations, 1, Time::Precision::Hours));
}

// Claimed is tested first, since a claimed day may also have passed. A passed day without a claim
// is Active only while something is still due; the rest are Default.
std::string DailyRewardsPopup::GetElementState(int index) const {
  if (m_service->IsRewardClaimed(index)) return "Claimed";
  return m_service->IsRewardPassed(index) && m_service->HasAnyUnclaimedRewards() ? "Active" : "Default";
}

// Can run any number of times while the popup is open: it sets each button and text for both cases
// and builds the days anew.
void DailyRewardsPopup::Setup() {
  const bool isDue = m_service->HasAnyUnclaimedRewards();
  SetNextTarget(isDue, m_service->GetTimeTillNext());
  m_claimButtonsContainer->SetActive(isDue);
  m_closeButton->object->SetActive(!isDue);
  m_moreRewardsNext->object->SetActive(m_service->IsCycleComplete());
  m_moreRewardsNext->text = LocalizationService::Text(AllRewardsClaimedLocalizationKey);
  // The old days must go from both containers first, or each Changed event would add another full
  // set.
  for (const Ref<Transform>& container : {m_dailyRewardsContainer, m_dailyRewardsLastDayContainer})
    for (const Ref<Transform>& child : container->Children()) Destroy(child->object);
  const int count = m_service->CycleLength();
  for (int i = 0; i < count; ++i) {
    // The last day has its own prefab and container. In a cycle of 7, indices 0 to 5 go to the
    // common one and 6 to the other, labelled as day 7.
    const bool isLast = i == count - 1;
    const auto day = Instantiate(isLast ? m_dailyRewardLastDayElementPrefab : m_dailyRewardElementPrefab,
                                 {.parent = isLast ? m_dailyRewardsLastDayContainer : m_dailyRewardsContainer})
                         ->Get<DailyRewardsPopupElement>();
    day->SetState(GetElementState(i));
    day->SetDate(i + 1);
    day->AddRewards(m_service->GetRewards(i));
  }
}

// A video that was not completed claims nothing and leaves the popup as it was.
void DailyRewardsPopup::OnRVClaim(RVButton& button, bool success) {
  if (!success) return;
  AnalyticsController::TrackHomeWidgetTapBuy();
  Start(
      Claim({UserAction::RV, 2, RewardsTransactionMetadataRV{button.RVTrackingId, button.ImpressionId, button.SkipItPaymentToProcess()}}));
}

// Sets the flag before its first wait, so a second call returns without creating another claim. It
// is cleared once the gift popup is done.
Task<> DailyRewardsPopup::Claim(RewardsTransactionInfo info) {
  if (std::exchange(m_isClaiming, true)) co_return;  // a second tap while the gift still comes in
  RewardsClaim claim = m_service->CreateClaim(std::move(info));
  claim.TitleKey = "TXT_REWARDS_TITLE";
  co_await Quietly(RewardsPopups::Show<RewardsPopup_Gift>(std::move(claim)));
  m_isClaiming = false;
  if (IsAlive()) Close();
}

}  // namespace game
