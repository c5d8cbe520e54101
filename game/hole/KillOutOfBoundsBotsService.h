#pragma once
#include "engine/base/Task.h"
#include "engine/base/Vectors.h"
#include "game/core/IService.h"
#include "game/core/Signals.h"

namespace game {

class SignalService;
class GameSessionService;
class Hole;

// Could kill rivals that have left the ground; no match needs that now, so it only watches the start.
class KillOutOfBoundsBotsService : public Object, public virtual IService {
public:
  static constexpr double CheckIntervalSeconds = 1.5;
  static constexpr float RaycastToGroundElevation = 50, RaycastToGroundLength = 60;
  struct BotInfo {
    Vec3 Position{0};
    int BotId = 0;
  };
  KillOutOfBoundsBotsService(Ptr<SignalService>, Ptr<GameSessionService>);
  void Dispose() override;
  Task<> CheckBots(Token);
  static bool BotIsOutOfBounds(const BotInfo&);

private:
  void OnGameStarted(const GameStartedSignal&);
  bool DetermineIfServiceIsNeeded(const GameStartedSignal&) const { return false; }
  bool MustCheckBots() const;
  static bool IsValidBot(const Ref<Hole>&);
  void KillBot(Hole&);
  CancelSource m_cancellationTokenSource;
  Ptr<SignalService> m_signalService;
  Ptr<GameSessionService> m_gameSessionService;
};

}  // namespace game
