/*
 * Leads a match from its start to its end and makes sure that a win is booked early. When all
 * goals are done, CompleteStage books the win, then either hands over to the end-of-level mechanic
 * or calls FinishStage. That starts Finish, which waits for open questions and the celebration
 * before it ends the match, while KeepWin books again and again beside it. AllMissionsCompleted
 * and m_finishingStage carry the state between these steps, and OnGameInit has to reset them for
 * each match.
 */
#include "game/match/StageProgressionController.h"

#include "engine/base/Wait.h"
#include "engine/device/Application.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopups.h"
#include "game/feel/SoundManager.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/HoleVFXService.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/MissionsHUD.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/StageData.h"
#include "game/match/BaseGameManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/HalfTimeService.h"
#include "game/match/MatchBooking.h"
#include "game/match/TutorialSequence.h"
#include "game/meta/RevengeService.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"

namespace game {

static constexpr float FinishStageMinDelay = 1.975f;  // seconds between the last goal and the end

static Ptr<LevelsService> Levels() { return ServiceLocator::FindGlobal<LevelsService>(); }

void StageProgressionController::OnStarted() {
  ServiceLocator::Global()->Get<SignalService>()->ObserveSignal<AllGoalsFinishedSignal>(this,
                                                                                        &StageProgressionController::OnAllGoalsFinished);
  Application::quitting.Add(this, [this] {
    if (AllMissionsCompleted) MatchBooking::KeepWin();  // with what came since the goals were done
  });
}

void StageProgressionController::OnGameInit() {
  const Ptr<LevelsService> levels = Levels();
  // A new object instead of a cleared one, so whoever still holds the stats of the last match
  // keeps its numbers.
  LastGameStats = std::make_shared<GameStats>();
  LastGameStats->GameMode = GameModeManager::Instance()->CurrentGameMode();
  // Left standing from the last match, the first flag would make FinishStage return at once, and
  // the second would book a win on quitting.
  m_finishingStage = AllMissionsCompleted = false;
  if (const Ref<MapManager> maps = MapManager::Instance(); maps && maps->CurrentMap) LastGameStats->MapBiome = maps->CurrentMap->m_biome;
  // Mode and biome are noted for every match; what follows needs a level.
  if (!PlayedLevel()) return;
  LastGameStats->LevelIndex = levels->CurrentLevelIndex();
  LogChannels::Levels.LogDebug("New game started, resetting stats:\n" + LastGameStats->ToString());
  levels->TrackAnalyticsStart();
  if (const Ref<MissionsHUD> missions = HudElement<MissionsHUD>()) missions->Initialize(CurrentStage(), CurrentLevel()->GetGoals());
  ServiceLocator::Global()->Get<SignalService>()->DispatchSignal<GameStartedSignal>(CurrentLevel()->GetGoals());
}

void StageProgressionController::OnGameStart() {
  if (!PlayedLevel()) return;
  if (const auto revenge = ServiceLocator::FindGlobal<RevengeService>()) Guard("a revenge", [&] { revenge->OnGameStart(); });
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

void StageProgressionController::CompleteStage() {
  AllMissionsCompleted = true;
  Ptr<GameSessionService> session;
  const bool isRunning = ServiceLocator::TryGetSceneService(session);
  // Without a running session the time is noted as -1 seconds, which no real match can have.
  LastGameStats->ElapsedTime = Duration::FromSeconds(isRunning ? session->TimeSinceStartOfTheGameInSeconds : -1);
  // Booked before anything that takes time, so the win doesn't depend on the celebration being
  // seen to its end.
  MatchBooking::KeepWin();
  Ptr<EndOfLevelMechanicService> endOfLevel;
  if (ServiceLocator::TryGetSceneService(endOfLevel) && endOfLevel->HasEndOfLevelMechanic()) {
    IEndofLevelMechanicHandler& handler = *endOfLevel->CurrentEndOfLevelMechanicHandler;
    // The handler takes over and the stage isn't finished here. A mechanic that has started
    // already, or can't start, falls through to FinishStage.
    if (handler.CanStart() && !handler.HasStarted()) return handler.OnStageCompleted();
  }
  FinishStage();
}

void StageProgressionController::FinishStage() {
  // Tests and sets the flag in one step, so a second call during the celebration doesn't start a
  // second Finish.
  if (std::exchange(m_finishingStage, true)) return;
  if (Ptr<HalfTimeService> breaks; ServiceLocator::TryGetSceneService(breaks)) breaks->HideHalfTime(false);
  Start(Finish());
}

Task<> StageProgressionController::Finish() {
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  if (!match) co_return;
  // The waits below hang on the lifetime of the match: when it goes away, they are cut short and
  // this task returns without ending anything.
  const Token token = match->Lifetime();
  Start(KeepWin(token));
  const auto isFree = [match] { return !IsPlayerAsked() || match->Session().HasGameEnded; };
  if (!isFree() && co_await Quietly(Until(isFree, token))) co_return;
  // The wait is over either because the player has answered or because the match has ended
  // meanwhile. In the second case it must not be ended again.
  if (match->Session().HasGameEnded) co_return;
  Ptr<HoleVFXService> effects;
  Ptr<LevelGoalService> goals;
  ServiceLocator::TryGetSceneService(goals);
  const float winDelay = ServiceLocator::TryGetSceneService(effects) ? float(effects->GetWinDelayMs()) / 1000 : 0;
  // The particles get a delay of their own only when there is a win delay and no percent goal is
  // active; otherwise they start at once. A win delay above 0 also means that effects was found,
  // so it can be used here.
  const float particlesDelay =
      winDelay > 0 && !(goals && goals->IsPercentGoalActive()) ? float(effects->GetWinParticlesStartDelayMs()) / 1000 : 0;
  if (particlesDelay > 0 && co_await Quietly(Delay(particlesDelay, Clock::Scaled, token))) co_return;
  match->PlayerCanShowWinVFX.Raise();
  // OnGameEnd leaves out its own sound under the same condition. The two tests must stay alike, or
  // the fanfare is heard twice or not at all.
  if (winDelay > 0) SoundManager::PlaySound("Victory");
  Ptr<EndOfLevelMechanicService> endOfLevel;  // what followed the goals was a celebration already
  const bool isCelebrated = ServiceLocator::TryGetSceneService(endOfLevel) && endOfLevel->CurrentEndOfLevelMechanicHandler->HasStarted();
  LogChannels::Levels.LogDebug("Stage completed");
  // What was already spent on the particles is taken off the minimum: with a win delay of 1 and a
  // particles delay of 0.5 seconds, the larger of 1 and 1.475 is waited, so 1.975 in all. A win
  // delay of 3 would be waited in full after the particles.
  co_await match->EndAfter(isCelebrated ? 0 : std::max(winDelay, FinishStageMinDelay - particlesDelay), EndGameResult::Success);
}

// The clock stands, yet he eats on.
Task<> StageProgressionController::KeepWin(Token token) {
  // Books once right away, then after each second of scaled time. The loop ends when the match
  // goes away or when OnGameEnd clears m_finishingStage.
  do MatchBooking::KeepWin();
  while (!co_await Quietly(Delay(1, Clock::Scaled, token)) && m_finishingStage);
}

// ---- The end

void StageProgressionController::OnGameEnd() {
  // Cleared before the test for a level, so the loop in KeepWin stops in either case.
  m_finishingStage = false;
  if (!PlayedLevel()) return;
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
  // The stored rewards are overwritten when they have been granted, not when the popup opens.
  // Until then ShouldTrigger still finds them.
  claim.OnGranted = [] { GameData::SetPendingLevelRewards(""); };
  claim.TitleKey = "TXT_SKINS_UNLOCKED_TITLE";
  co_await RewardsPopups::Show<RewardsPopup_Sequential>(std::move(claim));
}

}  // namespace game
