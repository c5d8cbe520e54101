#include "samples/SampleScreens.h"

#include "engine/base/Wait.h"
#include "samples/UIServiceSample.h"

namespace samples {

using game::UILayer;

// ---- The bar

void SampleNavigationBar::OnStarted() {
  m_main->clicked.Add(this, [this] { Open<SampleMainScreen>(m_main); });
  m_shop->clicked.Add(this, [this] { Open<SampleShopScreen>(m_shop); });
  m_inventory->clicked.Add(this, [this] { Open<SampleInventoryScreen>(m_inventory); });
  m_main->interactable = false;
}

template <class TScreen> void SampleNavigationBar::Open(const Ref<Button>& pressed) {
  for (const Ref<Button>& button : {m_main, m_shop, m_inventory}) button->interactable = button != pressed;
  UIServiceSample::Instance().OpenScreen<TScreen>(UILayer::Default);
}

void SampleNavigationBar::Describe(Fields& fields) { fields(NAMED(m_main))(NAMED(m_shop))(NAMED(m_inventory)); }

// ---- The shop

void SampleShopItemView::OnStarted() {
  m_nameText->text = m_itemName;
  m_priceText->text = std::to_string(m_price);
  m_button->clicked.Add(this, [this] {
    UIServiceSample::Instance().OpenScreen<SampleBuyConfirmationPopup>(SampleBuyConfirmationParams{{}, m_itemName, m_price},
                                                                       UILayer::Popups);
  });
}

void SampleShopItemView::Describe(Fields& fields) {
  fields(NAMED(m_itemName))(NAMED(m_price))(NAMED(m_nameText))(NAMED(m_priceText))(NAMED(m_button));
}

void SampleBuyConfirmationPopup::OnInitialize() {
  m_buyButton->clicked.Add(this, &SampleBuyConfirmationPopup::Buy);
  m_closeButton->clicked.Add(this, &SampleBuyConfirmationPopup::Close);
}

void SampleBuyConfirmationPopup::OnConfigureWithParams() {
  m_question->text = "Buy " + ScreenParams().ItemName + "?";
  m_price->text = std::to_string(ScreenParams().Price);
}

void SampleBuyConfirmationPopup::Buy() {
  UIServiceSample::Instance().OpenScreen<SampleFloatingMessagePopup>(SampleFloatingMessageParams{{}, "Item bought!"}, UILayer::Popups);
  Close();
}

void SampleBuyConfirmationPopup::Close() { UIServiceSample::Instance().CloseScreen(this); }

void SampleBuyConfirmationPopup::Describe(Fields& fields) {
  fields(NAMED(m_question))(NAMED(m_price))(NAMED(m_buyButton))(NAMED(m_closeButton));
  UIPopupOf::Describe(fields);
}

// ---- The message

void SampleFloatingMessagePopup::OnConfigureWithParams() { m_text->text = ScreenParams().Message; }
void SampleFloatingMessagePopup::OnOpenPreAnimation() { Start(CloseLater()); }

Task<> SampleFloatingMessagePopup::CloseLater() {
  co_await Delay(m_duration, Clock::Unscaled, Lifetime());
  UIServiceSample::Instance().CloseScreen(this);
}

void SampleFloatingMessagePopup::Describe(Fields& fields) {
  fields(NAMED(m_text))(NAMED(m_duration));
  UIPopupOf::Describe(fields);
}

}  // namespace samples
