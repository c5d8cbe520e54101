/*
 * Plays the mode in which holes swallow each other until the player is eaten or is the last one
 * left. Once the map's scene is loaded, the player is placed and bots fill the other seats; from
 * GameStart on, a routine ranks the holes and counts the seconds. A kill takes its victim out of
 * the session's CurrentHoles, and the length of that list feeds the counter on the HUD, the
 * player's rank and the decision. Decide stores the outcome and pays for it, and End shows it
 * after a short delay.
 */
#include "game/match/BattleRoyaleGameManager.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "game/core/GameModeParameters.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/SkinParameters.h"
#include "game/feel/SoundManager.h"
#include "game/hole/BotTimers.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/HoleController.h"
#include "game/hole/XPTableData.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/GameOverScreens.h"
#include "game/hud/PlayerRankingHUD.h"
#include "game/levels/GameModeManager.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/FeatureManager.h"
#include "game/ui/UIService.h"

namespace game {

static PerRun<Ref<BattleRoyaleGameManager>> s_instance;
static constexpr int MaxHoleCount = 31;

Ref<BattleRoyaleGameManager> BattleRoyaleGameManager::InstanceMode() { return *s_instance; }

void BattleRoyaleGameManager::OnCreated() {
  BaseGameManager::OnCreated();
  *s_instance = this;
  Session().GameMode = GameMode::BattleRoyale;
}

void BattleRoyaleGameManager::GameInit() {
  BaseGameManager::GameInit();
  TrackSpecialMode(PerformanceLocation::BattleRoyale);
}

void BattleRoyaleGameManager::OnMapSceneLoaded() {
  BaseGameManager::OnMapSceneLoaded();
  InitializeBots(SpawnPlayerAnywhere().spawnPoints);
}

void BattleRoyaleGameManager::InitializeBots(const std::vector<Ref<Transform>>& places) {
  const std::vector<Ref<SkinParameters>> looks = GetBotsSkins();
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  const Ref<GameModeParameters> mode = modes ? modes->CurrentMode() : nullptr;
  // Without a mode the count is 1, the player alone, and the loop adds no bot. A mode that asks
  // for 40 gets 31: the player and bots 1 to 30.
  m_holeCount = std::clamp(mode ? mode->playerCount : 1, 1, MaxHoleCount);
  for (int i = 1; i < m_holeCount; ++i) {
    Hole& bot = *Instantiate(references.hole)->Get<Hole>();
    // Places are used again in turn when there are fewer of them than bots: with 8 places, bot 9
    // starts where bot 1 does. Without places a bot stays where it was instantiated.
    if (!places.empty()) bot.HoleMovementTransform()->SetPosition(places[size_t(i) % places.size()]->Position());
    bot.PlayerId = i;
    bot.IsBot = true;
    bot.BotHoleController = bot.object->Add<BotBattleRoyale>();
    AddBot(bot, looks, m_XPTableData->StartSize());
  }
  Session().TotalBotsSpawned += m_holeCount - 1;
}

void BattleRoyaleGameManager::GameStart() {
  BaseGameManager::GameStart();
  LetHolesMove();
  ShowHoleCount();
  Start(*this, RankHoles());
}

void BattleRoyaleGameManager::ShowHoleCount() const {
  if (Ref<PlayersCounterHUD> counter; Hud() && Hud()->TryGet(counter)) counter->SetCount(int(Session().CurrentHoles.size()));
}

// The level counts first and points only break a tie: level 5 with 10 points beats level 4 with
// 900. Two equal holes are neither better than the other, as a sort needs it.
bool BattleRoyaleGameManager::IsBetter(const Hole& a, const Hole& b) const {
  return a.Level != b.Level ? a.Level > b.Level : a.Points > b.Points;
}

// Ranks before each wait of 0.2 seconds, and five such waits make one second of the match. A pass
// that finds the game paused doesn't raise the counter, so the pause isn't counted as time, though
// the ranking goes on.
Routine BattleRoyaleGameManager::RankHoles() {
  GameSessionService& session = Session();
  session.TimeSinceStartOfTheGameInSeconds = 0;
  for (int fifths = 0; !session.HasGameEnded;) {
    UpdateRanking();
    co_await Delay(0.2);
    co_await Reach(Moment::Late);
    if (session.GameIsPaused() || ++fifths < 5) continue;
    fifths = 0;
    CountElapsedSecond();
    session.FireGameTickEvent(session.TimeSinceStartOfTheGameInSeconds, session.GameTimeLeft);
    co_await WaitForBoostersBuyMoreFinishes();
  }
}

// ---- Captures and kills

void BattleRoyaleGameManager::OnFallingObjectRegistered(FallingObjectBehaviour& behaviour) {
  Session().CurrentFallingObjects.Add(&behaviour);
}

void BattleRoyaleGameManager::ProcessCapture(FallingObjectBehaviour& captured, int holeId) {
  if (holeId < 0 || Session().HasGameEnded) return;
  // Listeners are told before the hole is looked up, so they hear of the capture even when no hole
  // has this id any more.
  const int points = TellCapture(captured, holeId);
  const Ref<Hole> hole = GetHole(holeId);
  if (!hole) return;
  const FallingObject& thing = *captured.FallingObject();
  if (points > 0) ApplyPointsAndXpToHole(*hole, points, points, true);
  if (hole == CurrentHole()) {
    ++ObjectsEaten;
    if (Ref<FloatingTextHUD> texts; points > 0 && Hud() && Hud()->TryGet(texts)) texts->ShowPoints(points);
    CollectCurrencies(thing);
  }
}

void BattleRoyaleGameManager::ProcessKill(int killerHoleId, int victimHoleId) {
  GameSessionService& session = Session();
  if (session.HasGameEnded) return;
  const auto [killer, victim] = session.GetHoleReferencesFromIds(killerHoleId, victimHoleId);
  // A victim can be reported twice; the second report must not pay the killer again or shorten the
  // list once more.
  if (!killer || !victim || victim->IsDead) return;
  // Worked out while the victim is still as it was, before the kill is processed and it dies.
  const int points = CalculatePointsGivenOnKill(*victim);
  BaseGameManager::ProcessKill(killerHoleId, victimHoleId);
  ApplyPointsAndXpToHole(*killer, points, points, true);
  if (killer == CurrentHole()) CelebrateKill(points);
  if (victim == CurrentHole()) {
    OnHoleKilledPlayer.Raise();
    ++DeathCount;
    m_battleRoyaleGameOverData.Killer = killer;
  }
  if (const Ref<HoleController> controller = victim->Get<HoleController>()) controller->StopMoving();
  victim->Die(false, false);
  // This must come before the next two calls, since both read the length of the list.
  std::erase(session.CurrentHoles, victim);
  ShowHoleCount();
  CheckGameOver();
}

void BattleRoyaleGameManager::CelebrateKill(int points) {
  if (!FeatureManager::AreKillsEmphasized()) SoundManager::PlaySound("Kill");
  const bool counts = Time::worldNow - _lastKillTime > GAME_KILL_COOLDOWN;
  _killStreakCount = counts ? _killStreakCount + 1 : 1;
  KillCount += counts;
  _lastKillTime = Time::worldNow;
  OnPlayerKilledHole.Raise();
  if (Ref<FloatingTextHUD> texts; Hud() && Hud()->TryGet(texts)) texts->ShowKill(KillCount, _killStreakCount, points);
}

// ---- The end

void BattleRoyaleGameManager::CheckGameOver() {
  const std::vector<Ref<Hole>>& holes = Session().CurrentHoles;
  if (IsDecided()) return;
  // The holes still alive are all placed before him: with 9 left his rank is 9 from 0, the tenth
  // place.
  if (std::find(holes.begin(), holes.end(), CurrentHole()) == holes.end()) return Decide(EndGameResult::Eaten, int(holes.size()));
  // The player is in the list, or the line above would have returned, so the single hole left is
  // his.
  if (holes.size() == 1) Decide(EndGameResult::Success, 0);
}

// Fills the data for the result screen and pays at once, while the end itself waits so that the
// last bite is seen. What was found on the way is paid here for a win only.
void BattleRoyaleGameManager::Decide(EndGameResult result, int rank) {
  m_battleRoyaleGameOverData.GameResult = result;
  m_battleRoyaleGameOverData.Rank = rank;
  const bool win = result == EndGameResult::Success;
  if (win) m_battleRoyaleGameOverData.Killer = nullptr;
  m_end.PayRank(rank);
  if (win) m_end.PayFinds();
  if (win) PlayerCanShowWinVFX.Raise();
  Start(EndAfter(win ? WinDelay : DeathDelay, result));
}

void BattleRoyaleGameManager::End(EndGameResult result) {
  OptimizationCustomEventTrackerWrapper::TrackViewExit(OptimizationCustomEventTrackerWrapper::SPECIFIC_GAME_MODE_VIEW);
  if (!IsDecided()) {  // ended from outside
    const bool win = result == EndGameResult::Success;
    m_battleRoyaleGameOverData.GameResult = result;
    // He still counts among the holes here, hence the minus one: 10 in the list give rank 9, just
    // as if he were eaten now.
    m_battleRoyaleGameOverData.Rank = win ? 0 : std::max(0, int(Session().CurrentHoles.size()) - 1);
    if (win) m_end.PayRank(0);
  }
  if (const Ref<Hole> player = CurrentHole()) player->Position = m_battleRoyaleGameOverData.Rank + 1;
  BaseGameManager::End(result);
  // Without a result the match is closed by the base class, but no screen opens.
  if (result == EndGameResult::Undefined) return;
  SortHoles(Session().CurrentHoles);
  const BattleRoyaleGameOverData& data = m_battleRoyaleGameOverData;
  if (const auto screens = ServiceLocator::FindGlobal<UIService>())
    screens->OpenScreen<BattleRoyaleGameOverScreen>({{}, data.GameResult, data.Rank, m_holeCount, data.Killer, 0}, UILayer::Popups);
}

}  // namespace game
