/*
 * Fills one shelf slot from a ShopProduct and carries out its purchase. A price above 0 gives it a
 * CurrencyPayment, anything else a TimerPayment that OnFrame polls to switch between offer and
 * countdown. Taps on the buy and free buttons and completed videos all end in OnClickBuy, which
 * asks the payment, lets it pay and grant, and then plays the feedback. Init has to come before
 * the first frame, as OnFrame and OnClickBuy rely on the payment it makes.
 */
#include "game/economy/StoreProductSlot.h"

#include <cmath>

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/CurrencyPin.h"
#include "game/economy/RVButton.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/feel/SoundData.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIAutoHideAnimator.h"

namespace game {

void StoreProductSlot::Describe(Fields& f) {
  f(NAMED(m_rewardIcon))(NAMED(m_light))(NAMED(m_paymentIcon))(NAMED(m_rewardDescription))(NAMED(m_paymentDescription));
  f(NAMED(m_remainingTime))(NAMED(m_label))(NAMED(m_freeContent))(NAMED(m_waitContent))(NAMED(m_purchaseButton))(NAMED(m_freeButton));
  f(NAMED(m_rvButton))(NAMED(m_shine))(NAMED(m_rewardName))(NAMED(m_rewardSound))(NAMED(m_gain));
  UIComponent::Describe(f);
}

void StoreProductSlot::Init(const ShopProduct& product) {
  m_product = product;
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  const auto inventory = services->Get<InventoryService>();
  const auto looks = services->Get<ResourceViewFactory>();
  if (const ResourceViewData* reward = looks->GetInventoryResource(product.reward.resourceType)) {
    m_rewardIcon->sprite = reward->Icon(product.grade);
    if (m_rewardName) m_rewardName->Show(reward->localizationKey);
  }
  // The "x" is added only where a name stands beside the amount.
  m_rewardDescription->text = (m_rewardName ? "x" : "") + NumberFormattingUtils::ToLocalizedShortString(product.reward.amount, 2);
  if (product.UseShine) m_light->sprite = m_shine;
  m_label->SetActive(!product.LabelKey.empty());
  if (!product.LabelKey.empty()) m_label->GetBelow<LocalizedText>(true)->Show(product.LabelKey);

  // The price decides between the purchase button and the free one, while the video button follows
  // isVideo alone. For unsold products OnFrame goes on switching the free and video buttons.
  const bool isSold = product.price.amount > 0;
  m_purchaseButton->object->SetActive(isSold);
  m_freeButton->object->SetActive(!isSold && !product.isVideo);
  m_rvButton->object->SetActive(product.isVideo);
  if (isSold) {
    const ResourceViewData* price = looks->GetInventoryResource(product.price.resourceType);
    if (price) m_paymentIcon->sprite = price->sprite;
    m_paymentDescription->text = NumberFormattingUtils::ToLocalizedShortString(product.price.amount, 2);
    m_payment = Make<CurrencyPayment>(inventory, services->Get<SignalService>(), product.price, price ? price->localizationKey : "");
  } else {
    m_payment = Make<TimerPayment>(inventory, services->Get<ITimeService>(), product.waitTime);
  }
  // Has to follow the choice of payment and come before OnFrame, since the timer finds its last
  // claim by this id.
  m_payment->Init(product.id);
  m_purchaseButton->clicked.Add(this, [this] { OnClickBuy(); });
  m_freeButton->clicked.Add(this, [this] { OnClickBuy(); });
  m_rvButton->RVTrackingId = "store_" + product.id;
  m_rvButton->OnRVCompleted.Add(this, &StoreProductSlot::OnVideoCompleted);
  // Sets the timer's state at once instead of showing the prefab's for a frame.
  OnFrame();
}

// An unfinished video grants nothing. A finished one passes on its ids and a possible payment for
// skipping, with a multiplier of 1.
void StoreProductSlot::OnVideoCompleted(RVButton& button, bool success) {
  if (!success) return;
  OnClickBuy(RewardsTransactionInfo{
      UserAction::RV, 1, RewardsTransactionMetadataRV{button.RVTrackingId, button.ImpressionId, button.SkipItPaymentToProcess()}});
}

// Videos pass the same precondition as taps, so a video product still has to have its wait behind
// it.
void StoreProductSlot::OnClickBuy(const std::optional<RewardsTransactionInfo>& info) {
  if (!m_payment->ExecutePaymentPrecondition()) return;
  m_payment->ProcessPayment({Make<CurrencyStoreReward>(m_product.reward)}, "shop", InventoryTransactionPlacement::bank, m_product.id,
                            m_product.id, info);
  const bool isCounted = CurrencyBarUIService::BurstFrom(m_product.reward.resourceType, m_rewardIcon->Rectangle());
  // Tweens still on the icon are ended first, so that quick purchases don't pile up their punches.
  Tween::KillAll(*m_rewardIcon->transform, true);
  Tween::Punch(*m_rewardIcon->transform, 0.2f, 0.4f, 2);
  // The pin tells the gain only when the burst found no counter to do so.
  if (m_gain && !isCounted) {
    m_gain->Init(m_product.reward);
    Get<UIAutoHideAnimator>()->Show();
  }
  if (m_rewardSound) m_rewardSound->Play();
}

std::string StoreProductSlot::Countdown(float seconds) {
  // Rounding up keeps 00:00:00 away until the time is really over: 0.2 s shows as 00:00:01.
  // Negative input counts as 0, and hours wrap at 24, so 90000 s reads 01:00:00.
  const int whole = int(std::ceil(std::max(seconds, 0.f)));
  return Format("{0:D2}:{1:D2}:{2:D2}", whole / 3600 % 24, whole / 60 % 60, whole % 60);
}

void StoreProductSlot::OnFrame() {
  const auto timer = m_payment.As<TimerPayment>();
  // Products with a price have no timer and leave here, keeping the buttons Init gave them.
  if (!timer) return;
  const bool isOpen = timer->CanPay();
  m_freeContent->SetActive(isOpen);
  m_waitContent->SetActive(!isOpen);
  // A video product shows the free button, not clickable, while it waits, and swaps it for the
  // video button once open.
  m_freeButton->object->SetActive(!isOpen || !m_product.isVideo);
  m_rvButton->object->SetActive(isOpen && m_product.isVideo);
  m_freeButton->interactable = isOpen;
  if (!isOpen) m_remainingTime->text = Countdown(timer->RemainingTime());
}

}  // namespace game
