/*
 * Carries the steps that end-of-level mechanics share, from the goals being met to the timeout.
 * OnStageCompleted starts a wait for an unpaused match, which then sets m_stageCompleted and
 * raises EndOfLevelMechanicStarted. From then on the announcement can be started; it pauses the
 * match and opens a screen. The same flag decides whether a timeout finishes the stage or ends the
 * match. Dispose cancels the waits through m_whileInMatch.
 */
#include "game/match/BaseEndOfLevelMechanicHandler.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hud/BaseGameHud.h"
#include "game/hud/GameHudService.h"
#include "game/hud/MissionsHUD.h"
#include "game/match/BaseGameManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/HalfTimeService.h"
#include "game/match/StageProgressionController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/GameStateController.h"
#include "game/ui/UIScreensDatabase.h"
#include "game/ui/UIService.h"

namespace game {

class KeepGoingScreen;

void EndOfLevelMechanicsRemoteConfig::Describe(Fields& f) {
  f(NAMED(KeepGoingMinTime))(NAMED(KeepGoingMaxTime))(NAMED(InfiniteTowerMinTime))(NAMED(InfiniteTowerMaxTime));
  f(NAMED(InfiniteTowerConfigOverridesEnabled))(NAMED(InfiniteTowerOverrideRequiredLevel));
  f(NAMED(InfiniteTowerOverridePlayerLevelScaleX))(NAMED(InfiniteTowerOverridePlayerLevelScaleY));
  f(NAMED(FeverTimeDuration))(NAMED(FeverTimeRequiredRemainingTimeToStart))(NAMED(FeverTimeOverlayCirclesEnabled));
}

BaseEndOfLevelMechanicHandler::BaseEndOfLevelMechanicHandler()
    : m_config(ABTestLoader::GetRemoteConfig<EndOfLevelMechanicsRemoteConfig>()) {
  ServiceLocator::TryGetSceneService(m_gameSessionService);
}

void BaseEndOfLevelMechanicHandler::Dispose() { m_whileInMatch.Cancel(); }

// ---- The beginning

Task<> BaseEndOfLevelMechanicHandler::SetStageCompletedWhenGameIsNotPaused() {
  // The flag is not cleared again, so a second OnStageCompleted returns here and the start event
  // is raised at most once.
  if (std::exchange(m_settingStageCompleted, true)) co_return;
  const auto canBegin = [this] { return !m_gameSessionService->GameIsPaused() || m_gameSessionService->HasGameEnded; };
  if (!canBegin() && co_await Quietly(Until(canBegin, m_whileInMatch))) co_return;
  // The wait above also ends when the match does, so that case has to be told apart here, or a
  // mechanic would start in a finished match.
  if (m_gameSessionService->HasGameEnded) co_return;
  m_stageCompleted = true;
  EndOfLevelMechanicStarted.Raise(*this);
}

void BaseEndOfLevelMechanicHandler::ShowEndOfLevelMechanicScreenIfNeeded() {
  if (m_stageCompleted && !m_endOfLevelScreenShown && !m_showingEndOfLevelScreen) Start(RunAnnouncement());
}

// The clock stands while the flag is set, so it is cleared however the announcement ends.
Task<> BaseEndOfLevelMechanicHandler::RunAnnouncement() {
  m_showingEndOfLevelScreen = true;
  std::exception_ptr error;
  try {
    co_await ShowKeepGoingScreenWhenPossible(m_whileInMatch);
  } catch (const Cancelled&) {
    LogChannels::Debug.LogDebug("[!]ShowKeepGoingScreenWhenPossible: Operation canceled");
  } catch (...) {
    // The exception is held back so that both flags below are set on this way out too, and is
    // thrown on afterwards.
    error = std::current_exception();
  }
  m_showingEndOfLevelScreen = false;
  m_endOfLevelScreenShown = true;
  if (!error) co_return;
  // A failure may have come after PauseTheGame, so the pause is lifted here. After a normal end it
  // stays, and resuming play is left to an override of OnEndOfLevelMechanicAnimationFinished,
  // which is empty in this class.
  UnpauseTheGame();
  std::rethrow_exception(error);
}

Task<> BaseEndOfLevelMechanicHandler::SeeGoalsReached(Token token) {
  constexpr float SecondsToCheer = 1;
  if (const Ref<MissionsHUD> goals = HudElement<MissionsHUD>()) co_await goals->WaitForTicks(token);
  // This second is waited even when there is no missions HUD.
  co_await Delay(SecondsToCheer, Clock::Scaled, token);
}

Task<> BaseEndOfLevelMechanicHandler::ShowKeepGoingScreenWhenPossible(Token token) {
  co_await SeeGoalsReached(token);
  // The goals' ticks and an open death offer are waited for while the match still runs. The wait
  // for CanShowEndOfLevelMechanicScreen comes after the pause, so no match time is lost to it.
  co_await WaitForDeathOffer(token);
  BaseGameManager::Instance()->DisableAllBots();
  PauseTheGame();
  if (!CanShowEndOfLevelMechanicScreen) co_await Until([this] { return CanShowEndOfLevelMechanicScreen; }, token);
  ShowHud(false);
  HideHalfTimeScreen();
  co_await Announce<KeepGoingScreen>(token);
}

Task<> BaseEndOfLevelMechanicHandler::Announce(const Type& screen, Token token) {
  const Ptr<UIService> ui = ServiceLocator::FindGlobal<UIService>();
  if (ui && ui->ScreensDatabase() && ui->ScreensDatabase()->IsScreenRegistered(screen))
    co_await ui->OpenScreenAndWaitForCloseAsync(screen, UIService::With(UIScreenEmptyParameters()), UILayer::Default, token);
  // Reached with or without a screen, but skipped when the wait throws, cancellation included.
  OnEndOfLevelMechanicAnimationFinished();
}

Task<> BaseEndOfLevelMechanicHandler::WaitForDeathOffer(Token token) {
  if (DeathUIService::IsAsking()) co_await Until([] { return !DeathUIService::IsAsking(); }, token);
}

// ---- For the mechanics

void BaseEndOfLevelMechanicHandler::PauseTheGame() {
  m_gameSessionService->PauseGame(true, *this);
  GameStateController::SetState(GameStateLegacy::KeepGoing);
}

void BaseEndOfLevelMechanicHandler::UnpauseTheGame() {
  // The pause was requested with *this, so it is released with the same object.
  m_gameSessionService->PauseGame(false, *this);
  GameStateController::SetState(GameStateLegacy::Gameplay);
}

void BaseEndOfLevelMechanicHandler::UpdateGameTimeLeft(int minTime, int maxTime) {
  int time = m_gameSessionService->GameTimeLeft;
  // The lower bound is applied first, so the upper one wins if they cross. With 12 s left, bounds
  // 30 and -1 give 30; with 90 s left, -1 and 60 give 60.
  if (minTime != -1) time = std::max(time, minTime);
  if (maxTime != -1) time = std::min(time, maxTime);
  m_gameSessionService->SetGameTimeLeft(time);
}

void BaseEndOfLevelMechanicHandler::ShowHud(bool show) {
  if (const Ref<BaseGameHud> hud = FindFirst<BaseGameHud>(true)) hud->Toggle(show);
}

void BaseEndOfLevelMechanicHandler::HideHalfTimeScreen() {
  Ptr<HalfTimeService> breaks;
  if (ServiceLocator::TryGetSceneService(breaks)) breaks->HideHalfTime(false);
}

bool BaseEndOfLevelMechanicHandler::IsMatchOver() const {
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  return m_gameSessionService->HasGameEnded || (stages && stages->IsFinishingStage());
}

// ---- The end

void BaseEndOfLevelMechanicHandler::FinishTheLevel() {
  if (const Ref<StageProgressionController> stages = StageProgressionController::Instance()) stages->FinishStage();
}

void BaseEndOfLevelMechanicHandler::OnTimeout() {
  if (m_stageCompleted)
    FinishTheLevel();
  else
    BaseGameManager::Instance()->GameEnd(EndGameResult::Timeout);
}

void BaseEndOfLevelMechanicHandler::TrackAnalytics(Json& properties, EndGameResult result) {
  properties["goal_achieved_time"] = m_gameSessionService->TimeSinceStartOfTheGameInSeconds;
  properties["game_end_reason"] = EndOfLevelMechanicsHelper::AnalyticsValueForGameResult(result);
}

}  // namespace game
