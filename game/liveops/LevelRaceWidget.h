#pragma once
#include "game/liveops/HomeScreenWidget.h"

namespace engine {
class LocalizedText;
}

namespace game {

class TweenAnimationCollection;

// The race at the home screen's side: how to get in, then the player's place.
class LevelRaceWidget : public HomeScreenWidget {
public:
  void RefreshState() override;
  void SetState(const std::string& state) override;
  void Play(std::function<void()> onFinished);
  Task<> PlayAsync();  // after a won level
  void Describe(Fields&) override;

private:
  std::string TrackingId() const override { return "level_race_widget"; }
  std::string ResolveWidgetState() const override;
  std::optional<Duration> GetRemainingTimeForState(const std::string& state) override;
  void OnWidgetClick() override;
  Ref<LocalizedText> m_unlockText;
  Ref<Text> m_rankText;
  Ref<TweenAnimationCollection> m_animations;
};

}  // namespace game
