/*
 * Turns the record of a match into everything it leaves behind: saved results, counts, reports,
 * money and holes to wear. Book takes a finished record through a row of guarded counting steps,
 * and then, if the finds are kept, through payment and the move to the next level. Measure fills
 * such a record from the running match. For a won level KeepWin stores the record as text in the
 * preferences under StageProgression::KeptWinKey, and BookKeptWin reads it back at a later start
 * and sends it through the same Book. Book deletes that key, so a win booked in the usual way
 * isn't booked again from its kept copy.
 */
#include "game/match/MatchBooking.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/core/IDataSource.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTracking.h"
#include "game/economy/MissedRewards.h"
#include "game/economy/Reward.h"
#include "game/economy/SkinsManager.h"
#include "game/hole/Hole.h"
#include "game/levels/DifficultyConfigs.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageData.h"
#include "game/levels/StarResultsService.h"
#include "game/liveops/HoleEscapeEventInstance.h"
#include "game/liveops/LevelRaceService.h"
#include "game/liveops/LiveOpsEventScheduler.h"
#include "game/match/BaseGameManager.h"
#include "game/match/MatchAchievements.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/meta/AchievementManager.h"
#include "game/meta/LootLairService.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using Placement = InventoryTransactionPlacement;

// ---- What is counted, won or lost

static void SaveResult(const GameStats& match) {
  // Reached through CountLevel for completed levels alone, so a lost try leaves the stored stars
  // and best time as they were.
  const Ptr<LevelsService> levels = GameData::LevelsService();
  const std::shared_ptr<LevelPersistentData> result = levels->GetLevelPersistentData(match.LevelIndex);
  // Without the star service the stars stored earlier stay. The stars depend on the time the level
  // took and on the bonus time it began with.
  if (const Ptr<StarResultsService> stars = ServiceLocator::FindGlobal<StarResultsService>())
    result->StarsEarned = stars->CalculateStarsForLevel(match.LevelIndex, match.ElapsedTime, match.BonusInitialTime);
  const bool isBest = result->UpdateBestTimeIfBetter(match.ElapsedTime);
  LogChannels::Levels.LogDebug(
      Format("Time: {0} (Best Time? {1})\nStars Earned: {2}", match.ElapsedTime.Seconds(), isBest, result->StarsEarned));
  levels->SendLevelCompletedAnalytics(match.LevelIndex);
  // The entry fetched above has been changed in place; here it is handed back under the same
  // index, with stars and best time together.
  levels->SetLevelPersistentData(match.LevelIndex, result);
}

// Works with and without a running match. At the game's start, when a kept win is booked, there is
// none, and the report keeps the time, points and rank of the record alone.
static void ReportEnd(const GameStats& match) {
  MatchReport report{.result = match.Result, .score = match.Points, .seconds = float(match.ElapsedTime.Seconds()), .position = match.Rank};
  report.additionalScores = match.AdditionalScores;
  if (const Ref<BaseGameManager> running = BaseGameManager::Instance()) {  // of a kept win nothing more is known
    report.kills = running->KillCount;
    report.deathCount = running->DeathCount;
    report.objectsEaten = running->ObjectsEaten;
    report.holeSize = running->CurrentHole() ? float(running->CurrentHole()->Level) : 0;
    report.totalBots = running->Session().TotalBotsSpawned;
    report.spawnGroupIndex = running->SpawnGroupIndex;
    // Replaces the time taken from the record above: while the match still exists, the session's
    // own clock counts.
    report.seconds = float(running->Session().TimeSinceStartOfTheGameInSeconds);
  }
  AnalyticsController::GameEnd(report);
  BaseGameManager::TrackFunnel("game_complete_{0:00}");
  // Book runs this step last, so the game count is read after CountForPlayer has called
  // OnGameCompleted. Another order could send another number.
  if (const auto levels = ServiceLocator::FindGlobal<LevelsService>()) levels->SendMatchCompletedAnalytics(GameData::GameCount());
}

// The signal's second value is true for a match outside of the level progression.
static void Tell(const GameStats& match) {
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->DispatchSignal<GameFinishedSignal>(match.Result, !StageProgression::Enabled());
}

static void CountForLair(const GameStats& match) {
  if (const auto lair = ServiceLocator::FindGlobal<LootLairService>()) lair->UpdateFeaturePersistedData(match);
}

