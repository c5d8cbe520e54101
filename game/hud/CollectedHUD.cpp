#include "game/hud/CollectedHUD.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "engine/motion/Tween.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

void CollectedHUD::OnCreated() {
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  m_amount->text = "0";
}

void CollectedHUD::OnFrame() {
  if (!m_gameSessionService || m_gameSessionService->CoinsCollected <= m_seen) return;
  const int coins = m_gameSessionService->CoinsCollected - std::exchange(m_seen, m_gameSessionService->CoinsCollected);
  m_flight->bursts = {{0, std::min(coins, 6)}};
  m_flight->Play();
  Start(Arrive(coins));
}

Task<> CollectedHUD::Arrive(int coins) {
  if (co_await Quietly(Delay(m_flight->lifetime, Clock::Scaled, Lifetime()))) co_return;
  m_shown += coins;
  m_amount->text = NumberFormattingUtils::FormatNumber(m_shown);
  Tween::Punch(*m_amount->transform->Parent(), 0.2f, 0.25f, 4, 0.5f);
}

}  // namespace game
