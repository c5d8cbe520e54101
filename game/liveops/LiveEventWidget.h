#pragma once
#include "game/liveops/HomeScreenWidget.h"

namespace engine {
class LocalizedText;
}

namespace game {

class HintBalloonView;
class HoleEscapeEventInstance;
class LiveEventInstance;
enum class LiveEventState;

// Shows a recurring event at home: when it begins or ends, that one can join, that a prize waits.
class LiveEventWidget : public HomeScreenWidget {
public:
  virtual void Init(Ref<LiveEventInstance>);
  Event<> Gone;  // it is being destroyed
  void SetState(const std::string& state) override;
  void Describe(Fields&) override;

protected:
  std::string ResolveWidgetState() const override;
  std::optional<Duration> GetRemainingTimeForState(const std::string& state) override;
  void OnDestroyed() override;
  virtual void OnEventStateChanged(LiveEventState, LiveEventState) { RefreshState(); }
  Ref<LiveEventInstance> m_event;

private:
  void Drop();
  Ref<LocalizedText> m_unlockText;
};

class HoleEscapeWidget : public LiveEventWidget {
public:
  static constexpr const char* HintBalloonLastShownDateKey = "HoleEscapeWidget.HintBalloonLastShownDate";
  std::string TrackingId() const override { return "hole_escape_widget"; }
  void Init(Ref<LiveEventInstance>) override;
  static void DEBUG_ResetHintBalloonDailyFlag();
  void Describe(Fields&) override;

private:
  Ref<HoleEscapeEventInstance> Escape() const;
  void OnEventStateChanged(LiveEventState, LiveEventState) override;
  void OnWidgetClick() override;
  void TryShowHintBalloon();  // once a day, when the prize holds time without adverts
  Ref<HintBalloonView> m_hintBalloon;
};

}  // namespace game
