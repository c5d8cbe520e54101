#pragma once
#include "game/core/IService.h"
#include "game/levels/UniqueObject.h"
#include "game/meta/AchievementKeys.h"

namespace game {

class AchievementManager;
class GameSessionService;
class Hole;
class SignalService;
struct FallenObjectEatenByHoleSignal;
struct HoleKilledSignal;

// Counts for the achievements what the player does in a match.
class MatchAchievements : public Object, public virtual IService {
public:
  MatchAchievements(Ptr<SignalService>, Ptr<GameSessionService>);
  void Dispose() override;
  void Save();                                            // what was counted so far
  static void CountMatch(AchievementManager&, int rank);  // when it ends; rank: from 1

private:
  void OnPlayer(Hole&);
  void OnEaten(const FallenObjectEatenByHoleSignal&);
  void OnKill(const HoleKilledSignal&);
  void TakePoints();
  Ref<AchievementManager> m_manager;
  Ptr<SignalService> m_signals;
  Ptr<GameSessionService> m_session;
  int m_points = 0, m_kills = 0, m_eaten = 0, m_eatenByAll = 0;
};

}  // namespace game
