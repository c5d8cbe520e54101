/*
 * Offers a refill of a resource that has run out, for a price, for an ad, or by waiting. Opening
 * reads the parameters and sets up the buttons, timer and counters; gaining focus connects the
 * handlers and losing it disconnects them. A purchase goes from Buy to PurchaseRefill and gives
 * the full reward, while a completed ad gives one unit. When the timer runs out, the popup closes
 * by itself.
 */
#include "game/economy/MissingRefillableCurrencyPopup.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/AnimatorExtensions.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/economy/RefillableResourceService.h"
#include "game/economy/ResourceView.h"
#include "game/economy/StorePayment.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/ui/TimerView.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void RefillableCurrencyReward::Describe(Fields& f) { f("animation", Animation)(NAMED(m_amountText)); }
void RefillableCurrencyReward::Initialize(int amount) { m_amountText->text = Format("+{0}", amount); }

void MissingRefillableCurrencyPopup::Describe(Fields& f) {
  f(NAMED(m_closeButton))(NAMED(m_rvButton))(NAMED(m_currencyView))(NAMED(m_currencyButton))(NAMED(m_timerView))(NAMED(m_stateToggle));
  f(NAMED(m_refillAmountText))(NAMED(m_rewardPrefab))(NAMED(m_rewardsParent));
  UIPopupOf::Describe(f);
}

void MissingRefillableCurrencyPopup::TrackRV(const char* id) {
  // The button keeps the id because OnRVCompleted later uses it as the transaction's subplacement.
  m_rvButton->RVTrackingId = id;
  OptimizationCustomEventTrackerWrapper::TrackShowEvent(id, true);
}

void MissingRefillableCurrencyPopup::OnInitialize() {
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  m_uiService = services->Get<UIService>();
  m_refillableResourceService = services->Get<RefillableResourceService>();
  m_inventoryService = services->Get<InventoryService>();
}

bool MissingRefillableCurrencyPopup::SetRefillCost(const Ptr<IReward>& cost) {
  RefillCost = cost.As<RewardCurrency>();
  // No cost at all is normal and stays silent; only a cost of another reward type is logged. Both
  // return false, which hides the purchase button.
  if (cost && !RefillCost)
    Log::Write(LogType::Error,
               "Unexpected reward type for refill cost: Expected RewardCurrency, got " + Classes::nameOf(*cost.As<Object>()));
  return bool(RefillCost);
}

void MissingRefillableCurrencyPopup::OnOpenPreAnimation() {
  const Params& params = ScreenParams();
  m_refillReward = params.RefillReward.As<RewardCurrency>();
  if (!m_refillReward) {
    LogChannels::Tech.LogError("[MissingRefillCurrencyPopup] Refill Reward is empty!");
    // The timer, the counters and the handlers all read this reward unchecked, so an empty one
    // stands in for null.
    m_refillReward = Make<RewardCurrency>();
  }
  // This comes before the counters and the state toggle, which both depend on the flag.
  m_hasRefillCost = SetRefillCost(params.RefillCost);
  m_currencyButton->object->SetActive(m_hasRefillCost);
  if (m_hasRefillCost) m_currencyView->Setup(RefillCost->ResourceType(), RefillCost->Amount());
  if (m_refillAmountText) m_refillAmountText->text = Format("+{0}", m_refillReward->Amount());
  m_rvButton->object->SetActive(params.HasRVCost);
  SetRVTracking();
  StartTimer();
  LiftCounters();
  m_rewardsParent->object->SetActive(false);
  // Without a price the state is ads, with both it is currency and ads, and with a price alone it
  // is currency. If neither is offered, the toggle stays as it was.
  if (m_hasRefillCost || params.HasRVCost)
    m_stateToggle->SetState(!m_hasRefillCost ? UI_STATE_ADS : params.HasRVCost ? UI_STATE_CURRENCYANDADS : UI_STATE_CURRENCY);
}

void MissingRefillableCurrencyPopup::StartTimer() {
  // No time means that no refill is pending, and the timer view is left alone.
  if (const auto time = m_refillableResourceService->GetTimeToNextRefill(m_refillReward->ResourceType())) m_timerView->StartTimer(*time);
}

void MissingRefillableCurrencyPopup::LiftCounters() {
  CurrencyBarUIService::BringToFront(m_refillReward->ResourceType(), this);
  if (m_hasRefillCost) CurrencyBarUIService::BringToFront(RefillCost->ResourceType(), this);
  // An ad may be paid for with a ticket, so that counter is lifted along with the ad button.
  if (ScreenParams().HasRVCost) CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
}

void MissingRefillableCurrencyPopup::OnClosePostAnimation() { CurrencyBarUIService::ReturnToBack(this); }

// ---- Input

void MissingRefillableCurrencyPopup::OnGetFocus() {
  m_closeButton->clicked.Add(this, &MissingRefillableCurrencyPopup::Close);
  m_currencyButton->clicked.Add(this, &MissingRefillableCurrencyPopup::OnCurrencyButtonClicked);
  m_rvButton->OnRVButtonClicked.Add(this, &MissingRefillableCurrencyPopup::OnRVButtonClicked);
  m_rvButton->OnRVCompleted.Add(this, &MissingRefillableCurrencyPopup::OnRVCompleted);
  m_refillableResourceService->OnResourceTimerUpdated.Add(this, &MissingRefillableCurrencyPopup::OnTimerUpdated);
  m_refillableResourceService->OnResourceRefillTimeOut.Add(this, &MissingRefillableCurrencyPopup::OnTimeOut);
  // Buttons that were disabled before the focus was lost become usable again here.
  EnableButtons(true);
}

