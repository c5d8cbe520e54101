#pragma once
#include <map>

#include "engine/motion/Sequence.h"
#include "game/liveops/HoleEscapePopups.h"
#include "game/liveops/HoleEscapeStagePill.h"

namespace game {

class UIService;

struct HoleEscapeScreenParameters : IUIScreenParams {
  explicit HoleEscapeScreenParameters(Ref<HoleEscapeEventInstance> instance = {}, bool showTapToContinue = false)
      : Instance(std::move(instance)), ShowTapToContinue(showTapToContinue) {}
  Ref<HoleEscapeEventInstance> Instance;
  bool ShowTapToContinue;
};

// A run at a glance: its stages, who stands where, the prize and the time left. What the player has reached since he last saw it
// is played; then it hands over to what follows.
class HoleEscapeScreen : public UIPopupOf<HoleEscapeScreenParameters> {
public:
  enum class ScreenState { Running, Lost };
  struct DebugModule {  // buttons for developers, while their switch is on
    Ref<SceneObject> Root;
    Ref<Text> InstanceIdText;
    Ref<Button> AdvanceToLastLevelButton, WinLevelButton, LoseLevelButton, RestartMilestoneButton, RestartInstanceButton, EndEventButton;
    void Enable(HoleEscapeScreen&, HoleEscapeEventInstance&), Disable(HoleEscapeScreen&, const Ref<HoleEscapeEventInstance>&);
    void Describe(Fields&);
  };
  game::BackButtonAction BackButtonAction() const override;  // none while there is no button to close it either
  void LaunchProgressAnimation() { Start(LaunchProgressAnimationAsync()); }
  void Describe(Fields&) override;

private:
  using LevelData = HoleEscapeRuntimeData::LevelData;
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnOpenPostAnimation() override { m_screenShowAnimationFinished = true; }
  void OnClosePostAnimation() override;
  void OnFinalize() override;
  void OnTapToContinue();
  void OnInfoClick();
  void OnSkipAnimationButtonClicked();
  void OnHoleEscapeEventStateChanged(LiveEventState, LiveEventState);
  void OnHoleEscapeSchedulingChanged();
  bool ShouldShowTapToContinue() const, ShouldShowSkipAnimation() const;

  Task<> LaunchProgressAnimationAsync();
  Task<> PlayNewLevel(HoleEscapeRuntimeData);
  Task<> ShowResult();  // and closes
  Task<> ShowTutorialOnce();
  void RefreshEventInfo(const LevelData&, const HoleEscapeRuntimeData&);
  void RefreshAvatars(const LevelData&);
  Ref<PlayerProfileView> AvatarOf(const PlayerProfile&);
  Ptr<Sequence> CreateSequence(const HoleEscapeRuntimeData&);
  Ptr<Tween> CreateAvatarJumpTween(const Ref<PlayerProfileView>&, const Ref<Transform>& anchor) const;
  Task<> AnimateLevelsAsync(int targetLevel, int totalLevels);
  Task<> AnimatePlayersAsync(int from, int to, int total);
  Task<> Run(Ptr<Tween>);  // to its end, or until it is skipped
  Task<> Punch(Ref<LocalizedText>);
  Task<> ToggleCloseButtonsAsync(bool toggle, bool animate, float delay = 0);

  Ref<UIStateToggle> m_stateToggle;
  Ref<CurrencyView> m_totalPrizeView;
  Ref<TimerView> m_timerView;
  Ref<LocalizedText> m_infoText, m_levelsProgressText, m_playersProgressText;
  Ref<Button> m_closeButton, m_infoButton, m_tapToContinueButton, m_skipAnimationButton;
  Ref<UIAnimator> m_closeButtonAnimator, m_tapToContinueAnimator;
  std::vector<Ref<HoleEscapeStagePill>> m_stagePills;  // from where the run starts
  Ref<PlayerProfileView> m_playerAvatarPrefab, m_otherPlayerAvatarPrefab;
  float m_initialDelay = 0.5f, m_delayBetweenPlayers = 0.1f, m_avatarJumpPower = 150, m_avatarJumpDuration = 1;
  Easing m_avatarJumpEase = Ease::InOutBack;
  Ref<UIParticles> m_levelChangedVFX, m_playersChangedVFX;
  DebugModule m_debugPanel;

  Ref<PlayerProfileView> m_playerAvatar;
  std::map<std::string, Ref<PlayerProfileView>> m_avatarsByName;
  std::vector<Ptr<Tween>> m_activeAnimations;
  Ref<HoleEscapeEventInstance> m_holeEscapeEventInstance;
  bool m_screenShowAnimationFinished = false, m_animationSkipped = false;
  bool m_isFirst = false;  // that the player sees: he closes it himself
};

}  // namespace game
