#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/economy/ChestRewardsService.h"
#include "game/ui/UIScreen.h"

namespace game {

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

private:
  void OnWidgetButtonClick();
  void OnTimerFinished() { RefreshState(); }
  Ref<UIStateToggle> m_stateToggle;
  Ref<Button> m_widgetButton;
  Ref<TimerView> m_timerView;
  bool m_hasStarted = false;
};

class DailyRewardsWidget : public HomeScreenWidget {
  void OnCreated() override;
  std::string TrackingId() const override { return "daily_rewards_widget"; }
  std::string ResolveWidgetState() const override;
  std::optional<Duration> GetRemainingTimeForState(const std::string& state) override;
  void OnWidgetClick() override;
};

class GameModesHubWidget : public HomeScreenWidget {
  std::string TrackingId() const override { return "game_modes_widget"; }
  std::string ResolveWidgetState() const override;
  void OnWidgetClick() override;
};

// How far the level chest is; it grows when the player comes home from a won level.
class LevelChestRewardsWidget : public HomeScreenWidget, public IChestRewardsWidget {
public:
  void UpdateProgress(float progress) override;
  Task<> PlayAsync() override;
  void Describe(Fields&) override;

private:
  std::string TrackingId() const override { return "level_chest_rewards_widget"; }
  std::string ResolveWidgetState() const override;
  void OnWidgetClick() override;
  Ref<Slider> m_progressSlider;
  Ref<Text> m_progressText;
  Ref<Transform> m_icon;
};

// What fills the chest, and how much is missing.
class LevelChestRewardsPopup : public UIPopup {
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  Ref<Slider> m_progressSlider;
  Ref<Text> m_progressText;
};

}  // namespace game
