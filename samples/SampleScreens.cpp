/*
 * Wires up the sample's screens and popups: taps become calls to the service of UIServiceSample,
 * which opens and closes them. The bar switches between three screens on the default layer, while
 * popups go on their own layer above no particular screen. A shop item hands its name, price and
 * picture to the confirmation as parameters, and buying there opens a short message that closes
 * itself. UIServiceSample must have started before a tap arrives, since its Instance() throws
 * until then.
 */
#include "samples/SampleScreens.h"

#include "engine/base/Wait.h"
#include "engine/render/Sprite.h"
#include "game/ui/LoadingOverlay.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIStateToggle.h"
#include "samples/UIServiceSample.h"

namespace samples {

using game::UILayer;

static void ShowMessage(const std::string& text) {
  // The empty braces initialize the base struct, which comes before the text in the aggregate.
  UIServiceSample::Instance().OpenScreen<SampleFloatingMessagePopup>(SampleFloatingMessageParams{{}, text}, UILayer::Popups);
}

// ---- The bar

void SampleNavigationBar::OnStarted() {
  m_main->clicked.Add(this, [this] { Open<SampleMainScreen>(m_main); });
  m_shop->clicked.Add(this, [this] { Open<SampleShopScreen>(m_shop); });
  m_inventory->clicked.Add(this, [this] { Open<SampleInventoryScreen>(m_inventory); });
  // UIServiceSample opens the main screen itself at the start, so its button begins as the chosen
  // one.
  m_main->interactable = false;
}

// The pressed button stays locked until another is pressed, so the screen on show can't be asked
// for again from the bar.
template <class TScreen> void SampleNavigationBar::Open(const Ref<Button>& pressed) {
  for (const Ref<Button>& button : {m_main, m_shop, m_inventory}) {
    button->interactable = button != pressed;
    const Ref<game::UIAnimator> chosen = button->object->GetBelow<game::UIAnimator>(true);
    button == pressed ? chosen->Show() : chosen->Hide();
  }
  UIServiceSample::Instance().OpenScreen<TScreen>(UILayer::Default);
}

void SampleNavigationBar::Describe(Fields& fields) { fields(NAMED(m_main))(NAMED(m_shop))(NAMED(m_inventory)); }

// ---- The main screen and the ranking

void SampleMainScreen::OnInitialize() {
  m_rankingButton->clicked.Add(this, [this] { Start(OpenRanking()); });
}

Task<> SampleMainScreen::OpenRanking() {
  const Ref<game::LoadingOverlay> overlay = UIServiceSample::Instance().LoadingOverlay();
  overlay->Show();
  // The wait runs on unscaled time, so slowing the game doesn't stretch it.
  co_await Delay(0.8, Clock::Unscaled, Lifetime());
  overlay->Hide();
  UIServiceSample::Instance().OpenScreen<SampleRankingPopup>(UILayer::Popups);
}

void SampleMainScreen::Describe(Fields& fields) {
  fields(NAMED(m_rankingButton));
  // This override replaces the inherited one, so the base has to be called for its own fields to
  // be described.
  UIScreenOf::Describe(fields);
}

void SampleRankingPopup::OnInitialize() {
  m_closeButton->clicked.Add(this, [this] { UIServiceSample::Instance().CloseScreen(this); });
}

void SampleRankingPopup::Describe(Fields& fields) {
  fields(NAMED(m_closeButton));
  UIPopupOf::Describe(fields);
}

// ---- The inventory

void SampleInventoryScreen::OnInitialize() {
  // Each handler keeps its own copy of the reference, because the loop variable is gone by the
  // time of a tap.
  for (const Ref<Button>& hole : m_holes) hole->clicked.Add(this, [this, hole] { Choose(hole); });
  for (const Ref<Button>& hole : m_lockedHoles) hole->clicked.Add(this, [] { ShowMessage("Opens at level 30"); });
  // Needs at least one open hole in the list. Locked ones never reach Choose and keep their state.
  Choose(m_holes.front());
}

void SampleInventoryScreen::Choose(const Ref<Button>& chosen) {
  for (const Ref<Button>& hole : m_holes) hole->Get<game::UIStateToggle>()->SetState(hole == chosen ? "Chosen" : "Default");
}

void SampleInventoryScreen::Describe(Fields& fields) {
  fields(NAMED(m_holes))(NAMED(m_lockedHoles));
  UIScreenOf::Describe(fields);
}

// ---- The shop

void SampleShopItemView::OnStarted() {
  m_nameText->text = m_itemName;
  m_priceText->text = std::to_string(m_price);
  // The values are read at the tap, so the popup gets the sprite that the picture holds then.
  m_button->clicked.Add(this, [this] {
    UIServiceSample::Instance().OpenScreen<SampleBuyConfirmationPopup>(
        SampleBuyConfirmationParams{{}, m_itemName, m_price, m_picture->sprite}, UILayer::Popups);
  });
}

void SampleShopItemView::Describe(Fields& fields) {
  fields(NAMED(m_itemName))(NAMED(m_price))(NAMED(m_nameText))(NAMED(m_priceText))(NAMED(m_picture))(NAMED(m_button));
}

void SampleBuyConfirmationPopup::OnInitialize() {
  m_buyButton->clicked.Add(this, &SampleBuyConfirmationPopup::Buy);
  m_closeButton->clicked.Add(this, &SampleBuyConfirmationPopup::Close);
}

// Fills the texts from the parameters of this opening, apart from OnInitialize, which only
// attaches the buttons.
void SampleBuyConfirmationPopup::OnConfigureWithParams() {
  m_name->text = ScreenParams().ItemName;
  m_question->text = "Buy " + ScreenParams().ItemName + "?";
  m_price->text = std::to_string(ScreenParams().Price);
  m_picture->sprite = ScreenParams().Picture;
}

// Only announces the purchase and closes; no money is taken and no item is handed over here.
void SampleBuyConfirmationPopup::Buy() {
  ShowMessage("Item bought!");
  Close();
}

void SampleBuyConfirmationPopup::Close() { UIServiceSample::Instance().CloseScreen(this); }

void SampleBuyConfirmationPopup::Describe(Fields& fields) {
  fields(NAMED(m_name))(NAMED(m_question))(NAMED(m_price))(NAMED(m_picture))(NAMED(m_buyButton))(NAMED(m_closeButton));
  UIPopupOf::Describe(fields);
}

// ---- The message

void SampleFloatingMessagePopup::OnConfigureWithParams() { m_text->text = ScreenParams().Message; }
void SampleFloatingMessagePopup::OnOpenPreAnimation() { Start(CloseLater()); }

Task<> SampleFloatingMessagePopup::CloseLater() {
  // The countdown begins in the hook before the opening animation, not after that animation has
  // ended.
  co_await Delay(m_duration, Clock::Unscaled, Lifetime());
  UIServiceSample::Instance().CloseScreen(this);
}

void SampleFloatingMessagePopup::Describe(Fields& fields) {
  fields(NAMED(m_text))(NAMED(m_duration));
  UIPopupOf::Describe(fields);
}

}  // namespace samples
