#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/core/PromiseUtils.h"
#include "game/economy/RewardsPopup.h"
#include "game/liveops/LevelRaceData.h"
#include "game/ui/UIScreen.h"

namespace game {

class LevelRaceService;
class PlayerProfileView;
class UIStateToggle;

// Somebody in the race, with his progress, and his medal once he has one.
class LevelRaceAvatar : public UIComponent {
public:
  void Setup(const PlayerProfile&, bool isThisPlayer);
  void UpdateText(int progress, int target);
  void UpdateTextBasedOnProgress(float fraction, int target) { UpdateText(int(float(target) * fraction), target); }
  void UpdateState(int rank);  // a negative one changes nothing
  void ClearState();
  void Describe(Fields&) override;

private:
  Ref<PlayerProfileView> m_playerProfileView;
  Ref<Image> m_backgroundImage;
  Ref<Text> m_progressText;
  Ref<UIStateToggle> m_uiState;  // without a place, then for each place
  Ref<Sprite> m_playerBackgroundSprite;
};

// A lane: its avatar moves from where the player saw it last to where it is now.
class LevelRaceProgressSlider : public UIComponent {
public:
  void Setup(int lastSeenProgress, int currentProgress, int target, const PlayerProfile&, int rank, bool isThisPlayer);
  bool Animate();  // false: it stands where it belongs
  bool IsMoving() const { return m_progressTween && m_progressTween->IsPlaying(); }
  Task<> WaitForCompletion();
  Ref<LevelRaceAvatar> Avatar() const { return m_avatar; }
  void Describe(Fields&) override;

private:
  void SliderIsSetToEndValue() { m_avatar->UpdateText(m_currentProgress, m_target); }
  float Share(int progress) const { return m_target > 0 ? float(progress) / float(m_target) : 0; }
  Ref<Slider> m_progressSlider;
  Ref<LevelRaceAvatar> m_avatar;
  float animationDuration = 1;
  TweenUtils::AnimValue<float> m_sliderAnimation;
  Ptr<Tween> m_progressTween;
  int m_target = 0, m_currentProgress = 0, m_lastSeenProgress = 0;
};

// All five lanes. When the stage is over it leads to the result.
class LevelRaceProgressScreen : public UIPopup {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnOpenPostAnimation() override { Start(StartShowSequenceAsync()); }
  void OnClosePostAnimation() override;
  void OnBackButton() override { OnCloseButtonClicked(); }
  void OpenTutorial(), OnCloseButtonClicked();
  void SetupTexts(), SetupProfiles(), ValidateRanks();
  Task<> StartShowSequenceAsync();
  static Task<> AnimateLane(Ref<LevelRaceProgressSlider>, int rank);

  Ref<Text> m_timeLeftText, m_descriptionText;
  Color m_descriptionHighlightColor;
  Ref<Button> m_closeButton, m_infoButton;
  Ref<LevelRaceProgressSlider> m_playerProgressSlider;
  std::vector<Ref<LevelRaceProgressSlider>> m_botProgressSliders;
  float delayBetweenEachLaneAnimation = 0.2f;
  Ptr<LevelRaceService> m_levelRaceService;
  bool blockInput = true;         // until all have moved
  bool m_isIntroduction = false;  // of the rivals, to whom has just joined
};

struct LevelRaceInfoPopupArguments : IUIScreenParams {
  int LevelTarget = 0;
  std::function<void(Task<> closed)> OnProgressScreenOpened;  // may be none
};

// Presents the race and lets the player in.
class LevelRaceInfoPopup : public UIPopupOf<LevelRaceInfoPopupArguments> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void OnClosePostAnimation() override;
  void OnJoinButtonClicked();
  void OpenRaceProgressScreen();
  Ref<Text> m_descriptionText;
  Color m_descriptionHighlightColor;
  Ref<Button> m_joinButton;
};

struct LevelRaceFinishPopupArguments : IUIScreenParams {
  int Rank = -1, PlayerProgress = 0, RaceTarget = 0;
  bool DidWin = false, ThreeOpponentsAlreadyFinished = false;
  PlayerProfile LocalPlayerProfile;
  std::vector<Ptr<IReward>> Rewards;
  std::vector<LevelRaceBotProgress> BotProgresses;
};

// How the stage has ended; on to the rewards, or back.
class LevelRaceFinishPopup : public UIPopupOf<LevelRaceFinishPopupArguments> {
public:
  static constexpr const char *YouWonLocalizationKey = "TXT_LEVEL_RACE_FINISH_YOU_WON", *EndedState = "Ended";
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnBackButton() override { Start(Finish(ScreenParams().DidWin)); }
  void SetupUsers(), SetState(), SetTexts();
  void OnClaim() { Start(Finish(true)); }
  void OnContinue() { Start(Finish(false)); }
  Task<> Finish(bool won);
  Ref<UIStateToggle> m_uiState;  // for each place, for three faster ones, for a time that ran out
  Ref<Button> m_claimButton, m_tapToContinueButton;
  Ref<Text> m_wonText;
  std::vector<Color> m_rankColors;
  Ref<LevelRaceAvatar> m_playerAvatar;
  std::vector<Ref<LevelRaceAvatar>> m_botAvatars;
  Ptr<LevelRaceService> m_levelRaceService;
  bool m_isFinishing = false;
};

class LevelRaceRewardsPopup : public RewardsPopup_Chest {
  void OnClosePreAnimation() override;
};

class LevelRaceTutorialPopup : public UIPopup {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
};

// The race before a match: who is where, with the leader next to the line.
class LevelRacePregameWidget : public UIComponent {
public:
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnStartButtonClicked();
  void SetupAvatars(), SetFinishLinePosition();
  Ref<Button> m_startButton;
  Ref<UIStateToggle> m_uiState;
  std::vector<Ref<LevelRaceAvatar>> m_avatars;
  Ref<Transform> m_finishLine;
  Ptr<LevelRaceService> m_levelRaceService;
};

}  // namespace game
