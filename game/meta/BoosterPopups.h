/*
 * Declares two popups with their param structs, and the trigger that leads to one of them. Data
 * goes in through the params when a screen is opened, and the player's choices come back through
 * the std::function members, so the sale and the grant stay with the caller. The trigger works in
 * two steps: the type found by the first is kept for the second.
 */
#pragma once
#include <functional>

#include "game/meta/BoostersData.h"
#include "game/ui/ConditionalTrigger.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class Image;
class LocalizedText;
class Sprite;
class Text;
}  // namespace engine

namespace game {

class LoadingOverlay;
class RVButton;

// More of one booster, for gems or a video.
struct BoosterBuyMorePopupParams : IUIScreenParams {
  static constexpr int UndefinedQuantity = -1;
  std::string title;
  Ref<Sprite> icon;
  int price = UndefinedQuantity;  // undefined: not for gems
  int quantity = 0;
  // Valid demands both: onPurchase runs at a tap on the buy button, onClose once the closing
  // animation is over.
  std::function<void()> onPurchase, onClose;
  bool preGameBoosterPurchase = false;
  // Gets the popup itself, so the callback can read the ids and the payment from its RVButton and
  // then close it.
  std::function<void(class BoosterBuyMorePopup&)> onRVCompleted;
  std::string name;    // the booster's own
  bool Valid() const;  // false, with an error line
};

class BoosterBuyMorePopup : public UIPopupOf<BoosterBuyMorePopupParams> {
public:
  static constexpr const char* KeyBuyText = "TXT_IAP_BUY";
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  Ref<game::LoadingOverlay> LoadingOverlay() const { return m_loadingOverlay; }
  Ref<RVButton> RV() const { return m_rvButton; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  bool IsRVOffered() const;
  void OnPurchase();
  void OnRVCompleted(RVButton&, bool success);
  Ref<game::LoadingOverlay> m_loadingOverlay;
  // m_nameText may be missing from a layout and is tested before use; the other texts are used
  // without a test.
  Ref<Text> m_nameText, m_titleText, m_priceText, m_quantityText, m_purchaseButtonText, m_rvQuantityText;
  Ref<Image> m_icon;
  Ref<Button> m_purchaseButton, m_closeButton;
  Ref<RVButton> m_rvButton;
};

// A booster is there for the first time.
struct BoosterUnlockedPopupParams : IUIScreenParams {
  // A copy, so the popup doesn't depend on the entry in BoostersData staying in place.
  BoostersData::BoosterInfo BoosterInfo;
  int BoosterDurationSeconds = 0;
  std::function<void()> OnContinueAction;
  // At 0 or below, the amount text is hidden.
  int Amount = 0;
};

class BoosterUnlockedPopup : public UIPopupOf<BoosterUnlockedPopupParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

private:
  void OnConfigureWithParams() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  // Going back does the same as a tap on continue, so leaving this way still runs OnContinueAction
  // and the boosters aren't lost.
  void OnBackButton() override { OnContinue(); }
  void OnContinue();
  Ref<Image> m_boosterIcon;
  Ref<LocalizedText> m_nameText, m_descriptionText;
  Ref<Text> m_amountText;
  Ref<Button> m_continueButton;
};

// At home: presents a booster for the match whose level has come.
class BoosterTutorialTriggerStrategy : public IConditionalTriggerStrategy {
public:
  std::string TriggerId() const override { return "BoosterTutorialTriggerStrategy"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override;
  bool IsPrize() const override { return true; }  // some come with it
  Task<> ExecuteAndAwaitAsync(Token) override;

private:
  // Mutable because ShouldTrigger is const yet has to pass the type on to ExecuteAndAwaitAsync.
  mutable BoosterType m_pendingTutorialType = BoosterType::None;
};

}  // namespace game
