#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

class HomeScreenWidget;
class TimerView;
class UIStateToggle;

struct WidgetInstantiatedSignal {
  Ref<HomeScreenWidget> Widget;
};
struct WidgetDestroyedSignal {
  Ref<HomeScreenWidget> Widget;
};

// A small button at the home screen's side. A feature's widget tells which state it is in, for how long, and what a tap does.
class HomeScreenWidget : public UIComponent {
public:
  struct BaseStates {
    static constexpr const char *Locked = "Locked", *Start = "Start", *Active = "Active", *Cooldown = "Cooldown", *Claim = "Claim",
                                *Ended = "Ended", *Hidden = "Hidden";  // the last one: it isn't there
  };
  virtual std::string TrackingId() const = 0;  // empty: it isn't reported
  const std::string& State() const;
  virtual void SetState(const std::string& state);
  virtual void RefreshState() { SetState(ResolveWidgetState()); }
  void Describe(Fields&) override;

protected:
  bool HasStarted() const { return m_hasStarted; }
  virtual std::string ResolveWidgetState() const = 0;
  virtual std::optional<Duration> GetRemainingTimeForState(const std::string& /*state*/) { return {}; }
  virtual void OnWidgetClick() = 0;
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  Ref<TimerView> m_timerView;

private:
  void OnWidgetButtonClick();
  void OnTimerFinished() { RefreshState(); }
  Ref<UIStateToggle> m_stateToggle;
  Ref<Button> m_widgetButton;
  bool m_hasStarted = false;
};

}  // namespace game
