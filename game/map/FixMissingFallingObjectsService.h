#pragma once
#include "engine/base/Wait.h"
#include "game/core/IService.h"

namespace game {

class GameSessionService;
class SignalService;
struct GameStartedSignal;

// Where everything on the map counts, what left the world counts as the player's.
class FixMissingFallingObjectsService : public Object, public virtual IService {
public:
  static constexpr float CheckIntervalSeconds = 0.5f, MaxFallingObjectValidY = 300, MinFallingObjectValidY = -300;
  FixMissingFallingObjectsService(Ptr<SignalService>, Ptr<GameSessionService>);
  void Dispose() override;

private:
  void OnGameStarted(const GameStartedSignal&);
  Task<> CheckMissingFallingObjects(Token);
  Ptr<SignalService> m_signalService;
  Ptr<GameSessionService> m_gameSessionService;
  CancelSource m_cancellationTokenSource;
};

}  // namespace game
