#pragma once
#include "engine/ui/UIComponent.h"
#include "game/economy/ShopData.h"
#include "game/economy/StorePayment.h"

namespace engine {
class Button;
class Image;
class LocalizedText;
class Text;
}  // namespace engine

namespace game {

class CurrencyPin;
class RVButton;
class SoundData;

// A product on its shelf, with the button that buys it.
class StoreProductSlot : public UIComponent {
public:
  void Init(const ShopProduct&);
  void OnClickBuy(const std::optional<RewardsTransactionInfo>& = {});
  void OnFrame() override;
  void Describe(Fields&) override;
  static std::string Countdown(float seconds);  // "01:12:09", without days

private:
  void OnVideoCompleted(RVButton&, bool success);
  ShopProduct m_product;
  Ptr<AbstractStorePayment> m_payment;
  Ref<Image> m_rewardIcon, m_light, m_paymentIcon;
  Ref<Text> m_rewardDescription, m_paymentDescription, m_remainingTime;
  Ref<LocalizedText> m_rewardName;  // none: the picture says it
  Ref<SceneObject> m_label, m_freeContent, m_waitContent;
  Ref<Button> m_purchaseButton, m_freeButton;
  Ref<RVButton> m_rvButton;
  Ref<Sprite> m_shine;
  Ref<SoundData> m_rewardSound;
  Ref<CurrencyPin> m_gain;  // for what has no counter that would tell
};

}  // namespace game