void MissingRefillableCurrencyPopup::OnLoseFocus() {
  m_closeButton->clicked.RemoveAll(this);
  m_currencyButton->clicked.RemoveAll(this);
  m_rvButton->OnRVButtonClicked.RemoveAll(this);
  m_rvButton->OnRVCompleted.RemoveAll(this);
  m_refillableResourceService->OnResourceTimerUpdated.RemoveAll(this);
  m_refillableResourceService->OnResourceRefillTimeOut.RemoveAll(this);
}

void MissingRefillableCurrencyPopup::EnableButtons(bool enable) {
  m_currencyButton->interactable = enable;
  m_rvButton->Button()->interactable = enable;
  m_closeButton->interactable = enable;
}

void MissingRefillableCurrencyPopup::OnTimerUpdated(ResourceType type, std::optional<Duration> timeToNext) {
  if (type == m_refillReward->ResourceType() && timeToNext) m_timerView->StartTimer(*timeToNext);
}

void MissingRefillableCurrencyPopup::OnTimeOut(ResourceType type) {
  // While an ad is loading the popup stays open, since OnRVCompleted still has to give the unit.
  if (type == m_refillReward->ResourceType() && !m_rvButton->IsLoadingAd()) Close();
}

// ---- Refilling

Task<> MissingRefillableCurrencyPopup::Buy() {
  const Ptr<RewardCurrency> price = RefillCost;
  // A player who can't pay gets a negative result reported, and the popup stays open.
  if (!price || !CanPayOrTell(m_inventoryService, price->m_resourceData)) {
    Tell(false);
    co_return;
  }
  // Copied before the wait, because PurchaseRefill closes the popup and its parameters may be gone
  // afterwards.
  const auto tell = ScreenParams().PurchaseResult;
  co_await PurchaseRefill(price);
  if (tell) tell(true);
}

Task<> MissingRefillableCurrencyPopup::PurchaseRefill(Ptr<RewardCurrency> price) {
  const ResourceType type = m_refillReward->ResourceType();
  using enum InventoryTransactionPlacement;
  const InventoryTransactionPlacement placement = type == ResourceType::Lives            ? lives_refill
                                                  : type == ResourceType::EnergyGameplay ? energy_refill
                                                                                         : unknown;
  // The placement's name serves as both ids, for example lives_refill; an unknown placement leaves
  // them empty.
  const std::string id = placement == unknown ? "" : EnumName(placement);
  const Ptr<InventoryTransaction> transaction = m_inventoryService->StartTransaction(placement, id, id);
  // A free refill records no payment. Otherwise payment and refill share one transaction, so one
  // is not saved without the other.
  if (price->Amount() > 0) transaction->RemoveResource(price->ResourceType(), price->Amount());
  transaction->AddResource(type, m_refillReward->Amount()).FinishTransaction();
  CurrencyBarUIService::BurstFrom(type, m_currencyButton->Rectangle());
  // The purchase is already finished here; the buttons go off so that a second tap during the
  // animation can't buy again.
  EnableButtons(false);
  m_rewardsParent->object->SetActive(true);
  const Ref<RefillableCurrencyReward> reward = SpawnReward();
  reward->Initialize(m_refillReward->Amount());
  // The token is a local copy because the popup may be destroyed during the animation. After the
  // wait, both checks come before any member is used, and a cancelled popup is not closed twice.
  const Token token = m_cancellationTokenSource;
  co_await Quietly(reward->Animation->StartAndWaitForAnimation(token));
  if (IsAlive() && !token.IsCancelled()) co_await m_uiService->CloseScreenAsync(Ref<IUIScreen>(this));
}

Ref<RefillableCurrencyReward> MissingRefillableCurrencyPopup::SpawnReward() {
  return Instantiate(m_rewardPrefab, {.parent = m_rewardsParent})->Get<RefillableCurrencyReward>();
}

void MissingRefillableCurrencyPopup::OnRVButtonClicked(RVButton& button) {
  // The buttons stay off until OnRVCompleted, which turns them on again only if the ad failed.
  if (button.IsActive()) EnableButtons(false);
}

void MissingRefillableCurrencyPopup::OnRVCompleted(RVButton& button, bool success) {
  if (success) {
    const Ptr<InventoryTransaction> transaction =
        m_inventoryService->StartTransaction(InventoryTransactionPlacement::RV, button.RVTrackingId, button.ImpressionId);
    // A ticket used instead of an ad is taken in the same transaction as the gain.
    if (const auto ticket = button.SkipItPaymentToProcess()) transaction->RemoveResource(*ticket);
    // An ad gives one unit, even when the refill reward is, say, 5.
    transaction->AddResource(m_refillReward->ResourceType(), 1).FinishTransaction();
    CurrencyBarUIService::BurstFrom(m_refillReward->ResourceType(), button.Rectangle());
    Close();
  }
  EnableButtons(!success);
  Tell(success);
}

}  // namespace game
