#pragma once
#include "engine/base/Task.h"
#include "engine/base/Token.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "game/system/RemoteConfig.h"

namespace game {

class UIAnimator;

struct TessalyChromePromotionConfig : RemoteConfig {
  bool ChromePromotionFirst = false;  // before the game's own offers
  void Describe(Fields&) override;
};

struct GoogleChromePromotionConfig : RemoteConfig {
  std::string downloadLink;
  void Describe(Fields&) override;
};

// Shows the publisher's invitation to another browser in the game's own look, when a signal asks for it, and tells when it is gone.
class GoogleChromePromotionBridge : public Component {
public:
  void Describe(Fields&) override;

private:
  static constexpr const char* PopupName = "GoogleChromePromotionPopup";
  void OnCreated() override;
  void OnDestroyed() override;
  void Show(const struct ShowGoogleChromePromotionSignal&);
  Task<> Watch(Ref<SceneObject> promotion, Token);
  Ref<SceneObject> m_promotion, m_popup, m_promotionScreen, m_claimingRewardScreen, m_notDefaultBrowserScreen, m_rewardScreen;  // templates
  CancelSource m_Cts;
};

class HoleCustomGoogleChromePromotionBanner : public Component {
public:
  static constexpr const char* PLAYER_PREF_CLICKED_ON_INSTALL = "Quenzo.Brindle.Ads.GoogleChromePromotion.ClickedOnInstall";
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnStarted() override;
  void OnInstall();
  Task<> OnClose();
  Ref<Button> _installButton, _closeButton;
  Ref<UIAnimator> _uiAnimatorBackground, _uiAnimatorContent;
};

}  // namespace game
