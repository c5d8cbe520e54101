/*
 * Runs the popup that sells more of a booster, the popup that presents a new one, and the trigger
 * that opens the latter. The popups fill their widgets from the screen params and report taps
 * through the callbacks in them, so the sale or grant itself happens elsewhere. The trigger finds
 * an unlockable booster in ShouldTrigger; ExecuteAndAwaitAsync then opens the popup, waits for it
 * to close and plays the main menu animation.
 */
#include "game/meta/BoosterPopups.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/meta/BoostersMainMenuAnimation.h"
#include "game/meta/BoostersService.h"
#include "game/system/LocalizationService.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/LoadingOverlay.h"
#include "game/ui/UIService.h"

namespace game {

// ---- More of one

bool BoosterBuyMorePopupParams::Valid() const {
  // The callbacks are called later without a test, so they must be set by now. A price of -1
  // passes, as it stands for no sale for gems; -2 doesn't. The name isn't checked.
  if (!title.empty() && icon && price >= UndefinedQuantity && quantity >= 0 && onPurchase && onClose && onRVCompleted) return true;
  Log::Write(LogType::Error, "BoosterBuyMorePopup params not valid :()");
  return false;
}

void BoosterBuyMorePopup::Describe(Fields& f) {
  f(NAMED(m_nameText))(NAMED(m_loadingOverlay))(NAMED(m_titleText))(NAMED(m_icon))(NAMED(m_priceText))(NAMED(m_quantityText))(
      NAMED(m_purchaseButton));
  f(NAMED(m_purchaseButtonText))(NAMED(m_closeButton))(NAMED(m_rvButton))(NAMED(m_rvQuantityText));
  UIPopupOf::Describe(f);
}

void BoosterBuyMorePopup::OnInitialize() {
  m_closeButton->clicked.Add(this, &BoosterBuyMorePopup::Close);
  m_purchaseButton->clicked.Add(this, &BoosterBuyMorePopup::OnPurchase);
  m_rvButton->OnRVCompleted.Add(this, &BoosterBuyMorePopup::OnRVCompleted);
}

// The two kinds of booster have separate switches, but RVButton::IsInUse must hold for either.
bool BoosterBuyMorePopup::IsRVOffered() const {
  const Ptr<BoostersConfig> config = BoostersService::Config();
  return RVButton::IsInUse() && (ScreenParams().preGameBoosterPurchase ? config->PregameBoostersRV : config->BoostersRV);
}

void BoosterBuyMorePopup::OnConfigureWithParams() {
  const Params& params = ScreenParams();
  if (!params.Valid()) return;
  m_titleText->text = params.title;
  if (m_nameText) m_nameText->text = params.name;
  m_icon->sprite = params.icon;
  m_priceText->text = std::to_string(params.price);
  m_quantityText->text = Format("x{0}", params.quantity);
  const bool isRVOffered = IsRVOffered();
  m_purchaseButton->object->SetActive(params.price != Params::UndefinedQuantity);
  // The quantity has two places. With 3 and no video offered, this text shows x3; with a video it
  // is hidden and the text of the buy button ends in x3 instead.
  m_quantityText->object->SetActive(!isRVOffered);
  m_purchaseButtonText->text = LocalizationService::Text(KeyBuyText) + (isRVOffered ? Format(" x{0}", params.quantity) : "");
  m_rvButton->object->SetActive(isRVOffered);
  const int free = BoostersService::Config()->InGameOrPreGameRVQuantity(params.preGameBoosterPurchase);
  m_rvQuantityText->text = Format("+{0}", free);
}

void BoosterBuyMorePopup::OnOpenPreAnimation() {
  CurrencyBarUIService::BringToFront(ResourceType::Gems, this);
  if (IsRVOffered()) CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
  m_loadingOverlay->Hide(0);
}

// onClose waits for the closing animation. BoostersIAPService clears CurrentBuyMoreType in it, so
// until then it opens no further popup.
void BoosterBuyMorePopup::OnClosePostAnimation() {
  CurrencyBarUIService::ReturnToBack(this);
  ScreenParams().onClose();
}

void BoosterBuyMorePopup::OnPurchase() {
  // The overlay goes up first because onPurchase may hide it before returning; in the other order
  // it would stay over the popup.
  m_loadingOverlay->Show();
  ScreenParams().onPurchase();
}

void BoosterBuyMorePopup::OnRVCompleted(RVButton&, bool success) {
  // A video without success leaves the popup open; after a success, closing it is left to the
  // callback.
  if (success) ScreenParams().onRVCompleted(*this);
}

// ---- A new one

void BoosterUnlockedPopup::Describe(Fields& f) {
  f(NAMED(m_boosterIcon))(NAMED(m_nameText))(NAMED(m_descriptionText))(NAMED(m_amountText))(NAMED(m_continueButton));
  UIPopupOf::Describe(f);
}

void BoosterUnlockedPopup::OnConfigureWithParams() {
  const Params& params = ScreenParams();
  m_nameText->Show(params.BoosterInfo._unlockTitle);
  m_descriptionText->Show(params.BoosterInfo._unlockDescription, {NumberFormattingUtils::FormatNumber(params.BoosterDurationSeconds)});
  m_boosterIcon->sprite = params.BoosterInfo.Icon();
  m_amountText->text = Format("x{0}", params.Amount);
  m_amountText->object->SetActive(params.Amount > 0);
}

// The handler is there while the popup has focus. Without the removal in OnLoseFocus, regaining
// focus would add it again.
void BoosterUnlockedPopup::OnGetFocus() { m_continueButton->clicked.Add(this, &BoosterUnlockedPopup::OnContinue); }
void BoosterUnlockedPopup::OnLoseFocus() { m_continueButton->clicked.RemoveAll(this); }

void BoosterUnlockedPopup::OnContinue() {
  if (!IsOpen()) return;  // a second tap
  // The action must come before Close: closing ends the wait in ExecuteAndAwaitAsync, and the
  // inventory update should be made before the animation starts.
  if (ScreenParams().OnContinueAction) ScreenParams().OnContinueAction();
  Close();
}

// ---- When it is shown

bool BoosterTutorialTriggerStrategy::ShouldTrigger() const {
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  // Drops the type found by an earlier call, so a check that stops early can't leave it behind.
  m_pendingTutorialType = BoosterType::None;
  return boosters && boosters->InGameActive() && boosters->TryGetUnlockableInGameBooster(m_pendingTutorialType);
}

Task<> BoosterTutorialTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  // Takes the type and leaves None, so a second run without a new ShouldTrigger shows nothing.
  const BoosterType type = std::exchange(m_pendingTutorialType, BoosterType::None);
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  const BoostersData::BoosterInfo* info =
      type != BoosterType::None && boosters && ui ? boosters->BoostersData().GetBoosterInfo(type) : nullptr;
  if (!info) co_return;
  const int amount = boosters->GetInGameBoosterInitialQuantity(type);
  BoosterUnlockedPopupParams params{{}, *info, boosters->GetInGameBoosterDuration(type), {}, amount};
  // The boosters are given when the player continues, not when the popup opens.
  params.OnContinueAction = [boosters, type, amount] { boosters->UpdateFreeBoostersInventory(type, amount); };
  if (co_await Quietly(ui->OpenScreenAndWaitForCloseAsync<BoosterUnlockedPopup>(std::move(params), UILayer::Popups, token))) co_return;
  if (const auto animation = FindFirst<BoostersMainMenuAnimation>(true))
    co_await Quietly(Attach(animation->ShowAsync(info->Icon(), amount), token));
}

}  // namespace game
