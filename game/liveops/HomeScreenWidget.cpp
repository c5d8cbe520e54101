/*
 * Turns the state name a subclass resolves into what the home screen shows: the toggle's look,
 * whether the object is active, and the optional countdown. The start, a later enabling, a
 * finished timer and a tap all lead to RefreshState, which resolves the state anew.
 */
#include "game/liveops/HomeScreenWidget.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/ui/TimerView.h"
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
  // Before OnStarted has run, the first refresh is left to it.
  if (m_hasStarted) RefreshState();
}

void HomeScreenWidget::OnStarted() {
  // Starting from Hidden makes the first visible state count as an appearance, which SetState
  // reports.
  SetState(BaseStates::Hidden);
  RefreshState();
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
  if (!m_stateToggle->HasState(state))
    return LogChannels::UI.LogError(Format("[HomeScreenWidget] Trying to set invalid state '{0}' on widget '{1}'", state, object->name));
  // This test and isNew read the old state from the toggle, so both must come before it is
  // switched.
  if (State() == BaseStates::Hidden && state != BaseStates::Hidden && !TrackingId().empty())
    AnalyticsController::TrackHomeWidgetShow(TrackingId());
  const bool isNew = State() != state;
  m_stateToggle->SetState(state);
  object->SetActive(state != BaseStates::Hidden);
  if (!m_timerView) return;
  // A state with a time restarts the countdown on every refresh, even if the state is unchanged.
  if (const std::optional<Duration> time = GetRemainingTimeForState(state))
    m_timerView->StartTimer(*time);
  else if (isNew || m_timerView->IsRunning())
    m_timerView->EndTimer(false);
}

void HomeScreenWidget::OnWidgetButtonClick() {
  if (!TrackingId().empty()) AnalyticsController::TrackHomeWidgetTap(TrackingId());
  // The tap may change what the state resolves to, so the refresh follows it.
  OnWidgetClick();
  RefreshState();
}

}  // namespace game
