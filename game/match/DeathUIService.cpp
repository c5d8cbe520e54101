#include "game/match/DeathUIService.h"

#include "engine/base/Wait.h"

namespace game {

void DeathUIService::ShowDeath(std::function<void(bool)> processResultAction) {
  if (std::exchange(IsShowingDeath, true)) return;
  Start(Answer(std::move(processResultAction)));
}

Task<> DeathUIService::Answer(std::function<void(bool)> processResultAction) {
  const bool isOver = co_await Quietly(Delay(SecondsAway, Clock::Scaled, m_opening));
  IsShowingDeath = false;
  if (!isOver) processResultAction(true);
}

}  // namespace game
