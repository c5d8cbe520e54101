#include "game/match/StageProgressionController.h"

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "game/core/IDataSource.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/MissedRewards.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopups.h"
#include "game/economy/SkinsManager.h"
#include "game/feel/SoundManager.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleVFXService.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/MissionsHUD.h"
#include "game/levels/DifficultyConfigs.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/Referee.h"
#include "game/levels/StageData.h"
#include "game/levels/StarResultsService.h"
#include "game/liveops/LevelRaceService.h"
#include "game/liveops/LiveOpsEventScheduler.h"
#include "game/match/DeathUIService.h"
#include "game/match/HalfTimeService.h"
#include "game/match/MatchAchievements.h"
#include "game/match/TutorialSequence.h"
#include "game/meta/AchievementManager.h"
#include "game/meta/LootLairService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"

namespace game {

static constexpr float FinishStageMinDelay = 1.975f;  // seconds between the last goal and the end

static Ptr<LevelsService> Levels() { return ServiceLocator::FindGlobal<LevelsService>(); }

void StageProgressionController::OnStarted() {
  ServiceLocator::Global()->Get<SignalService>()->ObserveSignal<AllGoalsFinishedSignal>(this,
                                                                                        &StageProgressionController::OnAllGoalsFinished);
  Application::quitting.Add(this, [this] {
    if (AllMissionsCompleted) KeepWin();  // with what came since the goals were done
  });
}

void StageProgressionController::OnGameInit() {
  const Ptr<LevelsService> levels = Levels();
  LastGameStats = std::make_shared<GameStats>();
  LastGameStats->GameMode = GameModeManager::Instance()->CurrentGameMode();
  m_finishingStage = AllMissionsCompleted = false;
  if (const Ref<MapManager> maps = MapManager::Instance(); maps && maps->CurrentMap) LastGameStats->MapBiome = maps->CurrentMap->m_biome;
  if (!Enabled() || !CurrentLevel()) return;
  LastGameStats->LevelIndex = levels->CurrentLevelIndex();
  LogChannels::Levels.LogDebug("New game started, resetting stats:\n" + LastGameStats->ToString());
  levels->TrackAnalyticsStart();
  if (const Ref<MissionsHUD> missions = HudElement<MissionsHUD>()) missions->Initialize(CurrentStage(), CurrentLevel()->GetGoals());
  ServiceLocator::Global()->Get<SignalService>()->DispatchSignal<GameStartedSignal>(CurrentLevel()->GetGoals());
}

void StageProgressionController::OnGameStart() {
  if (!Enabled() || !CurrentLevel()) return;
  const Ref<BaseGameHud> hud = FindFirst<BaseGameHud>(true);
  if (!ShowJoystickTutorial() && hud) {
    const Ref<SceneObject> tutorial = Instantiate(CurrentStage()->_tutorialSequence, {.parent = hud->TutorialParent});
    m_tutorialSequenceInstance = tutorial->Get<TutorialSequence>();
    return Start(m_tutorialSequenceInstance->StartAsync());
  }
  const Ref<MissionsHUD> missions = HudElement<MissionsHUD>();
  if (!missions) return;
  missions->Show();
  const Ref<StageData> stage = CurrentStage();
  const bool hasHint = stage && stage->_hintBalloonData && !IsHintCompleted(stage->_hintBalloonData->_type);
  if (hasHint && !ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud) Start(missions->ShowHintBalloon(missions->Lifetime()));
}

// The level after a won one hands out a hole to wear; also those of earlier levels that the player doesn't have.
static std::vector<Ptr<IReward>> HolesOfWonLevels() {
  constexpr size_t AtOnce = 3;  // more wait for the next won level
  std::vector<Ptr<IReward>> holes;
  const Ref<SkinsManager> skins = SkinsManager::Instance();
  if (!skins) return holes;
  for (const Ptr<RewardSkin>& reward : skins->GetSkinsUnlockedUpTo(GameData::CurrentLevelIndex())) {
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
  RewardsClaim{holes}.Grant(*ServiceLocator::Global()->Get<InventoryService>());
  std::vector<Ptr<IReward>> unseen = StageProgression::PendingRewards();
  unseen.insert(unseen.end(), holes.begin(), holes.end());
  GameData::SetPendingLevelRewards(RewardsListParser::RewardsToJson(unseen));
}

void StageProgressionController::BookWonLevel() {
  const Ref<StageData> stage = CurrentStage();
  if (stage && stage->_hintBalloonData) SetHintCompleted(stage->_hintBalloonData->_type, true);
  GameData::StageCompleted();
  HandOut(HolesOfWonLevels());
  const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
  if (chests && chests->LevelChest()) chests->LevelChest()->GrantReached();
}

// ---- A win that is celebrated, and not booked yet

// All that a won match brings. Wins that older versions kept lack what was added here since.
struct KeptWin {
  int level = -1, seconds = 0, bonusSeconds = 0, coins = 0, gems = 0;
  int points = 0, rank = 1;
  double mass = 0;
  std::vector<LiveOpsTournamentsResourceData> items;  // of hunts
  void Describe(Fields& f) {
    f(NAMED(level))(NAMED(seconds))(NAMED(bonusSeconds))(NAMED(coins))(NAMED(gems));
    f(NAMED(points))(NAMED(rank))(NAMED(mass))(NAMED(items));
  }
};

void StageProgressionController::KeepWin() const {
  Ptr<GameSessionService> session;
  if (!Enabled() || LastGameStats->LevelIndex < 0 || !ServiceLocator::TryGetSceneService(session)) return;
  if (!session->HasGameStarted || session->HasGameEnded) return;  // the next one still loads, or it is booked
  const auto win = std::make_shared<KeptWin>(KeptWin{.level = LastGameStats->LevelIndex,
                                                     .seconds = ToInt(LastGameStats->ElapsedTime.Seconds()),
                                                     .bonusSeconds = ToInt(LastGameStats->BonusInitialTime.Seconds()),
                                                     .coins = session->CoinsCollected,
                                                     .gems = session->GemsCollected});
  if (const Ref<Hole> player = session->CurrentHole) {
    win->points = player->Points;
    win->rank =
        1 + int(std::ranges::count_if(session->CurrentHoles, [&](const Ref<Hole>& hole) { return hole && hole->Points > player->Points; }));
    win->mass = player->MassCollected;
  }
  if (const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>())
    win->items = rewards->CalculatePendingLiveOpsTournamentResources();
  Preferences::Set(KeptWinKey, RecordText::Of(win).text);
  LevelRaceService::KeepResult(true);
  if (Ptr<MatchAchievements> achievements; ServiceLocator::TryGetSceneService(achievements)) achievements->Save();
}

// What the end of the match would have counted.
static void Count(const KeptWin& win) {
  PlayerData& player = *PlayerData::Instance();
  player.SetTotalMass(player.TotalMass() + std::max(win.mass, 0.));
  player.KeepIfBest(GameModeManager::GetModeId(GameMode::Timer), float(win.points));
  ABTestLoader::GetRemoteConfig<AdaptiveDifficultyConfig>()->OnMatchEnded(std::max(win.rank, 1) - 1);
  if (const Ref<AchievementManager> achievements = AchievementManager::Instance())
    MatchAchievements::CountMatch(*achievements, win.rank, win.rank == 1);
  if (const Ref<LiveOpsEventScheduler> hunts = LiveOpsEventScheduler::Instance())
    for (const LiveOpsTournamentsResourceData& item : win.items) hunts->ApplyScoreReward(item.resourceType, item.amount);
  GameData::OnGameCompleted();
  AnalyticsController::GameEnd(
      {.result = EndGameResult::Success, .score = win.points, .seconds = float(win.seconds), .position = win.rank});
  Levels()->SendMatchCompletedAnalytics(GameData::GameCount());
}

void StageProgressionController::BookKeptWin() {
  const RecordText kept{Preferences::GetText(KeptWinKey)};
  if (kept.text.empty()) return;
  Preferences::Delete(KeptWinKey);
  std::shared_ptr<KeptWin> win;
  if (!kept.Fill(win)) throw Error("A part of what the last match has won is damaged: " + kept.text);
  if (win->level != GameData::CurrentLevelIndex()) return;
  Preferences::Delete(AppExitWhilePlayingSagaMapSignal::GAME_ROUND_ID_FLAG_NAME);  // nobody has left it
  *LastGameStats = {.LevelIndex = win->level,
                    .GameMode = GameMode::Timer,
                    .ElapsedTime = Duration::FromSeconds(win->seconds),
                    .BonusInitialTime = Duration::FromSeconds(win->bonusSeconds),
                    .MapBiome = Levels()->CurrentBiome()};
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  Guard("the end of the last match", [&] {  // whatever fails, it is won
    services->Get<SignalService>()->DispatchSignal<GameFinishedSignal>(EndGameResult::Success, false);
    BookResult(EndGameResult::Success);
    Count(*win);
  });
  OrderedMap<ResourceType, int> money{{ResourceType::Coins, win->coins}, {ResourceType::Gems, win->gems}};
  for (const ResourceData& one : GetResourcesForCurrentStage()) money[one.resourceType] = AddInRange(money[one.resourceType], one.amount);
  RewardsClaim claim{.InventoryTransactionPlacement = InventoryTransactionPlacement::game_finish, .TitleKey = "TXT_GAME_OVER_VICTORY"};
  for (auto [type, amount] : money)
    if (amount > 0) claim.RewardsToGive.push_back(Make<RewardCurrency>(type, amount, "won_level"));
  if (!claim.RewardsToGive.empty()) services->Get<MissedRewards>()->Add(std::move(claim));
  BookWonLevel();
  Levels()->UpdateCurrentStage();  // home shows the next one
}

void StageProgressionController::CompleteStage() {
  AllMissionsCompleted = true;
  Ptr<GameSessionService> session;
  const bool isRunning = ServiceLocator::TryGetSceneService(session);
  LastGameStats->ElapsedTime = Duration::FromSeconds(isRunning ? session->TimeSinceStartOfTheGameInSeconds : -1);
  KeepWin();
  Ptr<EndOfLevelMechanicService> endOfLevel;
  if (ServiceLocator::TryGetSceneService(endOfLevel) && endOfLevel->HasEndOfLevelMechanic()) {
    IEndofLevelMechanicHandler& handler = *endOfLevel->CurrentEndOfLevelMechanicHandler;
    if (handler.CanStart() && !handler.HasStarted()) return handler.OnStageCompleted();
  }
  FinishStage();
}

void StageProgressionController::FinishStage() {
  if (std::exchange(m_finishingStage, true)) return;
  if (Ptr<HalfTimeService> breaks; ServiceLocator::TryGetSceneService(breaks)) breaks->HideHalfTime(false);
  Start(Finish());
}

Task<> StageProgressionController::Finish() {
  const Ref<Referee> match = Referee::Instance();
  if (!match) co_return;
  KeepWin();  // with what came since the goals were done
  const Token token = match->Lifetime();
  const auto isPlaying = [match] { return match && !match->Session().HasGameEnded; };
  const auto canFinish = [isPlaying] { return !IsPlayerAsked() || !isPlaying(); };
  if (!canFinish() && co_await Quietly(Until(canFinish, token))) co_return;
  if (isPlaying()) {
    Ptr<HoleVFXService> effects;
    Ptr<LevelGoalService> goals;
    ServiceLocator::TryGetSceneService(goals);
    const float winDelay = ServiceLocator::TryGetSceneService(effects) ? float(effects->GetWinDelayMs()) / 1000 : 0;
    const float particlesDelay =
        winDelay > 0 && !(goals && goals->IsPercentGoalActive()) ? float(effects->GetWinParticlesStartDelayMs()) / 1000 : 0;
    if (particlesDelay > 0 && co_await Quietly(Delay(particlesDelay, Clock::Scaled, token))) co_return;
    match->PlayerCanShowWinVFX.Raise();
    if (winDelay > 0) SoundManager::PlaySound("Victory");
    Ptr<EndOfLevelMechanicService> endOfLevel;  // what followed the goals was a celebration already
    const bool isCelebrated = ServiceLocator::TryGetSceneService(endOfLevel) && endOfLevel->CurrentEndOfLevelMechanicHandler->HasStarted();
    const float delay = isCelebrated ? 0 : std::max(winDelay, FinishStageMinDelay - particlesDelay);
    if (co_await Quietly(Delay(delay, Clock::Scaled, token))) co_return;
    if (!canFinish() && co_await Quietly(Until(canFinish, token))) co_return;
  }
  if (isPlaying()) {
    LogChannels::Levels.LogDebug("Stage completed");
    match->GameEnd(EndGameResult::Success);
    BookWonLevel();
  }
  m_finishingStage = false;
}

// ---- The end

void StageProgressionController::SaveResult() {
  const Ptr<LevelsService> levels = Levels();
  const int level = LastGameStats->LevelIndex;
  if (level < 0) return;  // forced by the level tool
  const std::shared_ptr<LevelPersistentData> result = levels->GetLevelPersistentData(level);
  if (const Ptr<StarResultsService> stars = ServiceLocator::FindGlobal<StarResultsService>())
    result->StarsEarned = stars->CalculateStarsForLevel(level, LastGameStats->ElapsedTime, LastGameStats->BonusInitialTime);
  const bool isBest = result->UpdateBestTimeIfBetter(LastGameStats->ElapsedTime);
  LogChannels::Levels.LogDebug(
      Format("Time: {0} (Best Time? {1})\nStars Earned: {2}", LastGameStats->ElapsedTime.Seconds(), isBest, result->StarsEarned));
  levels->SendLevelCompletedAnalytics(level);
  levels->SetLevelPersistentData(level, result);
}

void StageProgressionController::BookResult(EndGameResult result) {
  LastGameStats->Result = result;
  LogChannels::Levels.LogDebug("Game finished!\n" + LastGameStats->ToString());
  if (const auto lair = ServiceLocator::FindGlobal<LootLairService>()) lair->UpdateFeaturePersistedData(*LastGameStats);
  Preferences::Delete(KeptWinKey);
  if (!Enabled() || !CurrentLevel()) return;
  if (LastGameStats->LevelIndex >= 0) LevelRaceService::KeepResult(result == EndGameResult::Success);
  if (result == EndGameResult::Success) {
    std::vector<Ptr<IReward>> holes = CurrentLevel()->Rewards();  // all else is money, which the match pays
    std::erase_if(holes, [](const Ptr<IReward>& reward) { return bool(reward.As<RewardCurrency>()); });
    HandOut(holes);
    SaveResult();
  }
}

void StageProgressionController::OnGameEnd(EndGameResult result) {
  BookResult(result);
  if (!Enabled() || !CurrentLevel()) return;
  if (m_tutorialSequenceInstance && m_tutorialSequenceInstance->IsRunning) m_tutorialSequenceInstance->ForceEnd();
  const bool isCompleted = AllMissionsAndEndOfLevelMechanicCompleted();
  Ptr<HoleVFXService> effects;  // with them it was heard already
  if (isCompleted && ServiceLocator::TryGetSceneService(effects) && effects->GetWinDelayMs() > 0) return;
  SoundManager::PlaySound(isCompleted ? "Victory" : "Game_Over");
}

void StageProgressionController::OnGameDestroy() {
  SkipNextStage() = false;
  if (const Ref<GameModeManager> modes = GameModeManager::Instance()) modes->SetLastMode(GameModeManager::GetModeId(GameMode::Timer));
  if (const Ptr<LevelsService> levels = Levels()) levels->OnGameDestroy();
}

bool StageProgressionController::PendingRewardsPopupTriggerStrategy::ShouldTrigger() const { return !PendingRewards().empty(); }

Task<> StageProgressionController::PendingRewardsPopupTriggerStrategy::ExecuteAndAwaitAsync(Token) {
  RewardsClaim claim{.RewardsToGive = PendingRewards()};
  claim.OnGranted = [] { GameData::SetPendingLevelRewards(""); };
  claim.TitleKey = "TXT_SKINS_UNLOCKED_TITLE";
  co_await RewardsPopups::Show<RewardsPopup_Sequential>(std::move(claim));
}

}  // namespace game
