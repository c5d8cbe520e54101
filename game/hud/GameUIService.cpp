#include "game/hud/GameUIService.h"

#include "game/meta/RevengeService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/GameStateController.h"
#include "game/system/ShellConfigs.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIScreenPreloaderService.h"
#include "game/ui/UIService.h"

namespace game {

GameUIService::GameUIService(Ptr<UIService> ui, Ptr<UIScreenPreloaderService> preloader, Ptr<IUITransitionService> transition,
                             Ptr<SimpleGameStateService> state, Ptr<AdsService> ads, Ptr<SceneLoaderService> loader)
    : m_uiService(std::move(ui)),
      m_preloader(std::move(preloader)),
      m_transition(std::move(transition)),
      m_gameStateService(std::move(state)),
      m_adsService(std::move(ads)),
      m_sceneLoaderService(std::move(loader)) {}

void GameUIService::ShowTransitionAndGoHome(std::optional<AdsService::InterstitialType> interstitial) {
  m_interstitial = interstitial;
  const auto next = [self = Ptr<GameUIService>(this)] { self->OnTransitionShown(); };
  if (m_transition)
    m_transition->Show(next, TransitionReason::Home);
  else
    next();
}

void GameUIService::OnTransitionShown() {
  if (m_uiService) m_uiService->ClearAllScreens();
  if (m_preloader) Start(m_preloader->PreloadScreens());
  if (m_interstitial && m_adsService)
    m_adsService->ShowInterstitial([self = Ptr<GameUIService>(this)](bool) { self->LoadHomeScene(); }, *m_interstitial);
  else
    LoadHomeScene();
  OptimizationCustomEventTrackerWrapper::TrackViewExit(OptimizationCustomEventTrackerWrapper::POST_GAME_VIEW);
}

void GameUIService::LoadHomeScene() {
  const Ref<GameStateController> state = GameStateController::Instance();
  if (state && ABTestLoader::GetRemoteConfig<KelmhouseConfig>()->CurrencyBar) state->SetCurrentState(GameStateLegacy::Loading);
  if (m_gameStateService) m_gameStateService->SetState(GameState::Exited);
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Loading);
  if (m_sceneLoaderService) Start(m_sceneLoaderService->LoadHomeScene());
}

}  // namespace game
