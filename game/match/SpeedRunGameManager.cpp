/*
 * Runs a timed match in which a lone player is scored by the share of the map that was eaten.
 * ProcessCapture adds the points of things that belong to the map to m_eatenPoints, and
 * GoalPercentage turns that sum into the share behind the progress display, the win, the rank and
 * the best score. A full share keeps the result at once and starts a delayed end; End then keeps
 * it with the share of that moment and opens the closing screen.
 */
#include "game/match/SpeedRunGameManager.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/Hole.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/GameOverScreens.h"
#include "game/hud/GameTimeHUD.h"
#include "game/hud/ProgressionSpeedRunHUD.h"
#include "game/levels/GameModeManager.h"
#include "game/player/PlayerData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/ui/UIService.h"

namespace game {

static const std::string s_modeId = GameModeManager::GetModeId(GameMode::SpeedRun);

void SpeedRunGameManager::OnCreated() {
  BaseGameManager::OnCreated();
  Session().GameMode = GameMode::SpeedRun;
  DoesTownReturn = false;  // one sees what is still to be eaten
}

void SpeedRunGameManager::GameInit() {
  BaseGameManager::GameInit();
  TrackSpecialMode(PerformanceLocation::SpeedRun);
}

void SpeedRunGameManager::OnMapSceneLoaded() {
  BaseGameManager::OnMapSceneLoaded();
  SpawnPlayerAnywhere();
}

void SpeedRunGameManager::GameStart() {
  BaseGameManager::GameStart();
  LetHolesMove();
  if (Ref<GameTimeHUD> clock; Hud() && Hud()->TryGet(clock)) {
    clock->StartTimer(Session().GameTimeLeft);
    clock->Show();
  }
  if (Ref<ProgressionSpeedRunHUD> progress; Hud() && Hud()->TryGet(progress)) {
    progress->SetBest(PlayerData::Instance()->GetBestScore(s_modeId));
    progress->Show();
  }
  ShowProgress();
  Start(*this, RunClock());
}

// The factor 1e4 makes this a division of doubles, and rounding down keeps an almost eaten map
// below 1: 2999 of 3000 points give 9996.67, so 0.9996. A map without points gives 0 and can't be
// won by its share.
float SpeedRunGameManager::GoalPercentage() const {
  const int total = Session().TotalStaticFallingObjectsPoints;
  return total > 0 ? float(std::floor(1e4 * m_eatenPoints / total) / 1e4) : 0;
}

void SpeedRunGameManager::ShowProgress() const {
  if (Ref<ProgressionSpeedRunHUD> progress; Hud() && Hud()->TryGet(progress)) progress->SetProgression(GoalPercentage());
}

void SpeedRunGameManager::ProcessCapture(FallingObjectBehaviour& captured, int holeId) {
  const Ref<Hole> player = CurrentHole();
  if (Session().HasGameEnded || !player) return;
  FallingObject& thing = *captured.FallingObject();
  // Other things still count in ObjectsEaten and may give the hole points, but they leave the
  // share as it is.
  const bool isPartOfMap = Session().StaticFallingObjects.Contains(&thing) && !thing.HasOverriddenPoints();
  const int points = TellCapture(captured, holeId);
  ++ObjectsEaten;
  if (points > 0) ApplyPointsAndXpToHole(*player, points, points, true);
  if (isPartOfMap) Add(thing.Points);
  CollectCurrencies(thing);
  if (GoalPercentage() < 1 || IsDecided()) return;
  KeepResult();  // at once: the celebration may be cut off
  m_end.PayFinds();
  PlayerCanShowWinVFX.Raise();
  Start(EndAfter(WinDelay, EndGameResult::Success));
}

void SpeedRunGameManager::Add(int points) {
  const float before = GoalPercentage();
  m_eatenPoints += points;
  ShowProgress();
  // Both shares are rounded, then subtracted: going from 500 to 510 of 2000 points shows 25.5 - 25
  // = 0.5 percent.
  if (Ref<FloatingTextHUD> texts; Hud() && Hud()->TryGet(texts)) texts->ShowShare(100 * (GoalPercentage() - before));
}

void SpeedRunGameManager::DEBUG_Win() {
  // The loop walks a copy, so the set itself may change while its things are disabled.
  for (const Ref<FallingObject>& thing : Session().StaticFallingObjects.Copy()) thing->Behaviour->ForceDisableObject(0);
}

// ---- The end

int SpeedRunGameManager::RankOf(float share) {
  // The thresholds fall, so the first one reached is the best: 0.93 misses 0.99 and 0.95 and gets
  // rank 2. A share of 0 still reaches the last one, rank 7.
  const auto reached = std::find_if(std::begin(STAR_REWARD_THRESHOLD_TABLE), std::end(STAR_REWARD_THRESHOLD_TABLE),
                                    [&](float threshold) { return share >= threshold; });
  return int(reached - std::begin(STAR_REWARD_THRESHOLD_TABLE));
}

int SpeedRunGameManager::GetResourceRewardByRank(int rank) const {
  const std::vector<int>& table = EndGameResourceRewardTable();
  // The sum starts one behind the rank: rank 2 in a table of eight adds entries 3 to 7. The limit
  // makes the last rank, or one beyond the table, give 0 instead of reading past the end.
  const size_t next = std::min(size_t(std::max(rank, 0)) + 1, table.size());
  return std::accumulate(table.begin() + std::ptrdiff_t(next), table.end(), 0);
}

float SpeedRunGameManager::KeepResult() {
  const float share = GoalPercentage();
  m_end.PayRank(RankOf(share));
  PlayerData::Instance()->KeepIfBest(s_modeId, 100 * share);
  return share;
}

void SpeedRunGameManager::End(EndGameResult result) {
  OptimizationCustomEventTrackerWrapper::TrackViewExit(OptimizationCustomEventTrackerWrapper::SPECIFIC_GAME_MODE_VIEW);
  TimedGameManager::End(result);
  if (result == EndGameResult::Undefined) return;
  const float share = KeepResult();
  // The share decides what the screen tells, not the result that was passed in.
  const EndGameResult shown = share >= 1 ? EndGameResult::Success : EndGameResult::Timeout;
  if (const auto screens = ServiceLocator::FindGlobal<UIService>())
    screens->OpenScreen<SpeedRunGameOverScreen>({{}, shown, RankOf(share), 1, {}, share}, UILayer::Popups);
}

}  // namespace game
