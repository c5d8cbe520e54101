#pragma once
#include "engine/ui/Toggle.h"
#include "game/liveops/HoleEscapePopups.h"

namespace game {

class HoleEscapeStagePill;

// For developers: all that is known of a run, and buttons that move it.
class HoleEscapeDebugScreen : public UIPopupOf<HoleEscapeParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  void OnFrame() override { Refresh(); }
  void OnRefresh() override;
  void RefreshTexts(), RefreshButtons();
  Ref<Text> m_instanceText, m_stateText, m_challengeIndexText, m_levelsProgressText, m_playersProgressText, m_displayedPlayersText;
  Ref<Text> m_playerLostText, m_startTimeText, m_endTimeText, m_remainingTimeText, m_remainingCooldownText;
  Ref<Button> m_closeButton, m_winLevelButton, m_loseLevelButton, m_winChallengeButton, m_loseChallengeButton, m_endEventButton;
  Ref<Button> m_restartMilestoneButton, m_restartInstanceButton, m_clearStartAndEndOverridesButton, m_skipCooldownButton;
  Ref<Button> m_claimEventButton, m_acknowledgeButton;
  Ref<Toggle> m_tutorialSeenToggle;
  std::vector<Ref<HoleEscapeStagePill>> m_stagePills;
  Ref<HoleEscapeEventInstance> m_holeEscapeEventInstance;
};

}  // namespace game
