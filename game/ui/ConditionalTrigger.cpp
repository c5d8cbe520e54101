/*
 * Runs a trigger's strategy after an optional delay with the UI blocked and an optional wait for
 * isFree.
 */
#include "game/ui/ConditionalTrigger.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/ui/UIService.h"

namespace game {

Task<> ConditionalTrigger::ExecuteAndAwaitAsync(Token token, std::function<bool()> isFree) {
  if (IsTriggerLimitReached()) co_return;
  // Counted before the first wait, so with a limit of 1 a second call during the delay returns at
  // once.
  ++TriggerCount;
  if (Delay > 0) {
    constexpr const char* Source = "Automatic trigger delay";
    const Ptr<UIService> ui = ServiceLocator::Global()->Get<UIService>();
    ui->BlockUI(true, Source);
    // Awaited quietly, so a cancelled delay still reaches the unblocking.
    co_await Quietly(engine::Delay(int(Delay * 1000) / 1000.0, Clock::Scaled, token));
    ui->BlockUI(false, Source);
  }
  if (isFree && co_await Quietly(Until(isFree, token))) co_return;
  co_await Quietly(Strategy->ExecuteAndAwaitAsync(token));
}

}  // namespace game
