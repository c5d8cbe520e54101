/*
 * Keeps a home button in step with its feature: a subclass resolves a state by name, SetState
 * shows it, and a tap or a finished timer has it resolved again. Signals announce creation and
 * destruction, while the click and timer handlers are attached from OnEnabled to OnDisabled.
 * Hidden switches the whole object off, so news that should bring a widget back has to reach it
 * from outside, as Changed does for the daily gifts.
 */
#include "game/home/HomeScreenWidget.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/economy/DailyRewardsPopup.h"
#include "game/economy/DailyRewardsService.h"
#include "game/home/GameModesHub.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/TimerView.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void HomeScreenWidget::Describe(Fields& f) { f(NAMED(m_stateToggle))(NAMED(m_widgetButton))(NAMED(m_timerView)); }
const std::string& HomeScreenWidget::State() const { return m_stateToggle->CurrentState(); }

void HomeScreenWidget::OnCreated() {
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<WidgetInstantiatedSignal>(this);
}

void HomeScreenWidget::OnEnabled() {
  m_widgetButton->clicked.Add(this, &HomeScreenWidget::OnWidgetButtonClick);
  if (m_timerView) m_timerView->OnTimerFinished.Add(this, &HomeScreenWidget::OnTimerFinished);
  // Until OnStarted has run, the first refresh is left to it. Later the state may have gone stale
  // while the widget was off.
  if (m_hasStarted) RefreshState();
}

void HomeScreenWidget::OnStarted() {
  // Starting from Hidden makes the first visible state count as an appearance in SetState,
  // whatever the toggle stood at before.
  SetState(BaseStates::Hidden);
  RefreshState();
  // Set last, so that an OnEnabled caused by the two calls above doesn't refresh a second time.
  m_hasStarted = true;
}

void HomeScreenWidget::OnDisabled() {
  m_widgetButton->clicked.Remove(this, &HomeScreenWidget::OnWidgetButtonClick);
  if (m_timerView) m_timerView->OnTimerFinished.Remove(this, &HomeScreenWidget::OnTimerFinished);
}

void HomeScreenWidget::OnDestroyed() {
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<WidgetDestroyedSignal>(this);
}

void HomeScreenWidget::SetState(const std::string& state) {
  // An unknown name leaves the toggle, the object and the timer as they were.
  if (!m_stateToggle->HasState(state))
    return LogChannels::UI.LogError(Format("[HomeScreenWidget] Trying to set invalid state '{0}' on widget '{1}'", state, object->name));
  // Has to come before the toggle changes, because State() reads the toggle. Hidden to Claim is
  // reported, Claim to Cooldown isn't.
  if (State() == BaseStates::Hidden && state != BaseStates::Hidden && !TrackingId().empty())
    AnalyticsController::TrackHomeWidgetShow(TrackingId());
  const bool isNew = State() != state;
  m_stateToggle->SetState(state);
  object->SetActive(state != BaseStates::Hidden);
  if (!m_timerView) return;
  // A state with a time starts the timer anew at each refresh, even if the state stays the same.
  // One without a time, such as Claim after Cooldown, ends what is still running.
  if (const std::optional<Duration> time = GetRemainingTimeForState(state))
    m_timerView->StartTimer(*time);
  else if (isNew || m_timerView->IsRunning())
    m_timerView->EndTimer(false);
}

void HomeScreenWidget::OnWidgetButtonClick() {
  if (!TrackingId().empty()) AnalyticsController::TrackHomeWidgetTap(TrackingId());
  OnWidgetClick();
  RefreshState();
}

// ---- Daily gifts

static Ptr<DailyRewardsService> DailyGifts() {
  Ptr<DailyRewardsService> service;
  ServiceLocator::TryGetSceneService(service);
  return service;
}

void DailyRewardsWidget::OnCreated() {
  // The base version sends WidgetInstantiatedSignal, so an override that leaves it out goes
  // unannounced.
  HomeScreenWidget::OnCreated();
  if (const auto gifts = DailyGifts()) gifts->Changed.Add(this, &DailyRewardsWidget::RefreshState);  // also while it is hidden
}

std::string DailyRewardsWidget::ResolveWidgetState() const {
  const auto gifts = DailyGifts();
  if (!gifts || !gifts->IsActive()) return BaseStates::Hidden;
  return gifts->HasAnyUnclaimedRewards() ? BaseStates::Claim : BaseStates::Cooldown;
}

std::optional<Duration> DailyRewardsWidget::GetRemainingTimeForState(const std::string&) {
  const auto gifts = DailyGifts();
  // The state passed in isn't looked at: an unclaimed gift means Claim, which has no countdown.
  if (!gifts || gifts->HasAnyUnclaimedRewards()) return {};
  return gifts->GetTimeTillNext();
}

void DailyRewardsWidget::OnWidgetClick() { ServiceLocator::Global()->Get<UIService>()->OpenScreen<DailyRewardsPopup>(UILayer::Popups); }

// ---- Other kinds of matches

std::string GameModesHubWidget::ResolveWidgetState() const {
  return GameModesHubConfig::ShouldShow() ? BaseStates::Active : BaseStates::Hidden;
}

void GameModesHubWidget::OnWidgetClick() {
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->OpenScreen<GameModesHubPopup>(UILayer::Popups);
}

}  // namespace game
