/*
 * Declares a small set of screens and popups, the bar that switches between the screens, and the
 * shop item that opens a purchase popup. Plain screens and popups derive from the game's base
 * classes directly, while the two popups that need data name a parameter struct in their base and
 * read it when configured. Private references and values are filled through Describe, so a new one
 * has to be listed there as well.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/UIScreen.h"

namespace samples {
using namespace engine;

class SampleMainScreen : public game::UIScreen {
public:
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  Task<> OpenRanking();  // as if it had to be fetched first
  Ref<Button> m_rankingButton;
};

// Adds nothing of its own: the items attach their own buttons. The separate type is what the bar
// names to open it and what the registration ties to a string.
class SampleShopScreen : public game::UIScreen {};

// Holes to choose from.
class SampleInventoryScreen : public game::UIScreen {
public:
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void Choose(const Ref<Button>& chosen);
  // Only the first list takes part in choosing; a tap on a locked one brings a message.
  std::vector<Ref<Button>> m_holes, m_lockedHoles;
};

// A thousand players.
class SampleRankingPopup : public game::UIPopup {
public:
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  Ref<Button> m_closeButton;
};

// Opens the three screens.
class SampleNavigationBar : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  // Defined in the source file, which is enough because only the bar's own handlers there use it.
  template <class TScreen> void Open(const Ref<Button>& pressed);
  Ref<Button> m_main, m_shop, m_inventory;
};

// Something to buy.
class SampleShopItemView : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  std::string m_itemName;
  int m_price = 0;
  Ref<Text> m_nameText, m_priceText;
  Ref<Image> m_picture;
  Ref<Button> m_button;
};

// An aggregate with a base, so a braced list starts with {} for the base, then name, price and
// picture in this order.
struct SampleBuyConfirmationParams : game::IUIScreenParams {
  std::string ItemName;
  int Price = 0;
  Ref<Sprite> Picture;
};

class SampleBuyConfirmationPopup : public game::UIPopupOf<SampleBuyConfirmationParams> {
public:
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void Buy();
  void Close();
  Ref<Text> m_name, m_question, m_price;
  Ref<Image> m_picture;
  Ref<Button> m_buyButton, m_closeButton;
};

struct SampleFloatingMessageParams : game::IUIScreenParams {
  std::string Message;
};

class SampleFloatingMessagePopup : public game::UIPopupOf<SampleFloatingMessageParams> {  // closes itself
public:
  void Describe(Fields&) override;

private:
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  Task<> CloseLater();
  Ref<Text> m_text;
  // How long it stays before closing, counted on the unscaled clock; Describe lets content change
  // it.
  float m_duration = 1;
};

}  // namespace samples
