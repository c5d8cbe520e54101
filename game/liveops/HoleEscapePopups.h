/*
 * Declares the popups around an escape run: where things stand when none is going on, the
 * gathering of the players, the prize, the rules, and a perk of time without adverts with its own
 * explanation. Those built on HoleEscapeParams get the event instance with their parameters and
 * work on it in the hooks for configuring, opening and closing. Work that has to wait runs as a
 * Task started from an ordinary method. HoleEscapeScreen opens the rules, the prize and the
 * information popup itself.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIParticles.h"
#include "game/economy/RewardsPopup.h"
#include "game/liveops/HoleEscapeEventInstance.h"

namespace game {

class CurrencyView;
class PlayerProfileView;
class TimerView;
class UIStateToggle;

// Where the escape stands while no run is going on: announced, open to join, over.
class HoleEscapeInfoPopup : public UIPopupOf<HoleEscapeParams> {
public:
  enum class PopupState { Announced, Join, Join_TimedNoAds, Cooldown, Ended };
  struct DebugModule {
    Ref<SceneObject> Root;
    Ref<Text> InstanceText;
    Ref<Button> SkipButton;
    // Enable takes the event by reference, so there has to be one; Disable takes a Ref, which may
    // be empty by the time the popup closes.
    void Enable(HoleEscapeInfoPopup&, HoleEscapeEventInstance&), Disable(HoleEscapeInfoPopup&, const Ref<HoleEscapeEventInstance>&);
    void ShowRoot(bool show, const Ref<HoleEscapeEventInstance>&) const;
    void Describe(Fields&);
  };
  // The return type carries its namespace because inside the class the method's own name hides the
  // type's.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  // The popup has its event from here until OnFinalize empties the member, so a task that resumes
  // after an await has to check it before use.
  void OnConfigureWithParams() override { m_holeEscapeEventInstance = ScreenParams().Instance; }
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  void OnFinalize() override { m_holeEscapeEventInstance = nullptr; }
  void OnJoinClick() { Start(OnJoinClickAsync()); }
  Task<> OnJoinClickAsync();
  void OnEventStateChanged(LiveEventState, LiveEventState newState);
  void SetState(PopupState);
  bool TryGetPopupStateFromEventState(LiveEventState, PopupState&) const;
  Ref<UIStateToggle> m_stateToggle;
  Ref<LocalizedText> m_joinInfoText, m_joinTimedNoAdsInfoText, m_endedText;
  Ref<TimerView> m_timerView;
  Ref<Button> m_joinButton, m_closeButton, m_fullScreenCloseButton;
  DebugModule m_debugPanel;
  Ref<HoleEscapeEventInstance> m_holeEscapeEventInstance;
  PopupState m_popupState = PopupState::Announced;
};

// The others gather, one after another.
class HoleEscapeMatchmakingPopup : public UIPopupOf<HoleEscapeParams> {
public:
  // Custom hands the back key to OnBackButton, which moves on to the next screen instead of just
  // closing this one.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void DEBUG_TestAnimation() { LaunchAnimation(); }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  void OnBackButton() override { Continue(); }
  // Starts a new task at every call and keeps no hold of it, so whatever stops a second departure
  // has to be in the task itself.
  void Continue() { Start(OpenNextScreenAndCloseThisAsync()); }
  Task<> OpenNextScreenAndCloseThisAsync();
  void InitAvatars(), LaunchAnimation(), KillAnimation(), OnSkipAnimationClick();
  Ref<LocalizedText> m_progressText;
  Ref<CurrencyView> m_totalPrizeView;
  Ref<PlayerProfileView> m_playerAvatar;
  std::vector<Ref<PlayerProfileView>> m_otherPlayersAvatars;
  Ref<Button> m_skipAnimationButton, m_continueButton;
  Ref<UIAnimator> m_continueButtonAnimator;
  float m_initialDelay = 0.5f, m_totalDuration = 1;
  Easing m_totalEase = Ease::InQuad;
  float m_avatarDuration = 0.1f;
  Easing m_avatarEase = Ease::OutBack;
  Ptr<Sequence> m_animationSequence;
  bool m_isLeaving = false;
};

// The prize of a run that was won. It is given once, however the popup closes.
class HoleEscapeRewardsPopup : public UIPopupOf<HoleEscapeParams> {
public:
  // The back key may close this popup without a touch on the claim button, so giving the prize
  // can't hang on OnClaim alone.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnClosePreAnimation() override;
  void OnClosePostAnimation() override;
  void OnClaim();
  void ClaimRewards();
  Ref<Transform> m_rewardsContainer;
  Ref<Button> m_claimButton;
  Ref<LocalizedText> m_shareRewardInfoText;
  Ref<Text> m_playerNameText;
  Ref<UIParticles> m_confettiVFX;  // may be none
  Ref<PlayerProfileView> m_playerAvatar;
  std::vector<Ref<PlayerProfileView>> m_otherPlayersAvatars;
  std::vector<Ref<RewardView>> m_rewardViews;
  // Starts as true, so a popup that has not been given a run yet counts as having nothing left to
  // give.
  bool m_rewardsClaimed = true;
};

// The rules.
class HoleEscapeTutorialPopup : public UIPopupOf<HoleEscapeParams> {
public:
  struct VariantState {
    static constexpr const char *Default = "Default", *TimedNoAdsPerk = "TimedNoAdsPerk";
  };
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  // Chosen again whenever parameters arrive, so a popup used for another event doesn't keep the
  // earlier look.
  void OnConfigureWithParams() override { ApplyVariantForEvent(ScreenParams().Instance); }
  void OnOpenPreAnimation() override;
  void OnOpenPostAnimation() override;
  void ApplyVariantForEvent(const Ref<HoleEscapeEventInstance>&);
  void OnSkipAnimationButtonClick();
  Ref<LocalizedText> m_playersText, m_levelsText, m_levels2Text;
  Ref<Text> m_bigLevelsText;
  Ref<Image> m_rewardCurrencyIcon;
  Ref<Text> m_rewardCurrencyValue;
  Ref<LocalizedText> m_rewardsText;
  Ref<Button> m_closeButton, m_skipAnimationButton;
  Ref<UIStateToggle> m_variantsStateToggle;
};

// Time without adverts, when the present run pays some.
class HoleEscapeTimedNoAdsPerkRewardView : public UIComponent {
public:
  static Ptr<RewardCurrency> GetTimedNoAdsRewardFromEvent();  // of the first run that pays some
  static Ptr<RewardCurrency> PerkIn(const HoleEscapeEventInstance&);
  void Refresh();
  void Describe(Fields&) override;

private:
  // A perk that changed while the view was disabled is picked up here; a change while it is
  // showing needs a call to Refresh.
  void OnEnabled() override { Refresh(); }
  Ref<RewardView> m_rewardView;
};

// Explains that time, once.
class TimedNoAdsPerkTutorialPopup : public UIPopup {
public:
  struct HomeScreenTriggerStrategy : IConditionalTriggerStrategy {
    // A literal, so renaming either type leaves the id as it is.
    std::string TriggerId() const override { return "TimedNoAdsPerkTutorialPopup.HomeScreenTriggerStrategy"; }
    bool CanBePostponed() const override { return false; }
    bool ShouldTrigger() const override;  // skips the popup for good when the player doesn't know the escape yet
    Task<> ExecuteAndAwaitAsync(Token) override;
  };
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  Ref<Button> m_closeButton;
};

}  // namespace game
