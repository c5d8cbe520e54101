#include "game/liveops/HoleEscapeDebugScreen.h"

#include "engine/base/Format.h"
#include "game/liveops/HoleEscapeStagePill.h"
#include "game/system/TimeFormattingUtils.h"

namespace game {

void HoleEscapeDebugScreen::OnConfigureWithParams() {
  m_holeEscapeEventInstance = ScreenParams().Instance;
  for (const auto& pill : m_stagePills) pill->SetupInstance(m_holeEscapeEventInstance);
}

void HoleEscapeDebugScreen::OnOpenPreAnimation() {
  const auto on = [this](const Ref<Button>& button, void (*act)(HoleEscapeEventInstance&)) {
    button->clicked.Add(this, [this, act] { act(*m_holeEscapeEventInstance); });
  };
  using Run = HoleEscapeEventInstance;
  m_closeButton->clicked.Add(this, [this] { Close(); });
  on(m_winLevelButton, [](Run& run) { run.DEBUG_SimulateGameFinished(true); });
  on(m_loseLevelButton, [](Run& run) { run.DEBUG_SimulateGameFinished(false); });
  on(m_winChallengeButton, [](Run& run) { run.DEBUG_WinChallenge(); });
  on(m_loseChallengeButton, [](Run& run) { run.DEBUG_LoseChallenge(); });
  on(m_endEventButton, [](Run& run) { run.DEBUG_EndInstance(5, 60); });
  on(m_restartMilestoneButton, [](Run& run) { run.DEBUG_RestartMilestone(false); });
  on(m_restartInstanceButton, [](Run& run) { run.DEBUG_RestartInstance(); });
  on(m_clearStartAndEndOverridesButton, [](Run& run) { run.DEBUG_ClearStartAndEndOverrides(); });
  on(m_skipCooldownButton, [](Run& run) { run.DEBUG_SkipCooldown(); });
  on(m_claimEventButton, [](Run& run) {
    run.CompleteMilestone(false, "", 1);
    run.ClaimPendingRewards();
  });
  on(m_acknowledgeButton, [](Run& run) { run.EventPersistedData().PendingAcknowledges.clear(); });
  m_tutorialSeenToggle->changed.Add(this, [](bool isSeen) { Run::SetTutorialCompleted(isSeen); });
}

void HoleEscapeDebugScreen::OnClosePostAnimation() {
  for (const auto& button : {m_closeButton, m_winLevelButton, m_loseLevelButton, m_winChallengeButton, m_loseChallengeButton,
                             m_endEventButton, m_restartMilestoneButton, m_restartInstanceButton, m_clearStartAndEndOverridesButton,
                             m_skipCooldownButton, m_claimEventButton, m_acknowledgeButton})
    button->clicked.RemoveAll(this);
  m_tutorialSeenToggle->changed.RemoveAll(this);
}

void HoleEscapeDebugScreen::OnRefresh() {
  if (!m_holeEscapeEventInstance) return;
  RefreshTexts();
  RefreshButtons();
  const int level = m_holeEscapeEventInstance->RuntimeData().CurrentLevel.LevelIndex;
  for (size_t i = 0; i < m_stagePills.size(); ++i) m_stagePills[i]->CalculateAndSetState(int(i), level);
}

static std::string TimeLeft(Duration time) {
  return TimeFormattingUtils::FormatTime(time.Seconds(), TimeFormattingUtils::Format::DigitsPadWithZeros, 3);
}

void HoleEscapeDebugScreen::RefreshTexts() {
  const HoleEscapeEventInstance& event = *m_holeEscapeEventInstance;
  const HoleEscapeRuntimeData run = event.RuntimeData();
  m_instanceText->text = event.Config->Id;
  m_stateText->text = "State: " + EnumName(event.State());
  m_challengeIndexText->text = Format("Challenge: {0}", event.DEBUG_GetCurrentChallengeIndex());
  m_levelsProgressText->text = Format("Level: {0}/{1}", run.CurrentLevel.LevelIndex, run.TotalLevelsCount);
  m_playersProgressText->text = Format("Players: {0}/{1}", run.CurrentLevel.SurvivingPlayersCount, run.TotalPlayersCount);
  m_displayedPlayersText->text = Format("Displayed: {0}", int(run.CurrentLevel.OtherPlayerProfiles.size()));
  m_playerLostText->text = Format("Lost: {0}", run.PlayerLost);
  m_startTimeText->text = "Start: " + event.GetStartDate().ToLocal().Text("G", Culture::Current());
  m_endTimeText->text = "End: " + event.GetEndDate().ToLocal().Text("G", Culture::Current());
  m_remainingTimeText->text = "Left: " + TimeLeft(event.GetRemainingTime());
  m_remainingCooldownText->text = "Cooldown: " + TimeLeft(event.GetRemainingCooldownTime());
}

void HoleEscapeDebugScreen::RefreshButtons() {
  const LiveEventState state = m_holeEscapeEventInstance->State();
  for (const auto& button : {m_winLevelButton, m_loseLevelButton, m_winChallengeButton, m_loseChallengeButton})
    button->interactable = state == LiveEventState::Running;
  m_claimEventButton->interactable = state == LiveEventState::WaitingAcknowledge;
  m_acknowledgeButton->interactable = state == LiveEventState::WaitingAcknowledge || state == LiveEventState::Deactivated;
  m_clearStartAndEndOverridesButton->interactable = m_holeEscapeEventInstance->DebugModule().OverrideEventStartDate;
  m_skipCooldownButton->interactable = state == LiveEventState::Cooldown;
  m_tutorialSeenToggle->SetValueSilently(HoleEscapeEventInstance::IsTutorialCompleted());
}

void HoleEscapeDebugScreen::Describe(Fields& f) {
  f(NAMED(m_instanceText))(NAMED(m_stateText))(NAMED(m_challengeIndexText))(NAMED(m_levelsProgressText))(NAMED(m_playersProgressText));
  f(NAMED(m_displayedPlayersText))(NAMED(m_playerLostText))(NAMED(m_startTimeText))(NAMED(m_endTimeText))(NAMED(m_remainingTimeText));
  f(NAMED(m_remainingCooldownText))(NAMED(m_closeButton))(NAMED(m_winLevelButton))(NAMED(m_loseLevelButton))(NAMED(m_winChallengeButton));
  f(NAMED(m_loseChallengeButton))(NAMED(m_endEventButton))(NAMED(m_restartMilestoneButton))(NAMED(m_restartInstanceButton));
  f(NAMED(m_clearStartAndEndOverridesButton))(NAMED(m_skipCooldownButton))(NAMED(m_claimEventButton))(NAMED(m_acknowledgeButton));
  f(NAMED(m_tutorialSeenToggle))(NAMED(m_stagePills));
  UIPopupOf<HoleEscapeParams>::Describe(f);
}

}  // namespace game
