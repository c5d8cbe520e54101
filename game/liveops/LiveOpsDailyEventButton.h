/*
 * Splits a home button into a base that follows the tournament, takes clicks and tracks them, and
 * a derived class that draws. The base calls InitializeVisuals at the start, UpdateVisualState
 * when the state changes and UpdateTimeDependentVisuals at each update, so a new look needs just
 * those hooks and the badge.
 */
#pragma once
#include <optional>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/UIParticles.h"
#include "game/liveops/LiveOpsEventScheduler.h"

namespace game {

// The way to one tournament from home. It follows its tournament once a second.
class LiveOpsDailyEventButtonBase : public UIComponent {
public:
  static constexpr const char* RANK_KEY = "TXT_LIVE_OPS_WIDGET_RANK";
  LiveOpsEventIdentifier EventIdentifier() const { return m_eventIdentifier; }
  // Looked up anew at each call and null when there is no usable config, so the result is to be
  // checked before use.
  LiveOpsEventConfigPtr EventConfig() const { return LiveOpsConfig::Instance().TryGetConfigFor(m_eventIdentifier.Text()); }
  std::string TrackingId() const;
  bool Active() const { return m_isActive; }
  void SetActive(bool active);  // from its first frame on
  void UpdateState();
  static std::string GetFormattedTimeText(double totalSeconds);
  void ShowPopup(), TrackLiveOpsEventLeaderboard();
  void SetupAnimation();               // in front of all else
  void StartAnimation(Vec3 position);  // things fly from there into it
  void StopAnimation(), KillAnimation();
  void OnWidgetButtonClick();
  void Describe(Fields&) override;

protected:
  using State = LiveOpsEventData::State;
  virtual void InitializeVisuals() = 0;
  // The rank is -1 when there is no data.
  virtual void UpdateVisualState(State, LiveOpsEventData* /*none: nobody takes part*/, int rank) = 0;
  virtual void UpdateTimeDependentVisuals(State, LiveOpsEventData*) = 0;
  virtual void ToggleNotificationBadge(bool show) = 0;
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnFrame() override;
  // Null until OnStarted; UpdateState does nothing as long as it is.
  Ref<LiveOpsEventScheduler> m_scheduler;

private:
  void ForgetState() { m_currentEventState.reset(); }
  // The type is set to Collect here, and Describe fills in the variant alone.
  LiveOpsEventIdentifier m_eventIdentifier{LiveOpsEventType::Collect, {}};
  Ref<SceneObject> m_parent;
  Ref<Button> m_widgetButton;
  Ref<Transform> m_burstParticleParentTransform, m_flyingParticleParentTransform;
  Ref<UIParticles> m_burstParticle, m_flyingParticle;
  Ref<Canvas> m_panelCanvas;
  // Until m_hasStarted is set, SetActive changes nothing but m_isActive.
  bool m_hasStarted = false, m_isActive = false;
  // No real second is -1, so the first frame with an active schedule updates.
  int64_t m_lastSecondUpdate = -1;
  // Empty means that nothing valid is shown and the next update draws all.
  std::optional<State> m_currentEventState;  // that is shown
};

class LiveOpsDailyEventButton : public LiveOpsDailyEventButtonBase {
public:
  void Describe(Fields&) override;

private:
  void InitializeVisuals() override;
  void UpdateVisualState(State, LiveOpsEventData*, int rank) override;
  void UpdateTimeDependentVisuals(State, LiveOpsEventData*) override;
  void ToggleNotificationBadge(bool show) override;
  Ref<CanvasGroup> _canvas, _alertCanvas, _rankCanvas, _cooldownCanvas, _startCanvas, _inProgressCanvas, _finishedCanvas;
  Ref<LocalizedText> _rankText;
  Ref<Text> _cooldownText, _inProgressText;
};

}  // namespace game
