/*
 * Shows a browser promotion when a signal asks for it and sends another signal when it is over.
 * The bridge creates the promotion object, gives it the game's own popup and screens, and then
 * polls until the popup is gone or inactive. The banner runs the install and close buttons, and
 * both paths end by deactivating its object.
 */
#include "game/economy/GoogleChromePromotionBridge.h"

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/system/Brindle.h"
#include "game/ui/Links.h"
#include "game/ui/UIAnimator.h"
#include "sdk/GoogleChromePromotion.h"

namespace game {

using Bridge = GoogleChromePromotionBridge;
using Banner = HoleCustomGoogleChromePromotionBanner;

void Bridge::Describe(Fields& f) {
  f(NAMED(m_promotion))(NAMED(m_popup))(NAMED(m_promotionScreen))(NAMED(m_claimingRewardScreen))(NAMED(m_notDefaultBrowserScreen));
  f(NAMED(m_rewardScreen));
}

void Bridge::OnCreated() {
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<ShowGoogleChromePromotionSignal>(this, &Bridge::Show);
}

void Bridge::OnDestroyed() {
  // Ends a running Watch, which then returns without sending the closed signal.
  m_Cts.Cancel();
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<ShowGoogleChromePromotionSignal>(this, &Bridge::Show);
}

void Bridge::Show(const ShowGoogleChromePromotionSignal&) {
  sdk::GoogleChromePromotion::eventProperties.clear();
  const Ref<SceneObject> object = Instantiate(m_promotion, {.parent = transform});
  const Ref<sdk::GoogleChromePromotion> promotion = object->GetBelow<sdk::GoogleChromePromotion>(true);
  if (promotion) {
    // Removes the first child the template brought along, if there is one, before the game's popup
    // is added.
    if (!object->transform->Children().empty()) DestroyNow(object->transform->Children().front()->object);
    promotion->popup = Instantiate(m_popup, {.parent = object->transform});
    // Watch finds the popup by this name, so without it the promotion would count as closed at the
    // first check.
    promotion->popup->name = PopupName;
    promotion->popup->SetActive(false);
    promotion->promotionScreen = m_promotionScreen;
    promotion->claimingRewardScreen = m_claimingRewardScreen;
    promotion->notDefaultBrowserScreen = m_notDefaultBrowserScreen;
    promotion->rewardScreen = m_rewardScreen;
  } else {
    Log::Write(LogType::Error, "There is no promotion on " + object->name);
  }
  m_Cts.Renew();
  Start(Watch(object, m_Cts));
}

// Whoever asked waits for the signal, so it comes even when nothing could be shown.
Task<> Bridge::Watch(Ref<SceneObject> promotion, Token token) {
  // Looks the popup up afresh each time, because it or the whole promotion may be destroyed
  // between checks; either counts as closed.
  const auto isOpen = [&] {
    const Ref<Transform> popup = promotion ? promotion->transform->FindChild(PopupName) : Ref<Transform>();
    return popup && popup->object->IsActive();
  };
  // Waits before the first check, since the popup is created inactive and would otherwise be
  // reported closed at once. If no popup exists, the signal follows after a single delay of 0.1.
  do {
    if (co_await Quietly(Delay(0.1, Clock::Scaled, token))) co_return;
  } while (isOpen());
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<GoogleChromePromotionClosedSignal>();
}

// ---- The popup

void Banner::Describe(Fields& f) { f(NAMED(_installButton))(NAMED(_closeButton))(NAMED(_uiAnimatorBackground))(NAMED(_uiAnimatorContent)); }

void Banner::OnCreated() {
  // Hidden from the start, so that Show in OnStarted has something to reveal.
  for (const Ref<UIAnimator>& animator : {_uiAnimatorBackground, _uiAnimatorContent}) animator->Hide(true);
}

void Banner::OnStarted() {
  _closeButton->clicked.Add(this, [this] { Start(OnClose()); });
  _installButton->clicked.Add(this, &Banner::OnInstall);
  for (const Ref<UIAnimator>& animator : {_uiAnimatorBackground, _uiAnimatorContent}) animator->Show();
}

Task<> Banner::OnClose() {
  _uiAnimatorContent->Hide();
  // Only the background is awaited. A content animation that takes longer would be cut off when
  // the object is deactivated.
  co_await _uiAnimatorBackground->HideAsync();
  // The banner may have been destroyed during the wait.
  if (IsAlive()) object->SetActive(false);
}

void Banner::OnInstall() {
  Preferences::Set(PLAYER_PREF_CLICKED_ON_INSTALL, 1);
  if (const auto promotion = FindFirst<sdk::GoogleChromePromotion>())
    promotion->state = sdk::GoogleChromePromotion::State::DisplayPromotionScreen;
  const std::string link = Brindle::GetItemOrDefault<GoogleChromePromotionConfig>()->downloadLink;
  // Any other link is not opened, but the click stays recorded and the banner still closes, here
  // without the hiding animation.
  if (link.starts_with("https://")) Links::Open(link);  // it comes from outside
  object->SetActive(false);
}

void TessalyChromePromotionConfig::Describe(Fields& f) { f(NAMED(ChromePromotionFirst)); }

void GoogleChromePromotionConfig::Describe(Fields& f) { f(NAMED(downloadLink)); }

}  // namespace game
