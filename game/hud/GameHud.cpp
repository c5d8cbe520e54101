#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hud/BaseGameHud.h"
#include "game/hud/GameTimeHUD.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/hud/KillFeedback.h"
#include "game/hud/LiveOpsGameplayHUD.h"
#include "game/hud/PlayerAttackGameHUD.h"
#include "game/hud/RemainingTimeAlertHUD.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/LevelsService.h"

namespace game {

void GameHud::OnGameInit() {
  BaseGameHud::OnGameInit();
  m_playerAttackHUD = PlayerAttackGameHUD::InstantiateIfNeeded(m_playerAttackHUDPrefab);
}

void GameHud::OnPregame() {
  BaseGameHud::OnPregame();
  if (m_playerAttackHUD) m_playerAttackHUD->Show();
}

void GameHud::OnDestroyed() {
  BaseGameHud::OnDestroyed();
  if (m_playerAttackHUD) Destroy(m_playerAttackHUD->object);
}

void GameHud::Describe(Fields& f) {
  BaseGameHud::Describe(f);
  f(NAMED(m_playerAttackHUDPrefab));
}

void GameHud::OnGameStart() {
  Show();
  if (m_playerAttackHUD) Start(m_playerAttackHUD->LaunchInGameTransitionAsync());
  GameTimeHUD& time = *Get<GameTimeHUD>();
  time.StartTimer(m_gameSessionService->GameDurationInSeconds());
  time.Show();
  With<LiveOpsGameplayHUD>([](LiveOpsGameplayHUD& hunts) { hunts.ShowCounters(); });
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  Ptr<EndOfLevelMechanicService> mechanics;
  const bool isBonus = ServiceLocator::TryGetSceneService(mechanics) && mechanics->HasBonusEndOfLevelMechanic();
  if (!isBonus && !(levels && levels->IsCurrentLevelFTUE())) Get<KillCounterHUD>()->Show();
}

void GameHud::OnGameEnd(EndGameResult) { Hide(); }

void GameHud::HideAlerts() {
  With<FinalRemainingTimeHUD>([](FinalRemainingTimeHUD& countdown) { countdown.Hide(); });
  With<RemainingTimeAlertHUD>([](RemainingTimeAlertHUD& alert) { alert.Hide(); });
}

void BattleRoyaleGameHud::OnGameStart() {
  Show();
  Get<IndicatorsHUD>()->SetEnabled(true);
  With<KillCounterHUD>([](KillCounterHUD& kills) { kills.Show(); });
}

void SpeedRunGameHud::OnGameInit() { BaseGameHud::OnGameInit(); }

void SpeedRunGameHud::OnGameStart() { Show(); }

void SpeedRunGameHud::OnGameEnd(EndGameResult) {
  Hide();
  With<FinalRemainingTimeHUD>([](FinalRemainingTimeHUD& countdown) { countdown.Hide(); });
}

}  // namespace game