// A negative index stands for a match without a level, which has no level result. The race hears
// of wins and losses. After KeepWin it hears of the same win a second time, so KeepResult has to
// bear that.
static void CountLevel(const GameStats& match) {
  if (match.LevelIndex < 0) return;
  LevelRaceService::KeepResult(match.IsLevelCompleted());
  if (match.IsLevelCompleted()) SaveResult(match);
}

static void CountHunts(const GameStats& match) {
  if (const Ref<LiveOpsEventScheduler> hunts = LiveOpsEventScheduler::Instance()) hunts->OnGameOver(match.Items, match.AreFindsKept());
}

static void CountForPlayer(const GameStats& match) {
  PlayerData& player = *PlayerData::Instance();
  // A negative mass counts as 0, so the player's total can't shrink here.
  player.SetTotalMass(player.TotalMass() + std::max(match.Mass, 0.));
  if (match.GameMode == GameMode::Timer) {
    player.KeepIfBest(GameModeManager::GetModeId(GameMode::Timer), float(match.Points));
    // The record counts ranks from 1, the config from 0: rank 3 is passed as 2. A record without a
    // rank has 0, and the maximum makes it 0 here as well, not -1.
    ABTestLoader::GetRemoteConfig<AdaptiveDifficultyConfig>()->OnMatchEnded(std::max(match.Rank, 1) - 1);
  }
  if (GameData::IsInitialized()) GameData::OnGameCompleted();
}

static void SaveAchievements() {  // those that the running match has counted
  if (Ptr<MatchAchievements> achievements; ServiceLocator::TryGetSceneService(achievements)) achievements->Save();
}

// The running match's own counts are saved first, if its scene service still exists. The rank
// comes from the record, so it counts for a kept win too, whose match is long gone.
static void CountForAchievements(const GameStats& match) {
  SaveAchievements();
  if (const Ref<AchievementManager> achievements = AchievementManager::Instance()) MatchAchievements::CountMatch(*achievements, match.Rank);
}

// ---- What a win gives

static GameRewardsService::Gains MoneyOf(const GameStats& win) {
  // What was picked up and what the stage pays are kept under separate placements, because Book
  // pays each placement as a transaction of its own.
  GameRewardsService::Gains money{{Placement::ingame_gathering, {{ResourceType::Coins, win.Coins}, {ResourceType::Gems, win.Gems}}}};
  // Asks for the current stage, so this has to run before LeadOn completes it. Both callers, Book
  // and BookKeptWin, keep to that order.
  if (PlayedLevel()) money.Add(Placement::game_finish, StageProgression::Instance()->GetResourcesForCurrentStage());
  return money;
}

// Pays one placement in one transaction. The list comes by value because it is trimmed here: 120
// coins and 0 gems become a transaction of 120 coins alone.
void MatchBooking::Pay(Placement placement, std::vector<ResourceData> money) {
  using SubPlacement = InventoryTransactionSubPlacement;
  std::erase_if(money, [](const ResourceData& one) { return one.amount < 1; });
  const Ptr<InventoryService> inventory = ServiceLocator::FindGlobal<InventoryService>();
  // When nothing is left after the trimming, no transaction is started, and the one registered
  // earlier for this placement stays registered.
  if (money.empty() || !inventory) return;
  const Ptr<InventoryTransaction> transaction =
      inventory->StartTransaction(placement, StageProgression::Enabled() ? SubPlacement::PROGRESSION_GAME : SubPlacement::SPECIAL_MODE_GAME,
                                  sdk::AnalyticsStorageHelper::GetGameRoundId());
  if (const auto history = ServiceLocator::FindGlobal<InventoryHistoryService>()) {  // who doubles the reward later names it
    // The older id has to go first, so that the placement leads to this payment and not to one
    // before it.
    history->UnregisterTransactionIdPlacementType(placement);
    history->RegisterTransactionIdPlacementType(placement, transaction->TrackingData.TransactionId);
  }
  for (const ResourceData& one : money) transaction->AddResource(one);
  transaction->FinishTransaction();
}

// The level after a won one hands out a hole to wear; also those of earlier levels that the player doesn't have.
static std::vector<Ptr<IReward>> HolesOfWonLevels() {
  constexpr size_t AtOnce = 3;  // more wait for the next won level
  std::vector<Ptr<IReward>> holes;
  // Runs after LeadOn has called StageCompleted, so the current level is the one after the won
  // level, and its hole is among those looked at.
  const Ref<SkinsManager> skins = SkinsManager::Instance();
  if (!skins) return holes;
  for (const Ptr<RewardSkin>& reward : skins->GetSkinsUnlockedUpTo(GameData::CurrentLevelIndex())) {
    // Just the missing holes count towards the limit. If five are missing, this win brings three;
    // once these are unlocked, the next win skips them and brings the other two.
    if (holes.size() == AtOnce) break;
    if (skins->IsSkinUnlocked(reward->Skin->id)) continue;
    reward->Source = "level_skin_unlocked";
    holes.push_back(reward);
  }
  return holes;
}

