#include "game/app/CloudTransitionService.h"

#include "engine/render/Curtain.h"
#include "engine/scene/Scene.h"
#include "game/app/CloudTransitionParticle.h"
#include "game/core/GameModeParameters.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/levels/GameModeManager.h"
#include "game/match/BaseGameManager.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/BackgroundLoadingService.h"
#include "game/ui/BackButtonService.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace game {

Ref<CloudTransitionService> CloudTransitionService::Instantiate(Ref<CloudTransitionService> cloudTransitionService,
                                                                Ptr<UIService> uiService) {
  const Ref<CloudTransitionService> copy =
      engine::Instantiate(cloudTransitionService, {.parent = uiService->UIRoot->GetLayerRoot(UILayer::Overlay)});
  copy->m_uiService = std::move(uiService);
  return copy;
}

void CloudTransitionService::OnCreated() {
  _particles = object->GetAllBelow<CloudTransitionParticle>(true);
  for (const Ref<CloudTransitionParticle>& particle : _particles) particle->Setup(_appearDuration, _disappearDuration);
}

static void Warn(const char* text) { Log::Write(LogType::Warning, text); }

static void Apply(BackgroundLoadingProfile profile) {
  if (const auto loading = ServiceLocator::FindGlobal<BackgroundLoadingService>()) loading->ApplyBackgroundLoadingProfile(profile);
}

void CloudTransitionService::Show(std::function<void()> onTransitionShown, TransitionReason transitionReason, bool autoComplete,
                                  BackgroundLoadingProfile onShown) {
  if (_isTransitioning) return Warn("Transition is already in progress");
  if (_isShown) return Warn("Transition is already shown");
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Loading);
  AnalyticsController::StartTrackCustomPerformance(CustomPerformanceTrackingType::CloudAnimationIn, Scenes::Active()->name, "cloudsin");
  _onTransitionShown = std::move(onTransitionShown);
  _onTransitionCompleted.clear();
  _autoComplete = autoComplete;
  _isTransitioning = true;
  _backgroundLoadingProfileOnShown = onShown;
  TransitionStarted.Raise(transitionReason);
  m_uiService->BlockUI(true, "Cloud Transition");
  m_touchCatcher->SetActive(true);  // the block ends with the first screen that opens behind the clouds
  if (const auto backButton = ServiceLocator::FindGlobal<BackButtonService>()) backButton->Hold(*this);
  transform->SetSiblingIndex(transform->Parent()->ChildCount());
  for (const Ref<CloudTransitionParticle>& particle : _particles) particle->Appear();
  Tween::Wait(_appearDuration, {.owner = this, .onComplete = [this, transitionReason] { OnShown(transitionReason); }});
}

void CloudTransitionService::ShowTip(TransitionReason reason) {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  const Ref<GameModeParameters> next =
      reason == TransitionReason::GameStart && modes ? modes->GetMode(modes->CurrentGameMode()) : Ref<GameModeParameters>();
  m_tipTitle->object->SetActive(next && !next->loadingTitle.empty());
  if (next) m_tipTitle->Show(next->loadingTitle);
  m_tipText->Show(next && !next->loadingDescription.empty() ? next->loadingDescription : BaseGameManager::GetRandomTips(false));
  CanvasGroupExtensions::Fade(*m_tip, 1, {}, 0.2f);
}

void CloudTransitionService::OnShown(TransitionReason reason) {
  _isShown = true;
  Curtain::closed = transform;
  if (const auto state = ServiceLocator::FindGlobal<SimpleApplicationStateService>()) state->SetState(ApplicationState::Loading);
  AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType::CloudAnimationIn);
  if (!_autoComplete) ShowTip(reason);
  if (const auto callback = std::exchange(_onTransitionShown, {})) Guard("onTransitionShown", callback);
  Apply(_backgroundLoadingProfileOnShown);
  if (_autoComplete) Hide({}, reason);
}

void CloudTransitionService::Hide(std::function<void()> onTransitionCompleted, TransitionReason transitionReason,
                                  BackgroundLoadingProfile profile) {
  if (!_isShown) return Warn("Transition is not shown");
  Apply(profile);
  if (onTransitionCompleted) _onTransitionCompleted.push_back(std::move(onTransitionCompleted));
  if (std::exchange(_isLeaving, true)) return;
  Curtain::closed = nullptr;
  AnalyticsController::StartTrackCustomPerformance(CustomPerformanceTrackingType::CloudAnimationOut, Scenes::Active()->name, "cloudsout");
  CanvasGroupExtensions::Fade(*m_tip, 0, {}, 0.15f);
  for (const Ref<CloudTransitionParticle>& particle : _particles) particle->Disappear();
  Tween::Wait(_disappearDuration, {.owner = this, .onComplete = [this, transitionReason] { OnCompleted(transitionReason); }});
  TransitionHidden.Raise(transitionReason);
}

void CloudTransitionService::OnCompleted(TransitionReason reason) {
  m_uiService->BlockUI(false, "Cloud Transition");
  m_touchCatcher->SetActive(false);
  if (const auto backButton = ServiceLocator::FindGlobal<BackButtonService>()) backButton->Release(*this);
  for (const auto& callback : std::exchange(_onTransitionCompleted, {})) Guard("onTransitionCompleted", callback);
  TransitionEnded.Raise(reason);
  _isTransitioning = _isShown = _isLeaving = false;
  AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType::CloudAnimationOut);
  LogChannels::Debug.LogTimedDebug("CloudTransition: OnCompleted");
}

void CloudTransitionService::Execute(std::function<void()> onTransitionShown, std::function<void()> onTransitionCompleted,
                                     TransitionReason transitionReason) {
  const bool isAccepted = !_isTransitioning && !_isShown;
  Show(std::move(onTransitionShown), transitionReason, true);
  if (isAccepted && onTransitionCompleted) _onTransitionCompleted.push_back(std::move(onTransitionCompleted));
}

void CloudTransitionService::OnResized() {  // the clouds are set for one shape of window, and cover any other
  const Vec2 size = Rectangle().Size() / m_curtain->Size();
  m_curtain->SetLocalScale(Vec3(std::max(size.x, size.y)));
}

void CloudTransitionService::Describe(Fields& fields) {
  fields(NAMED(_appearDuration))(NAMED(_disappearDuration))(NAMED(m_curtain))(NAMED(m_tip))(NAMED(m_tipTitle))(NAMED(m_tipText))(
      NAMED(m_touchCatcher));
}

}  // namespace game
