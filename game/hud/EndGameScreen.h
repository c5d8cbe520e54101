#pragma once
#include "engine/motion/Timeline.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextEffect.h"
#include "engine/ui/UIParticles.h"
#include "game/economy/GameRewardsService.h"
#include "game/ui/UIScreen.h"

namespace game {

class BiomesProgressBar;
class MatchRewardsView;
class PlayerProfileView;
class UIStateToggle;

struct EndGameParams : IUIScreenParams {
  bool DoubleRewardsButtonEnabled = true;
  GameRewardsService::Gains Rewards;
  std::vector<LiveOpsTournamentsResourceData> LiveOpsTournamentRewards;
  std::function<void()> OnContinue;
};

// One screen for every won level: its timeline shows the title, the way to the next world, then the rewards. A tap skips it.
class EndGameScreen : public UIScreenOf<EndGameParams> {
public:
  void ShowConfetti();  // the timeline calls these
  void DisplayRewards();
  void ShowTextRevealFX();
  void ShowBiomeTitleRevealFX();
  static bool SeekToClipStart(TimelinePlayer&, const std::string& clipName);  // false: there is none
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnOpenPostAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnSkipAnimationSequence();
  void OnTimelineStopped(TimelinePlayer&) { m_isTelling = false; }
  void OnClickClaim();
  void OnRewardsDoubled() { TrackEndGameScreen(true); }
  void TrackEndGameScreen(bool rvWatched) const;
  void ShowAttackedPlayer();
  void SetupBiomesProgressBar();
  void OnBiomeAnimationCompleted(bool biomeUnlocked, bool showTutorial);
  Task<> PauseTimeline(float seconds);
  Task<> WaitAndSkipBiome();

  Ref<MatchRewardsView> m_rewards;
  Ref<Button> m_claimButton, m_skipButton;
  Ref<Image> _holeImage;
  Ref<BiomesProgressBar> m_biomesProgressBar;  // optional
  Ref<TimelinePlayer> m_playableDirector;
  Ref<UIParticles> m_confettiVFX;
  Ref<TextEffect> m_titleTextEffect, m_biomeTitleTextEffect;  // optional
  Ref<UIStateToggle> m_uiStates;                              // "PlayerAttack": after an attack, with whom it was on
  Ref<PlayerProfileView> m_targetPlayerProfileView;
  std::string m_rewardsClipName = "RewardsFadeClip";  // where their part begins
  float m_tutorialBiomeDelay = 2, m_unlockedBiomeDelay = 1;
  bool m_transitionSkipped = false;
  bool m_isTelling = false;  // from the timeline's start to its end, pauses too
};

}  // namespace game
