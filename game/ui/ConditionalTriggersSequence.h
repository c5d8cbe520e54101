#pragma once
#include <deque>

#include "game/core/IService.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

// Triggers in their order. A launch runs all that want to, one after another; what exceeds the cap waits for a later one
// and comes first there.
class ConditionalTriggersSequence : public Object, public virtual IService {
public:
  using Queue = std::deque<Ptr<ConditionalTrigger>>;
  std::vector<Ptr<ConditionalTrigger>> Triggers;
  int MaxPostponableTriggersPerLaunch = -1;  // no cap
  const Queue& PendingTriggersQueue() const { return m_pendingTriggersQueue; }
  const Queue& PostponedTriggersQueue() const { return m_postponedTriggersQueue; }

  void AddTrigger(Ptr<ConditionalTrigger>);  // none is ignored, here and below
  void AddTriggerFromStrategy(Ptr<IConditionalTriggerStrategy>, float delay = ConditionalTrigger::DefaultDelay,
                              int triggerLimit = ConditionalTrigger::DefaultTriggerLimit);
  template <class TStrategy> void AddTriggerFromStrategyType(float delay = ConditionalTrigger::DefaultDelay, int triggerLimit = 1) {
    AddTriggerFromStrategy(Make<TStrategy>(), delay, triggerLimit);
  }
  void CancelRemainingTriggers() { m_pendingTriggersQueue.clear(); }
  void Dispose() override;  // it can't be used again

  virtual void PopulateTriggersQueue(bool includePostponedTriggers);
  virtual Task<> LaunchSequenceAsync(bool includePostponedTriggers, Token);    // returns at once while another one runs
  virtual Task<> ExecuteAndAwaitTriggerAsync(Ptr<ConditionalTrigger>, Token);  // ending it cancelled stops the launch

protected:
  void Log(std::string_view message) const;
  Queue m_pendingTriggersQueue, m_postponedTriggersQueue;

private:
  std::optional<CancelSource> m_cts{std::in_place};
};

}  // namespace game
