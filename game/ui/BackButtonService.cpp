/*
 * Turns a press of the back key into at most one action: a click on a button marked for it, or
 * else what the current screen asks for, or else the default. The key is looked for on each engine
 * update. A hold, a showing ad or a blocked interface stops the action, though the press is still
 * announced.
 */
#include "game/ui/BackButtonService.h"

#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/ui/Button.h"
#include "game/ui/ExitGameConfirmationPopup.h"
#include "game/ui/UIService.h"
#include "sdk/AdsManager.h"

namespace game {

BackButtonService::BackButtonService(Ptr<UIService> uiService, Ptr<EngineEventsService> engineEventsService)
    : m_uiService(std::move(uiService)), m_engineEventsService(std::move(engineEventsService)) {
  m_engineEventsService->OnUpdate.Add(this, &BackButtonService::OnUpdate);
}

void BackButtonService::Dispose() {
  // Null after a first Dispose(), so a second one does no harm.
  if (m_engineEventsService) m_engineEventsService->OnUpdate.RemoveAll(this);
  m_uiService = nullptr;
  m_engineEventsService = nullptr;
}

static bool IsAdShowing() {
  using Ads = sdk::AdsManager;
  return Ads::Interstitial.IsShowing() || Ads::RewardedVideo.IsShowing() || Ads::RewardedInterstitialVideo.IsShowing() ||
         Ads::AppOpen.IsShowing();
}

bool BackButtonService::CanProcess() const { return IsBackButtonEnabled() && !IsAdShowing() && !m_uiService->IsUIBlocked(); }

void BackButtonService::OnUpdate() {
  if (!Input::WentDown(Key::Escape)) return;
  OnBackButtonPressed.Raise();
  if (!CanProcess()) return;
  // A press that a marked button takes never reaches the screen, not even as a notification.
  if (const Ref<BackKeyButton> inFront = FindFirst<BackKeyButton>()) return inFront->Get<Button>()->Click();
  const Ref<IUIScreen> screen = m_uiService->CurrentScreen;
  if (!screen) return Perform(DefaultBackButtonAction, {});
  screen->NotifyBackButtonPressed();
  Perform(screen->BackButtonAction(), screen);
}

void BackButtonService::Perform(BackButtonAction action, Ref<IUIScreen> screen) {
  // Checked again because the screen's notification in between may have taken a hold or blocked
  // the interface.
  if (!CanProcess()) return;
  switch (action) {
    case BackButtonAction::None:
    case BackButtonAction::Custom:
      return;
    case BackButtonAction::CloseScreen:
      if (screen && screen->IsReady()) m_uiService->CloseScreen(screen);
      return;
    case BackButtonAction::CloseScreenOrExitGame:
      // Closes the screen only if another lies in the background; otherwise the player is asked
      // about leaving the game.
      return screen && m_uiService->FindFirstScreenInBackground() ? Perform(BackButtonAction::CloseScreen, screen)
                                                                  : Perform(BackButtonAction::ExitGame, {});
    case BackButtonAction::ExitGame:
      return m_uiService->OpenScreen<ExitGameConfirmationPopup>(UILayer::System);
  }
  throw Error(Format("Back button action '{0}' is not implemented or supported.", int(action)));
}

}  // namespace game
