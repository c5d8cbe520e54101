/*
 * Runs a purchase in two steps. The precondition checks the price and, on a no, tells the player;
 * ProcessPayment then uses up that yes, takes the resources and claims the rewards within one
 * inventory transaction, and ends with OnPaid. CurrencyPayment checks an inventory amount, while
 * TimerPayment compares the clock with a claim time kept in Preferences under the payment's id, so
 * Init has to run before it is asked anything.
 */
#include "game/economy/StorePayment.h"

#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"
#include "game/ui/UIToastService.h"

namespace game {

class StoreScreen;

// A non-empty replacementKey is translated too and then put into the text of the first key.
// Without either service no toast appears.
static void Toast(const std::string& key, const std::string& replacementKey = {}) {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  const auto toasts = ServiceLocator::FindGlobal<UIToastService>();
  if (!texts || !toasts) return;
  toasts->Show(replacementKey.empty() ? texts->GetTranslation(key) : texts->GetTranslation(key, texts->GetTranslation(replacementKey)));
}

void AbstractStorePayment::ProcessPayment(const std::vector<Ptr<IStoreReward>>& rewards, const std::string& source,
                                          InventoryTransactionPlacement placement, const std::string& givenSubPlacement,
                                          const std::string& givenPlacementId, const std::optional<RewardsTransactionInfo>& info) {
  // Reading the flag also clears it, so one yes pays once; a second call needs a new precondition.
  if (!std::exchange(m_paymentPreconditionCalled, false)) throw Error("ExecutePaymentPrecondition must be called before ProcessPayment");
  std::string subPlacement = givenSubPlacement, placementId = givenPlacementId;
  std::optional<ResourceData> extraPayment;
  if (info) {
    // A watched video overrides the caller's placement and puts its tracking id in both id fields,
    // while a payment by resource keeps what the caller gave. Either may bring a resource to take
    // on top of the payment's own price.
    if (const auto* video = std::get_if<RewardsTransactionMetadataRV>(&info->Metadata)) {
      placement = InventoryTransactionPlacement::RV;
      subPlacement = placementId = video->TrackingId;
      extraPayment = video->PaymentResource;
    } else if (const auto* paid = std::get_if<RewardsTransactionMetadataResourcePayment>(&info->Metadata)) {
      extraPayment = paid->PaymentResource;
    }
  }
  Ptr<InventoryTransaction> transaction;
  // Stays null when nothing is taken and no reward asks for a transaction, hence the check before
  // finishing.
  if (extraPayment || StorePaymentResource() || InventoryTransactionUtils::ContainsRewardsToStartInventoryTransaction(rewards))
    transaction = m_inventoryService->StartTransaction(placement, subPlacement, placementId);
  for (const std::optional<ResourceData>& price : {extraPayment, StorePaymentResource()})
    if (price) transaction->RemoveResource(*price);
  // Without info the rewards are granted once, with multiplier 1.
  for (const Ptr<IStoreReward>& reward : rewards)
    Guard("a bought reward", [&] { reward->ClaimReward(transaction, source, info ? info->RewardsMultiplier : 1, true); });
  if (transaction) transaction->FinishTransaction();
  OnPaid();
}

// ---- Money

CurrencyPayment::CurrencyPayment(Ptr<InventoryService> inventory, Ptr<SignalService> signals, ResourceData price, std::string key)
    : AbstractStorePayment(std::move(inventory)),
      m_signalService(std::move(signals)),
      m_resourceData(price),
      m_currencyLocalizationKey(std::move(key)) {}

bool CurrencyPayment::CanPay() const { return m_inventoryService->GetResourceAmount(m_resourceData.resourceType) >= m_resourceData.amount; }

// The signal goes out on each refusal, whether or not the toast is shown.
bool CurrencyPayment::ExecuteInternalPaymentPrecondition() {
  if (CanPay()) return true;
  const auto ui = ServiceLocator::FindGlobal<UIService>();  // an open store scrolls to more of it, which a toast would cover
  if (!ui || !ui->IsScreenOpen<StoreScreen>()) Toast("TXT_PAYMENT_CURRENCY_UNSUCCESS", m_currencyLocalizationKey);
  m_signalService->DispatchSignal<UnsuccessfulStoreCurrencyPayment>(m_resourceData.resourceType);
  return false;
}

// Borrows the check and messages of a CurrencyPayment that lives only for this call. Nothing is
// taken; a caller who gets true still has to remove the price.
bool CanPayOrTell(const Ptr<InventoryService>& inventory, ResourceData price) {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const ResourceViewData* look = looks ? looks->GetInventoryResource(price.resourceType) : nullptr;
  const auto payment =
      Make<CurrencyPayment>(inventory, ServiceLocator::FindGlobal<SignalService>(), price, look ? look->localizationKey : "");
  return payment->ExecutePaymentPrecondition();
}

// ---- Time

TimerPayment::TimerPayment(Ptr<InventoryService> inventory, Ptr<ITimeService> time, int waitSeconds)
    : AbstractStorePayment(std::move(inventory)), m_timeService(std::move(time)), _waitTime(waitSeconds) {}

// The base call comes first because Key() is built from the id. With a wait of 3600 s, a claim
// stored as 15:00 and a clock at 12:00 would mean 14400 s left; storing the present time brings
// that back to 3600.
void TimerPayment::Init(std::string id) {
  AbstractStorePayment::Init(std::move(id));
  const bool isInFuture = m_timeService->IsTimeValidEnough() && LastClaim() > m_timeService->CurrentDateTimeUtc();
  if (isInFuture) OnPaid();  // the clock ran ahead then: the wait begins now
}

DateTime TimerPayment::LastClaim() const {
  DateTime lastClaim;  // never
  DateTime::TryParse(Preferences::GetText(Key()), lastClaim);
  return lastClaim;
}

// Falls below 0 once the wait is over: a claim 400 s ago with a wait of 300 gives -100, which
// CanPay takes as a yes.
float TimerPayment::RemainingTime() const { return float(_waitTime - (m_timeService->CurrentDateTimeUtc() - LastClaim()).Seconds()); }

bool TimerPayment::ExecuteInternalPaymentPrecondition() {
  if (CanPay()) return true;
  Toast("TXT_PAYMENT_TIMER_UNSUCCESS");
  return false;
}

// Written in the invariant culture, so that a change of the device's language doesn't alter the
// format of the stored text.
void TimerPayment::OnPaid() { Preferences::Set(Key(), m_timeService->CurrentDateTimeUtc().Text("G", Culture::Invariant())); }

}  // namespace game
