/*
 * Declares two widgets for the cheat panel: one turns a level, a finish time and an extra time
 * booster into stars, the other changes a win streak and shows its rewards. In both, the controls
 * and texts are references held as members, and private methods bring them up to date. The star
 * widget keeps its durations between updates, whereas the streak widget works through a service
 * pointer.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/devtools/CheatDebugPanelCustomWidget.h"

namespace game {

class WinStreakBonusService;

// How many stars a time brings in any level.
class StarResultsDebugWidget : public CheatDebugPanelCustomWidget {
public:
  struct StarUIElements {
    Ref<RectTransform> ThresholdMarker;
    Ref<SceneObject> FillIcon;
    void Describe(Fields&);
  };
  // A value stored under one of these strings is no longer found once the string changes.
  struct Prefs {
    static constexpr const char *LevelIndex = "StarResultsDebugWidget.LevelIndex",
                                *ExtraTimeBooster = "StarResultsDebugWidget.ExtraTimeBooster",
                                *FinishTime = "StarResultsDebugWidget.FinishTime";
  };
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void InitWithLevel(int levelIndex);
  void OnExtraTimeBoosterChanged(bool isOn);
  void RecalculateDurations(), RefreshTimes(), RefreshStars();
  Duration Bonus() const;
  Ref<Slider> m_levelSlider, m_finishTimeSlider;
  Ref<Text> m_levelText, m_tagsText, m_durationText, m_configUsedText, m_extraTimeBoosterText, m_finishTimeText, m_remainingTimeText;
  Ref<Toggle> m_extraTimeBoosterToggle;
  Ref<RectTransform> m_extraTimeBoosterOverlay;
  std::vector<StarUIElements> m_stars;
  Duration m_levelDuration, m_maxLevelDuration;
};

// Sets the streak, and shows what it brings.
class WinStreakBonusDebugWidget : public CheatDebugPanelCustomWidget {
public:
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
  // Takes a plain function pointer, so a lambda passed here can't capture; the change has to work
  // through the service argument alone.
  void Do(void (*change)(WinStreakBonusService&));
  Ref<Slider> m_winStreakSlider, m_stepsSlider;
  Ref<Text> m_winStreakText, m_stepsText, m_rewardsText, m_maxWinStreakText;
  Ref<Button> m_resetMaxWinStreakButton, m_winButton, m_loseButton;
  std::vector<Ref<RectTransform>> m_stepMarkers;  // on the steps' bar; the last one is copied when there are more steps
  Ptr<WinStreakBonusService> m_service;
};

}  // namespace game
