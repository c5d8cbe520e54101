#include "game/home/HomeManager.h"

#include "game/app/App.h"
#include "game/app/SessionService.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/core/LogChannels.h"
#include "game/publisher/AdManager.h"
#include "game/publisher/AnalyticsController.h"
#include "game/ui/IUITransitionService.h"

namespace game {

void HomeManager::OnStarted() {
  LogChannels::Debug.LogTimedDebug("HomeManager: Start_0");
  m_servicesInstaller->InstallServices();
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  if (Ptr<SessionService> session; services->TryGet(session)) ++session->HomeSceneViewsThisSession;
  services->Get<SimpleApplicationStateService>()->SetState(ApplicationState::Home);
  const Ptr<IUITransitionService> clouds = services->Get<IUITransitionService>();
  if (clouds->IsShown()) clouds->Hide([] { Brindle::OnGameInteractable(); }, TransitionReason::Home);
  AdManager::ShowGDPRBanner();
  AnalyticsController::MainView();
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Menu, "Home");
  IsInitialized = true;
  OnInitialized.Raise();
  LogChannels::Debug.LogTimedDebug("HomeManager: Start_1");
}

void HomeManager::Play(bool startBigger) {
  if (const Ref<App> app = App::Instance()) app->BigStart.Enabled = startBigger;
  if (Ptr<SimpleApplicationStateService> state; ServiceLocator::Global()->TryGet(state)) state->TryStartGame();
}

void HomeManager::Describe(Fields& fields) { fields(NAMED(m_servicesInstaller)).Operation<&HomeManager::Play>("Play"); }

}  // namespace game