// They are the player's at once, and home shows them.
static void HandOut(const std::vector<Ptr<IReward>>& holes) {
  if (holes.empty()) return;
  // Rewards that home hasn't shown yet are kept and the new ones go behind them. LeadOn calls this
  // twice in a row, and the second call would otherwise wipe out the first one's.
  std::vector<Ptr<IReward>> unseen = StageProgression::PendingRewards();
  unseen.insert(unseen.end(), holes.begin(), holes.end());
  std::string text = RewardsListParser::RewardsToJson(unseen);  // before it is his: what can't be written would be given again
  RewardsClaim{holes}.Grant(*ServiceLocator::Global()->Get<InventoryService>());
  // Stored after the grant: if that throws, the old list stays, and home doesn't show what was not
  // given.
  GameData::SetPendingLevelRewards(std::move(text));
}

// Moves the player on from a won level. The order matters: the stage is completed first, then the
// level's own rewards are granted, then the holes up to the new level, and at last the chest is
// asked for what has been reached.
static void LeadOn(const LevelConfig& won) {
  const Ref<StageData> stage = won.StageData();
  // The hint that belonged to this stage is marked as done.
  if (stage && stage->_hintBalloonData) StageProgression::SetHintCompleted(stage->_hintBalloonData->_type, true);
  GameData::StageCompleted();
  std::vector<Ptr<IReward>> holes = won.Rewards();
  std::erase_if(holes, [](const Ptr<IReward>& reward) { return bool(reward.As<RewardCurrency>()); });  // it is paid
  HandOut(holes);
  // Looked up after the level's own rewards are granted, so a hole among those is already the
  // player's and isn't handed out twice.
  HandOut(HolesOfWonLevels());
  const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
  if (chests && chests->LevelChest()) chests->LevelChest()->GrantReached();
}

// Expects a complete record, with its result set. It reads the match from the record and not from
// the scene, apart from the steps that look for a running match themselves, so it also serves at
// the game's start.
void MatchBooking::Book(const GameStats& match) {
  // The record becomes the last match's for whoever asks the progression later, before the first
  // step runs.
  if (const Ref<StageProgression> stages = StageProgression::Instance()) *stages->LastGameStats = match;
  LogChannels::Levels.LogDebug("Game finished!\n" + match.ToString());
  // Each step has a guard of its own and gets the same unchanged record.
  for (const auto count : {Tell, CountForLair, CountLevel, CountHunts, CountForPlayer, CountForAchievements, ReportEnd})
    Guard("what a match counts", [&] { count(match); });  // whatever fails, the others count
  // Gone before anything is paid: if the program ends during the payment, the next start finds no
  // kept win and can't pay it a second time.
  Preferences::Delete(StageProgression::KeptWinKey);
  Preferences::Delete(AppExitWhilePlayingSagaMapSignal::GAME_ROUND_ID_FLAG_NAME);  // nobody has left it
  // A match whose finds are lost ends here. It has been counted and reported, but pays nothing and
  // doesn't move the level on.
  if (!match.AreFindsKept()) return;
  Guard("what a match pays", [&] {
    for (auto [placement, money] : MoneyOf(match)) Pay(placement, money);
  });
  // Guarded apart from the payment, so a payment that fails doesn't hold the player on a level he
  // has won. The money has to come first, since it is looked up for the current stage.
  Guard("what follows a won level", [&] {
    if (const Ref<LevelConfig> level = PlayedLevel()) LeadOn(*level);
  });
}

// ---- A win that is celebrated, and not booked yet

GameStats MatchBooking::Measure(const BaseGameManager& match) {
  // Starts from a copy of the last record, because the level's index and the times are not set
  // here; they have to be in that record already. The result isn't set either: Run and BookKeptWin
  // do that.
  const Ref<StageProgression> stages = StageProgression::Instance();
  GameStats stats = stages ? *stages->LastGameStats : GameStats();
  const GameSessionService& session = match.Session();
  stats.GameMode = session.GameMode;
  stats.Coins = session.CoinsCollected;
  stats.Gems = session.GemsCollected;
  stats.AdditionalScores = match.GetAdditionalScores();
  // Without a hole the points, rank and mass stay as they were copied.
  if (const Ref<Hole> player = session.CurrentHole) {
    stats.Points = player->Points;
    stats.Rank = player->Position;
    stats.Mass = player->MassCollected;
  }
  if (const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>())
    stats.Items = rewards->CalculatePendingLiveOpsTournamentResources();
  return stats;
}

