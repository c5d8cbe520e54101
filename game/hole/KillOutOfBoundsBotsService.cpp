/*
 * Kills bots that have no ground under them, from the start of a game to its end. When the signal
 * arrives and the service is needed, CheckBots runs as a task: it samples the living bots, casts
 * one ray a frame, kills those found lost, and waits before the next round. Dispose cancels the
 * token on which the task's waits depend.
 */
#include "game/hole/KillOutOfBoundsBotsService.h"

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/physics/Physics.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/core/SignalService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"

namespace game {

KillOutOfBoundsBotsService::KillOutOfBoundsBotsService(Ptr<SignalService> signals, Ptr<GameSessionService> session)
    : m_signalService(std::move(signals)), m_gameSessionService(std::move(session)) {
  m_signalService->ObserveSignal<GameStartedSignal>(this, &KillOutOfBoundsBotsService::OnGameStarted);
}

void KillOutOfBoundsBotsService::Dispose() {
  m_signalService->RemoveSignalObserver<GameStartedSignal>(this, &KillOutOfBoundsBotsService::OnGameStarted);
  m_cancellationTokenSource.Cancel();
}

void KillOutOfBoundsBotsService::OnGameStarted(const GameStartedSignal& signal) {
  LogChannels::Debug.LogDebug("[KillOutOfBoundsBotsService:OnGameStarted]");
  if (DetermineIfServiceIsNeeded(signal)) Start(CheckBots(m_cancellationTokenSource));
}

bool KillOutOfBoundsBotsService::MustCheckBots() const { return !m_gameSessionService->HasGameEnded; }
bool KillOutOfBoundsBotsService::IsValidBot(const Ref<Hole>& hole) { return hole && !hole->IsLocalPlayer && !hole->IsDead; }

bool KillOutOfBoundsBotsService::BotIsOutOfBounds(const BotInfo& bot) {
  // Starts above the bot so that ground level with it is hit too; other layers and triggers don't
  // count as ground.
  const Ray down{bot.Position + Vec3(0, RaycastToGroundElevation, 0), {0, -1, 0}};
  return Physics::Cast(down, RaycastToGroundLength, 0, {.layers = 1u << EditorConstants::Layers::DEFAULT, .triggers = false}).empty();
}

void KillOutOfBoundsBotsService::KillBot(Hole& bot) {
  LogChannels::Debug.LogDebug(Format("[!]CheckBots: Bot {0} is out of bounds", bot.PlayerId));
  // CurrentHole gets the kill, so it must exist; CheckBots samples nobody without it.
  m_signalService->DispatchSignal<HoleKilledSignal>(m_gameSessionService->CurrentHole->PlayerId, bot.PlayerId);
  bot.Die(false, false);
}

Task<> KillOutOfBoundsBotsService::CheckBots(Token token) {
  while (MustCheckBots()) {
    std::vector<BotInfo> samples;
    if (m_gameSessionService->CurrentHole)
      for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
        if (IsValidBot(hole)) samples.push_back({hole->HoleMovementTransform()->Position(), hole->PlayerId});
    std::vector<int> lost;
    for (const BotInfo& bot : samples) {
      if (BotIsOutOfBounds(bot)) lost.push_back(bot.BotId);
      // One ray a frame spreads the cost: ten bots take ten frames.
      if (co_await Quietly(NextFrame(token))) break;
    }
    // Frames have passed since the sampling, so each hole is checked again and matched by its id.
    // The loop goes over a copy, as a death may change CurrentHoles.
    for (const Ref<Hole>& hole : std::vector(m_gameSessionService->CurrentHoles))
      if (IsValidBot(hole) && std::find(lost.begin(), lost.end(), hole->PlayerId) != lost.end()) KillBot(*hole);
    if (co_await Quietly(Delay(CheckIntervalSeconds, Clock::Scaled, token))) {
      LogChannels::Debug.LogDebug("[!]CheckBots: Operation canceled");
      co_return;
    }
  }
  LogChannels::Debug.LogDebug("[!]CheckBots: Finished");
}

}  // namespace game
