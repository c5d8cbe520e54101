#pragma once
#include <functional>

#include "engine/base/Task.h"
#include "game/core/IService.h"

namespace game {

// Decides whether an eaten player goes on. Without an offer to choose from he does, after a moment.
class DeathUIService : public Object, public virtual IService {
public:
  static constexpr float SecondsAway = 2;
  bool IsShowingDeath = false;  // from ShowDeath until the answer
  void ShowDeath(std::function<void(bool revive)> processResultAction);
  void Dispose() override { m_opening.Cancel(); }

private:
  Task<> Answer(std::function<void(bool)> processResultAction);
  CancelSource m_opening;
};

}  // namespace game
