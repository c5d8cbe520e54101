#include "game/app/PlayerData.h"
#include "game/hud/BaseGameHud.h"
#include "game/hud/GameTimeHUD.h"
#include "game/hud/RemainingTimeAlertHUD.h"
#include "game/match/GameSessionService.h"

namespace game {

void GameHud::OnGameStart() {
  Show();
  GameTimeHUD& time = *Get<GameTimeHUD>();
  time.StartTimer(m_gameSessionService->GameDurationInSeconds());
  time.Show();
}

void GameHud::OnGameEnd(EndGameResult) { Hide(); }

void GameHud::HideAlerts() {
  With<FinalRemainingTimeHUD>([](FinalRemainingTimeHUD& countdown) { countdown.Hide(); });
  With<RemainingTimeAlertHUD>([](RemainingTimeAlertHUD& alert) { alert.Hide(); });
}

void BattleRoyaleGameHud::OnGameStart() { Show(); }

void SpeedRunGameHud::OnGameInit() { BaseGameHud::OnGameInit(); }

void SpeedRunGameHud::OnGameStart() { Show(); }

void SpeedRunGameHud::OnGameEnd(EndGameResult) {
  Hide();
  With<FinalRemainingTimeHUD>([](FinalRemainingTimeHUD& countdown) { countdown.Hide(); });
}

}  // namespace game
