#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/economy/ChestRewardsService.h"
#include "game/liveops/HomeScreenWidget.h"
#include "game/ui/UIScreen.h"

namespace game {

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
