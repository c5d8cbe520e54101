/*
 * Keeps a button on the home screen in step with its tournament. OnFrame calls UpdateState once in
 * each new second; that takes the state from the scheduler's record or, where there is none, from
 * today's list of ids. The derived button is told to redraw only when the state differs from
 * m_currentEventState, while its clock and rank are brought up to date each time. ForgetState
 * empties that memory, which forces a full redraw at the next update. A click judges the state
 * afresh and either opens the popup or just gives a thump.
 */
#include "game/liveops/LiveOpsDailyEventButton.h"

#include "engine/base/Json.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/feel/HapticFeedback.h"
#include "game/liveops/LiveOpsEventPopup.h"
#include "game/liveops/WeeklyEventsController.h"
#include "game/player/GameData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/Brindle.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

void LiveOpsDailyEventButtonBase::Describe(Fields& f) {
  f("eventVariant", m_eventIdentifier.Variant)(NAMED(m_parent))(NAMED(m_widgetButton))(NAMED(m_burstParticleParentTransform));
  f(NAMED(m_burstParticle))(NAMED(m_flyingParticleParentTransform))(NAMED(m_flyingParticle))(NAMED(m_panelCanvas));
}

// Collect-Chicken becomes live_ops_daily_event_widget_collect-chicken.
std::string LiveOpsDailyEventButtonBase::TrackingId() const { return "live_ops_daily_event_widget_" + ToLower(m_eventIdentifier.Text()); }

void LiveOpsDailyEventButtonBase::OnStarted() {
  m_hasStarted = true;
  m_scheduler = LiveOpsEventScheduler::Instance();
  InitializeVisuals();
  // Carries out what SetActive was told before the start, when it could do no more than remember
  // it.
  SetActive(m_isActive);
  // A new list of ids may turn ReadyToStart into InCooldown or back, and UpdateState doesn't look
  // at the list again while one of the two is remembered.
  WeeklyEventsController::OnCacheUpdated().Add(this, &LiveOpsDailyEventButtonBase::ForgetState);
}

void LiveOpsDailyEventButtonBase::SetActive(bool active) {
  m_isActive = active;
  if (!m_hasStarted) return;
  // Asked before the object is switched on below, so that a button already shown isn't counted as
  // shown again.
  if (active && !object->IsActiveSelf()) AnalyticsController::TrackHomeWidgetShow(TrackingId());
  // Comes before SetEnabled, so that the UpdateState in OnEnabled finds nothing remembered and
  // draws everything.
  ForgetState();
  SetEnabled(active);
  if (m_parent) m_parent->SetActive(active);
  object->SetActive(active);
}

void LiveOpsDailyEventButtonBase::OnEnabled() {
  m_widgetButton->clicked.Add(this, &LiveOpsDailyEventButtonBase::OnWidgetButtonClick);
  UpdateState();
}
void LiveOpsDailyEventButtonBase::OnDisabled() { m_widgetButton->clicked.Remove(this, &LiveOpsDailyEventButtonBase::OnWidgetButtonClick); }

void LiveOpsDailyEventButtonBase::OnDestroyed() { WeeklyEventsController::OnCacheUpdated().RemoveAll(this); }

void LiveOpsDailyEventButtonBase::OnFrame() {
  if (!m_scheduler || !m_scheduler->LiveOpsEventActive()) return;
  // The division drops fractions: 10.2 and 10.9 seconds both give 10, so the later of those frames
  // does nothing.
  const int64_t second = m_scheduler->TimeService()->CurrentDateTimeUtc().Ticks() / Duration::FromSeconds(1).ticks;
  if (second != std::exchange(m_lastSecondUpdate, second)) UpdateState();
}

// Both branches leave m_currentEventState filled, which the last line relies on. Without a
// scheduler or a config nothing is touched.
void LiveOpsDailyEventButtonBase::UpdateState() {
  const LiveOpsEventConfigPtr config = m_scheduler ? EventConfig() : nullptr;
  if (!config) return;
  LiveOpsEventDataPtr data;
  if (m_scheduler->TryGetEventDataFor(*config, data)) {
    if (m_currentEventState != data->CurrentState()) {
      m_currentEventState = data->CurrentState();
      UpdateVisualState(*m_currentEventState, data.get(), m_scheduler->LocalPlayerRank(*data));
    }
  } else {
    data = nullptr;
    // Without a record just these two states are possible. One left over from an earlier record,
    // such as Collected, is replaced here; once one of the two is set it stays until ForgetState
    // or a new record.
    if (m_currentEventState != State::ReadyToStart && m_currentEventState != State::InCooldown) {
      const auto& today = WeeklyEventsController::TodayEventIds();
      const bool isToday = today && std::find(today->begin(), today->end(), config->EventId()) != today->end();
      m_currentEventState = isToday ? State::ReadyToStart : State::InCooldown;
      // No one takes part yet, so there is no data and the rank is -1.
      UpdateVisualState(*m_currentEventState, nullptr, -1);
    }
  }
  UpdateTimeDependentVisuals(*m_currentEventState, data.get());
}

std::string LiveOpsDailyEventButtonBase::GetFormattedTimeText(double totalSeconds) {
  using Utils = TimeFormattingUtils;
  return Utils::FormatTime(totalSeconds, Utils::Format::DigitsPadWithZeros, 3, Utils::Precision::Hours);
}

