/*
 * Shows one event's condition on the home screen and keeps it current. Init subscribes to the
 * event, whose signals lead to RefreshState; ResolveWidgetState turns the event's state into a
 * widget state, and GetRemainingTimeForState supplies the countdown for it. The escape's widget
 * adds a hint balloon limited to once a day and chooses which screen a click opens. Drop undoes
 * the subscriptions before another event is taken or when the widget is destroyed.
 */
#include "game/liveops/LiveEventWidget.h"

#include "engine/base/Culture.h"
#include "engine/device/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LocalizedText.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/HintBalloonView.h"
#include "game/liveops/HoleEscapeScreen.h"
#include "game/ui/TimerView.h"
#include "game/ui/UIService.h"

namespace game {

// ---- Any event

void LiveEventWidget::Describe(Fields& f) {
  f(NAMED(m_unlockText));
  HomeScreenWidget::Describe(f);
}

void LiveEventWidget::Init(Ref<LiveEventInstance> event) {
  // Leaving the former event first keeps its signals from refreshing this widget once it shows
  // another.
  Drop();
  m_event = std::move(event);
  m_event->OnStateChanged.Add(this, &LiveEventWidget::OnEventStateChanged);
  m_event->AcknowledgeUpdated.Add(this, &LiveEventWidget::RefreshState);
  m_event->SchedulingChanged.Add(this, &LiveEventWidget::RefreshState);
  if (HasStarted()) RefreshState();
}

void LiveEventWidget::Drop() {
  if (m_event) {
    m_event->OnStateChanged.RemoveAll(this);
    m_event->AcknowledgeUpdated.RemoveAll(this);
    m_event->SchedulingChanged.RemoveAll(this);
  }
  m_event = nullptr;
}

void LiveEventWidget::OnDestroyed() {
  // Raised before Drop, so listeners still find the widget attached to its event.
  Gone.Raise();
  Drop();
  HomeScreenWidget::OnDestroyed();
}

std::string LiveEventWidget::ResolveWidgetState() const {
  if (!m_event || !m_event->ShouldShowWidget()) {
    LogChannels::UI.LogDebug("[LiveEventWidget] Resolving to Hidden state for widget " + object->name + " - ShouldShowWidget() is false");
    return BaseStates::Hidden;
  }
  switch (m_event->State()) {
    case LiveEventState::NotStarted:
      // An event that is announced borrows the cooldown look for its countdown;
      // GetRemainingTimeForState tells the two apart by the event's state.
      return m_event->CheckCanBeAnnounced() ? BaseStates::Cooldown : BaseStates::Hidden;
    case LiveEventState::Locked:
      return BaseStates::Locked;
    case LiveEventState::NotJoined:
      return BaseStates::Start;
    case LiveEventState::Running:
      return BaseStates::Active;
    case LiveEventState::Finished:
    case LiveEventState::WaitingAcknowledge:
      return m_event->HasPendingRewards() ? BaseStates::Claim : BaseStates::Ended;
    case LiveEventState::Cooldown:
      return BaseStates::Cooldown;
    case LiveEventState::Deactivated:
      return BaseStates::Ended;
    default:
      return BaseStates::Hidden;
  }
}

std::optional<Duration> LiveEventWidget::GetRemainingTimeForState(const std::string& state) {
  if (!m_event) return {};
  // An end at the latest date means no end, so no time is given, and SetState hides the timer.
  if (state == BaseStates::Active)
    return m_event->GetEndDate() < DateTime::Max() ? std::optional(m_event->GetRemainingTime()) : std::nullopt;
  if (state != BaseStates::Cooldown) return {};
  return m_event->State() == LiveEventState::NotStarted ? m_event->GetRemainingAnnouncementTime() : m_event->GetRemainingCooldownTime();
}

void LiveEventWidget::SetState(const std::string& state) {
  if (state == BaseStates::Locked && m_unlockText && m_event)
    m_unlockText->Show(m_unlockText->phrase, {m_event->GetUnlockConditionString()});
  HomeScreenWidget::SetState(state);
  // This follows the base call so that it has the last word on the timer.
  if (m_timerView && state == BaseStates::Active && !GetRemainingTimeForState(state)) m_timerView->object->SetActive(false);  // no end
}

// ---- The escape

void HoleEscapeWidget::Describe(Fields& f) {
  f(NAMED(m_hintBalloon));
  LiveEventWidget::Describe(f);
}

Ref<HoleEscapeEventInstance> HoleEscapeWidget::Escape() const { return m_event.As<HoleEscapeEventInstance>(); }

void HoleEscapeWidget::Init(Ref<LiveEventInstance> event) {
  // The base call sets m_event, which the balloon's check reads through Escape.
  LiveEventWidget::Init(std::move(event));
  TryShowHintBalloon();
}

void HoleEscapeWidget::OnEventStateChanged(LiveEventState, LiveEventState state) {
  RefreshState();
  if (state == LiveEventState::NotJoined)
    TryShowHintBalloon();
  else if (m_hintBalloon)
    m_hintBalloon->Hide(true);
}

// UTC and the invariant culture make the text independent of the device's region, so the day turns
// at midnight UTC.
static std::string Today() { return DateTime::UtcNow().Text("yyyy-MM-dd", Culture::Invariant()); }

void HoleEscapeWidget::TryShowHintBalloon() {
  const Ref<HoleEscapeEventInstance> escape = Escape();
  if (!m_hintBalloon || !escape || escape->State() != LiveEventState::NotJoined) return;
  if (Preferences::GetText(HintBalloonLastShownDateKey) == Today() || !HoleEscapeTimedNoAdsPerkRewardView::PerkIn(*escape)) return;
  // The day is used up only here, after the checks have passed; a visit without the perk leaves
  // the balloon for later.
  Preferences::Set(HintBalloonLastShownDateKey, Today());
  m_hintBalloon->Show(true);
}

void HoleEscapeWidget::DEBUG_ResetHintBalloonDailyFlag() {
  Preferences::Delete(HintBalloonLastShownDateKey);
  if (const Ref<HoleEscapeWidget> widget = FindFirst<HoleEscapeWidget>()) widget->TryShowHintBalloon();
}

void HoleEscapeWidget::OnWidgetClick() {
  // Comes before the checks, so a click dismisses the balloon even when no screen can open.
  if (m_hintBalloon) m_hintBalloon->Hide(true);
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  const Ref<HoleEscapeEventInstance> escape = Escape();
  if (!ui || !escape) return;
  switch (escape->State()) {
    case LiveEventState::Running:
      return ui->OpenScreen<HoleEscapeScreen>(HoleEscapeScreenParameters(escape, false), UILayer::Popups);
    case LiveEventState::WaitingAcknowledge:
      // Without rewards to claim this goes on to the info popup. Locked and Finished aren't
      // listed, so a click on them opens nothing.
      if (escape->HasPendingRewards()) return ui->OpenScreen<HoleEscapeRewardsPopup>(HoleEscapeParams(escape), UILayer::Popups);
      [[fallthrough]];
    case LiveEventState::NotStarted:
    case LiveEventState::NotJoined:
    case LiveEventState::Cooldown:
    case LiveEventState::Deactivated:
      return ui->OpenScreen<HoleEscapeInfoPopup>(HoleEscapeParams(escape), UILayer::Popups);
    default:
      return;
  }
}

}  // namespace game
