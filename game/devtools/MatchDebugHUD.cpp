/*
 * Runs two overlays for a match: three buttons that open the debugger when pressed in order, and a
 * set of cheats for the running match. OnCreated wires the buttons; OnStarted finds the session
 * and the unblocker and decides what is visible. Killing, winning, losing and changes of time,
 * level or skin pass through CanExecute, so they do nothing before the match has started or once
 * it is stopped. Leaving for home and the unblocker toggle skip that check.
 */
#include "game/devtools/MatchDebugHUD.h"

#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/economy/SkinsManager.h"
#include "game/feel/SoundManager.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleUnblocker.h"
#include "game/hole/InfiniteTower.h"
#include "game/hole/LevelGoalService.h"
#include "game/levels/StarResultsService.h"
#include "game/match/BattleRoyaleGameManager.h"
#include "game/match/SpeedRunGameManager.h"
#include "game/match/StageProgressionController.h"
#include "game/system/Brindle.h"

namespace game {

// ---- The way in

void DebugMenuButtonsHUD::OnCreated() {
  // One button is interactable at a time. A press locks it and frees the next, and (2 + 1) % 3
  // leads from the last back to the first, so the order can't be broken. No time limit applies
  // between presses.
  const Ref<Button> buttons[] = {m_debuggerButton0, m_debuggerButton1, m_debuggerButton2};
  for (int i = 0; i < 3; ++i) {
    const Ref<Button> button = buttons[i], next = buttons[(i + 1) % 3];
    button->interactable = i == 0;
    button->clicked.Add(this, [this, button, next, i] {
      button->interactable = false;
      next->interactable = true;
      if (i == 2) OnSequenceCompleted();
    });
  }
}

void DebugMenuButtonsHUD::OnSequenceCompleted() {
  // The first round makes the counter 1 and returns. The second makes it 2, and the reset before
  // opening means that the next time takes two full rounds, six presses, again.
  if (++m_debugMenuButtonsCounter < DEBUG_MENU_BUTTONS_TIMES) return;
  m_debugMenuButtonsCounter = 0;
  Brindle::TrackCustomEvent("debug_menu_open_from_core");
  Debugger::TryOpen();
}

void DebugMenuButtonsHUD::Describe(Fields& f) { f(NAMED(m_debuggerButton0))(NAMED(m_debuggerButton1))(NAMED(m_debuggerButton2)); }

// ---- The cheats

void GamePlayDebugHUD::OnCreated() {
  // Observed from creation on, so a signal can still show the cheats after OnStarted has hidden
  // them.
  ServiceLocator::Global()->Get<SignalService>()->ObserveSignal<RequestActivateGamePlayDebugSignal>(this, &GamePlayDebugHUD::OnRequest);
  m_dieButton->clicked.Add(this, &GamePlayDebugHUD::Kill);
  m_winButton->clicked.Add(this, &GamePlayDebugHUD::WinStage);
  m_loseButton->clicked.Add(this, &GamePlayDebugHUD::Lose);
  m_homeLobbyButton->clicked.Add(this, [] { BaseGameManager::Instance()->ExitGameWithoutResult(); });
  m_addTimeButton->clicked.Add(this, [this] { ChangeTime(m_secondsToAdd); });
  m_subtractTimeButton->clicked.Add(this, [this] { ChangeTime(-m_secondsToSubtract); });
  m_setToTimeoutButton->clicked.Add(this, &GamePlayDebugHUD::SetToTimeout);
  m_levelUpButton->clicked.Add(this, [this] { ChangeLevel(1); });
  m_levelDownButton->clicked.Add(this, [this] { ChangeLevel(-1); });
  m_changeSkinButton->clicked.Add(this, &GamePlayDebugHUD::ChangeSkin);
  m_unblockerToggleButton->clicked.Add(this, &GamePlayDebugHUD::ToggleUnblocker);
  // The index is the number of stars, so the order of the buttons in the list matters: the first
  // one wins with none.
  for (int stars = 0; stars < int(m_starButtons.size()); ++stars)
    m_starButtons[size_t(stars)]->clicked.Add(this, [this, stars] { WinStageWithStars(stars); });
}

void GamePlayDebugHUD::OnStarted() {
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  // Without a session or a hole the unblocker stays null, and its group is hidden below.
  if (m_gameSessionService && m_gameSessionService->CurrentHole) m_holeUnblocker = m_gameSessionService->CurrentHole->HoleUnblocker();
  m_unblockerGroup->SetActive(m_holeUnblocker && m_holeUnblocker->IsEnabled());
  ShowUnblocker();
  // The stored preference sets only the state at the start. A later signal changes what is visible
  // without writing the preference.
  SetActive(Preferences::GetInt(CheatDebugPanel::GamePlayDebugKey) == 1);
  const auto stars = ServiceLocator::FindGlobal<StarResultsService>();
  // WinStageWithStars reads the level from StageProgressionController, so its buttons are offered
  // only where that is enabled.
  m_starResultsGroup->SetActive(stars && stars->IsActive() && StageProgressionController::Enabled());
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  for (const Ref<Button>& button : {m_addTimeButton, m_subtractTimeButton, m_setToTimeoutButton})
    button->interactable = match && match->IsTimeBasedMode();
}

void GamePlayDebugHUD::OnDestroyed() {
  // The service may already be gone at this point, so it is looked up in the form that can be
  // tested for null.
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<RequestActivateGamePlayDebugSignal>(this, &GamePlayDebugHUD::OnRequest);
}

void GamePlayDebugHUD::OnRequest(const RequestActivateGamePlayDebugSignal& signal) { SetActive(signal.Activate); }

bool GamePlayDebugHUD::CanExecute() const {
  // A match that has not started or is stopped refuses silently; only a missing session is logged
  // as an error.
  if (m_gameSessionService) return m_gameSessionService->HasGameStarted && !m_gameSessionService->IsGameStopped();
  LogChannels::Debug.LogError("GameSessionService is not initialized. Cannot execute debug commands.");
  return false;
}

// Call this only after CanExecute has returned true, since the session is used without a test
// here.
Hole& GamePlayDebugHUD::Player() const { return *m_gameSessionService->CurrentHole; }

void GamePlayDebugHUD::Kill() {
  if (!CanExecute()) return;
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  // A speed run is ended as a timeout; the other modes kill the player.
  match.As<SpeedRunGameManager>() ? match->GameEnd(EndGameResult::Timeout) : match->DEBUG_KillPlayer();
}

void GamePlayDebugHUD::Lose() {
  if (!CanExecute()) return;
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  // In a battle royale losing means dying, so this goes through Kill. Elsewhere the match ends as
  // a timeout.
  match.As<BattleRoyaleGameManager>() ? Kill() : match->GameEnd(EndGameResult::Timeout);
}

void GamePlayDebugHUD::WinStage() {
  if (!CanExecute()) return;
  if (!StageProgressionController::Enabled()) return BaseGameManager::Instance()->DEBUG_Win();
  Player().Points = 10000;
  // One press finishes one phase: while missions are open it completes the goals, and once they
  // are done it finishes the tower, if there is one.
  if (!StageProgressionController::Instance()->AllMissionsCompleted) {
    if (const auto goals = ServiceLocator::GetSceneService<LevelGoalService>()) goals->DebugForceAllGoalsCompleted();
  } else if (const Ref<InfiniteTower> tower = FindFirst<InfiniteTower>()) {
    tower->DEBUG_ForceFinishInfiniteTower();
  }
}

void GamePlayDebugHUD::WinStageWithStars(int stars) {
  const auto results = ServiceLocator::FindGlobal<StarResultsService>();
  if (!results || !CanExecute()) return;
  // The stars are forced before the win, so they are in place when WinStage acts.
  results->DEBUG_ForceStarsForLevel(StageProgressionController::Instance()->LastGameStats->LevelIndex, stars);
  WinStage();
}

void GamePlayDebugHUD::ChangeTime(int seconds) {
  // With 60 seconds left, the default amounts lead to 360 or 50.
  if (CanExecute()) BaseGameManager::Instance()->DEBUG_SetTimeLeft(m_gameSessionService->GameTimeLeft + seconds);
}

void GamePlayDebugHUD::SetToTimeout() {
  if (!CanExecute()) return;
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  // A timed match is left with a few seconds, 5 by default, and then runs out by itself. A match
  // without a clock has nothing to run out, so the player is killed.
  match->IsTimeBasedMode() ? match->DEBUG_SetTimeLeft(m_secondsBeforeTimeout) : Kill();
}

void GamePlayDebugHUD::ChangeLevel(int by) {
  if (!CanExecute()) return;
  Player().SetLevel(Player().Level + by);
  if (by > 0) SoundManager::PlaySound("Size_Up");
}

void GamePlayDebugHUD::ChangeSkin() {
  if (CanExecute()) Player().SetSkin(SkinsManager::Instance()->GetRandomSkin());
}

void GamePlayDebugHUD::ToggleUnblocker() {
  if (!m_holeUnblocker) return;
  // The debug flag is flipped, but the images follow IsEnabled(), so they show the state that the
  // unblocker reports.
  m_holeUnblocker->EnabledDebug = !m_holeUnblocker->EnabledDebug;
  ShowUnblocker();
}

void GamePlayDebugHUD::ShowUnblocker() {
  if (!m_holeUnblocker) return;
  m_unblockerOnImage->SetEnabled(m_holeUnblocker->IsEnabled());
  m_unblockerOffImage->SetEnabled(!m_holeUnblocker->IsEnabled());
}

// The session and the unblocker are left out because OnStarted looks them up anew.
void GamePlayDebugHUD::Describe(Fields& f) {
  f(NAMED(m_root))(NAMED(m_starResultsGroup))(NAMED(m_unblockerGroup))(NAMED(m_starButtons));
  f(NAMED(m_dieButton))(NAMED(m_winButton))(NAMED(m_loseButton))(NAMED(m_homeLobbyButton))(NAMED(m_unblockerToggleButton));
  f(NAMED(m_addTimeButton))(NAMED(m_subtractTimeButton))(NAMED(m_setToTimeoutButton));
  f(NAMED(m_levelUpButton))(NAMED(m_levelDownButton))(NAMED(m_changeSkinButton));
  f(NAMED(m_unblockerOnImage))(NAMED(m_unblockerOffImage));
  f(NAMED(m_secondsToAdd))(NAMED(m_secondsToSubtract))(NAMED(m_secondsBeforeTimeout));
}

}  // namespace game