void MatchBooking::KeepWin() {
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  if (!match || !match->Session().HasGameStarted || match->Session().HasGameEnded) return;  // the next one still loads, or it is booked
  std::vector<Ref<Hole>> holes = match->Session().CurrentHoles;
  // Sorting a copy of the list leaves the session's own order alone. It has to come before
  // Measure, which reads the player's position.
  match->SortHoles(holes);  // for the player's rank
  const auto win = std::make_shared<GameStats>(Measure(*match));
  // Special modes have no level index, so nothing of them is kept.
  if (win->LevelIndex < 0) return;
  Preferences::Set(StageProgression::KeptWinKey, RecordText::Of(win).text);
  // These two are stored at once rather than with the record: at the next start the match's scene
  // service, which holds the counted achievements, is gone.
  LevelRaceService::KeepResult(true);
  SaveAchievements();
}

static const char* WhatQuittingExtraGameMeans() {
  const auto state = ServiceLocator::FindGlobal<SimpleApplicationStateService>();
  // Names what would be lost: ticket and energy, one of them, or nothing that was paid.
  if (state && state->IsTicketPaid()) return state->IsEnergyPaid() ? "TXT_EXIT_GAME_TICKET_ENERGY" : "TXT_EXIT_GAME_TICKET";
  return state && state->IsEnergyPaid() ? "TXT_EXIT_GAME_ENERGY" : "TXT_EXIT_GAME";
}

// The order of the questions decides. A match that is over or has paid costs nothing more, then
// come special modes, then a win already kept, and only for an undecided level do the win streak
// and the hole escape matter.
const char* MatchBooking::WhatQuittingMeans() {
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  if (!match || match->Session().HasGameEnded || match->Reward > 0) return "TXT_EXIT_TEXT";  // a finished speed run is paid early
  if (!StageProgression::Enabled()) return WhatQuittingExtraGameMeans();
  if (StageProgression::HasKeptWin()) return "TXT_EXIT_WON";
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  const auto escapes = ServiceLocator::FindGlobal<HoleEscapeService>();
  const bool isEscaping = escapes && escapes->IsAnyRunning();
  if (streak && streak->IsAtStake()) return isEscaping ? "TXT_EXIT_STREAK_ESCAPE" : "TXT_EXIT_STREAK";
  return isEscaping ? "TXT_EXIT_ESCAPE" : "TXT_EXIT_LEVEL";
}

// Does nothing without a kept record. It needs the player's level data loaded, because it compares
// the record with the current level.
void MatchBooking::BookKeptWin() {
  const RecordText kept{Preferences::GetText(StageProgression::KeptWinKey)};
  if (kept.text.empty()) return;
  // Deleted before it is read into a record: a damaged text raises its error once and not at each
  // start.
  Preferences::Delete(StageProgression::KeptWinKey);
  std::shared_ptr<GameStats> win;
  if (!kept.Fill(win)) throw Error("A part of what the last match has won is damaged: " + kept.text);
  // If the player is already at level 8, a record for level 7 has been overtaken and is dropped.
  if (win->LevelIndex != GameData::CurrentLevelIndex()) return;
  // The record was written while the match was still running, so its result has to be filled in
  // before Book asks for it.
  win->Result = EndGameResult::Success;
  win->GameMode = GameMode::Timer;
  win->MapBiome = GameData::LevelsService()->CurrentBiome();
  // Listed before Book, because Book completes the stage, and the stage's money is looked up for
  // the current one.
  RewardsClaim unseen{.TitleKey = "TXT_GAME_OVER_VICTORY"};
  for (const ResourceData& one : GameRewardsService::ListOf(MoneyOf(*win)))
    if (one.amount > 0) unseen.RewardsToGive.push_back(Make<RewardCurrency>(one, ""));
  Book(*win);
  if (!unseen.RewardsToGive.empty()) ServiceLocator::Global()->Get<MissedRewards>()->Add(std::move(unseen));
  GameData::LevelsService()->UpdateCurrentStage();  // home shows the next one
}

}  // namespace game