void LiveOpsDailyEventButtonBase::OnWidgetButtonClick() {
  AnalyticsController::TrackHomeWidgetTap(TrackingId());
  LiveOpsEventDataPtr data;
  const LiveOpsEventConfigPtr config = EventConfig();
  if (!config) return;
  const bool hasData = m_scheduler && m_scheduler->TryGetEventDataFor(*config, data);
  // The record is preferred to the remembered state, which can be up to a second old.
  const std::optional<State> state = hasData ? data->CurrentState() : m_currentEventState;
  if (state == State::Collected || state == State::InCooldown) return HapticFeedback::TriggerHaptic(HapticForce::Heavy);
  if (state == State::InProgress) TrackLiveOpsEventLeaderboard();
  ShowPopup();
}

// Needs a valid config; OnWidgetButtonClick gets here only after it has found one.
void LiveOpsDailyEventButtonBase::TrackLiveOpsEventLeaderboard() {
  Brindle::TrackCustomEvent("live_ops_event_leaderboard", {{"event_name", EventConfig()->EventId()}}, "custom");
}

void LiveOpsDailyEventButtonBase::ShowPopup() {
  ToggleNotificationBadge(false);
  if (const auto ui = ServiceLocator::FindGlobal<UIService>())
    ui->OpenScreen<LiveOpsEventPopup>(LiveOpsEventPopupParams{{}, EventConfig()}, UILayer::Popups);
}

// Lifts the panel by its own sorting and lets touches pass while things fly into it. StopAnimation
// undoes both.
void LiveOpsDailyEventButtonBase::SetupAnimation() {
  m_panelCanvas->overrideSorting = true;
  m_panelCanvas->catchesTouch = false;
}
void LiveOpsDailyEventButtonBase::StartAnimation(Vec3 position) {
  m_burstParticleParentTransform->SetPosition(position);
  m_flyingParticleParentTransform->SetPosition(position);
  m_burstParticle->Play();
  m_flyingParticle->Play();
}
void LiveOpsDailyEventButtonBase::StopAnimation() {
  m_panelCanvas->overrideSorting = false;
  m_panelCanvas->catchesTouch = true;
}
// Unlike StopAnimation, which lets the particles play out, this halts them as well.
void LiveOpsDailyEventButtonBase::KillAnimation() {
  StopAnimation();
  m_burstParticle->Stop();
  m_flyingParticle->Stop();
}

// ---- What it shows

void LiveOpsDailyEventButton::Describe(Fields& f) {
  f(NAMED(_canvas))(NAMED(_alertCanvas))(NAMED(_rankCanvas))(NAMED(_rankText))(NAMED(_cooldownCanvas))(NAMED(_cooldownText));
  f(NAMED(_startCanvas))(NAMED(_inProgressCanvas))(NAMED(_inProgressText))(NAMED(_finishedCanvas));
  LiveOpsDailyEventButtonBase::Describe(f);
}

static void Show(const Ref<CanvasGroup>& group, bool shown, float duration = 0.175f) {
  CanvasGroupExtensions::Fade(*group, shown ? 1 : 0, {}, duration);
}

void LiveOpsDailyEventButton::InitializeVisuals() {
  // With a duration of 0 there is no fade, so the first real state doesn't start from a mixture of
  // all panels.
  for (const auto& group : {_cooldownCanvas, _startCanvas, _inProgressCanvas, _finishedCanvas, _rankCanvas}) Show(group, false, 0);
  ToggleNotificationBadge(false);
}

void LiveOpsDailyEventButton::UpdateVisualState(State state, LiveOpsEventData*, int rank) {
  const bool isRunning = state == State::InProgress, isFinished = state == State::Finished;
  Show(_cooldownCanvas, state == State::Collected || state == State::InCooldown);
  Show(_startCanvas, state == State::ReadyToStart);
  Show(_inProgressCanvas, isRunning);
  Show(_finishedCanvas, isFinished);
  Show(_rankCanvas, isRunning || isFinished);
  // The badge calls for attention when a result waits, or when a tournament can be joined that the
  // player hasn't seen yet.
  ToggleNotificationBadge(isFinished || (state == State::ReadyToStart && !GameData::IsLiveOpsEventSeen(EventIdentifier().Text())));
  // For a tournament without a record this writes -1, but _rankCanvas is faded out in those
  // states.
  _rankText->Show(RANK_KEY, {NumberFormattingUtils::FormatNumber(rank, 0, false)});
}

void LiveOpsDailyEventButton::UpdateTimeDependentVisuals(State state, LiveOpsEventData* data) {
  if (state == State::InProgress && data) {
    // The end may have passed before the state changes to Finished; the clock then stands at zero
    // instead of going below it.
    _inProgressText->text = GetFormattedTimeText(std::max(m_scheduler->TimeLeftFor(*data).Seconds(), 0.));
    // Rivals can overtake the player without any change of state, so the rank is written here too
    // and not just in UpdateVisualState.
    _rankText->Show(RANK_KEY, {NumberFormattingUtils::FormatNumber(m_scheduler->LocalPlayerRank(*data), 0, false)});
  }
  if (state == State::Collected || state == State::InCooldown)
    _cooldownText->text = GetFormattedTimeText(m_scheduler->CooldownLeftFor(*EventConfig()).Seconds());
}

void LiveOpsDailyEventButton::ToggleNotificationBadge(bool show) { Show(_alertCanvas, show); }

}  // namespace game
