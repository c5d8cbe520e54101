#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "game/economy/ContinueOfferService.h"
#include "game/ui/UIScreen.h"

namespace game {

class CurrencyButton;
class Hole;
class PlayerProfileView;
class RVButton;
class WinStreakBonusService;
class WinStreakBonusStepView;

struct ContinueOfferParams : IUIScreenParams {
  EndGameResult GameResult = EndGameResult::Undefined;  // eaten, or out of time
  Ref<Hole> Killer;
  std::vector<ResourceData> LostRewards;  // by whoever declines
  std::vector<LiveOpsTournamentsResourceData> LostItems;
  std::function<void()> OnContinue, OnDecline;  // one of them, once
  bool IsSpecialMap = false;
};

class ContinueOfferHoleEscapeLostRewardView : public Component {  // how far the player was from an event's end
public:
  Ref<SceneObject> RootObject;
  Ref<LocalizedText> Text;
  void Describe(Fields&) override;
};

// Stops the match and offers to play on: free for the first time, for a video or for gems. Who refuses sees what he loses first.
class ContinueOfferScreen : public UIPopupOf<ContinueOfferParams> {
public:
  enum class ScreenState { Init, ShowingIcon, ShowingLostRewards, ShowingWinStreakBonus, Leaving };
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  bool BlockInputOnLoseFocus() const override { return true; }
  bool IsAnswered() const { return m_internalState == ScreenState::Leaving; }
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  struct VisualConfig {  // of one way to get here
    Ref<SceneObject> RootObject;
    Ref<Transform> Goals;
    std::string TitleTextKey, ActionTextKey, InfoBalloonTextKey;
    void Describe(Fields&);
  };
  bool CanContinue() const { return m_canContinueWithHC || m_canContinueWithRV || m_targetTutorialId; }
  std::optional<ContinueOfferService::TutorialId> CalculateTargetTutorial() const;
  ContinueOfferService::Analytics::Placement Placement() const;
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnClosePreAnimation() override;
  void OnBackButton() override;
  void ShowKiller();
  static void ShowGoals(Transform& place);
  void FillLostRewards();
  Ptr<WinStreakBonusService> StreakAtStake() const;  // none: there is no streak to lose
  void ChangeState(ScreenState, bool animate);
  void OnFreeClick();
  void OnContinueWithHCClick() { Start(ContinueWithHC()); }
  Task<> ContinueWithHC();
  void OnContinueWithRVCompleted(RVButton&, bool success);
  void Decline();
  Task<> AcceptAsync();

  Ref<LocalizedText> m_titleText, m_extraTimeText, m_declineButtonText, m_tutorialText;
  std::vector<Ref<LocalizedText>> m_actionTexts;
  Ref<Button> m_declineButton, m_endGameButton, m_continueWithHCButton, m_freeButton;
  Ref<CurrencyButton> m_hcPrice;
  Ref<RVButton> m_continueWithRVButton;
  Ref<UIAnimator> m_tutorialBalloon, m_iconPage, m_lostRewardsPage, m_winStreakBonusPage;
  Ref<WinStreakBonusStepView> m_winStreakBonusStepView;
  float m_tutorialDelay = 0.25f;
  VisualConfig m_timeUpVisuals, m_deathVisuals;
  Ref<Transform> m_lostRewardsLayoutParent;
  Ref<SceneObject> m_lostCurrencyTemplate, m_lostTournamentItemTemplate, m_lostHoleEscapeTemplate;
  Ref<PlayerProfileView> m_killer;
  Ref<LocalizedText> m_killerLevel;
  Ref<Text> m_timeLeft;
  Ref<Transform> m_gems;  // shakes when they don't suffice
  std::string m_specialMapDeclineTextKey = "TXT_GAME_THANKS";

  Ptr<ContinueOfferService> m_continueOfferService;
  bool m_canContinueWithRV = true, m_canContinueWithHC = true;
  std::optional<ContinueOfferService::TutorialId> m_targetTutorialId;  // it is free this time
  ScreenState m_internalState = ScreenState::Init;
};

}  // namespace game
