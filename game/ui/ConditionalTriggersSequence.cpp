/*
 * Collects the triggers that want to run and executes them one at a time. PopulateTriggersQueue
 * fills the pending queue and moves what exceeds the cap to the postponed one; LaunchSequenceAsync
 * then works from the front. The pending queue is also the sign that a launch is running, so a
 * trigger stays in it until it is done, and clearing the queue ends the launch after the current
 * one.
 */
#include "game/ui/ConditionalTriggersSequence.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/system/Brindle.h"

namespace game {

void ConditionalTriggersSequence::AddTrigger(Ptr<ConditionalTrigger> trigger) {
  if (trigger) Triggers.push_back(std::move(trigger));
}

void ConditionalTriggersSequence::AddTriggerFromStrategy(Ptr<IConditionalTriggerStrategy> strategy, float delay, int triggerLimit) {
  if (!strategy) return;
  const Ptr<ConditionalTrigger> trigger = Make<ConditionalTrigger>(std::move(strategy));
  trigger->Delay = delay;
  trigger->TriggerLimit = triggerLimit;
  AddTrigger(trigger);
}

void ConditionalTriggersSequence::Dispose() {
  // Emptied before the cancel, so code that wakes up from it already finds the sequence closed to
  // new launches.
  if (m_cts) std::exchange(m_cts, std::nullopt)->Cancel();
  m_pendingTriggersQueue.clear();
  m_postponedTriggersQueue.clear();
  Triggers.clear();
}

void ConditionalTriggersSequence::Log(std::string_view message) const { LogChannels::UI.LogDebug(message); }

// Compares by id: two trigger objects whose strategies share a TriggerId count as one.
static bool Holds(const ConditionalTriggersSequence::Queue& queue, const ConditionalTrigger& trigger) {
  return std::any_of(queue.begin(), queue.end(),
                     [&](const Ptr<ConditionalTrigger>& other) { return other->Strategy->TriggerId() == trigger.Strategy->TriggerId(); });
}

void ConditionalTriggersSequence::PopulateTriggersQueue(bool includePostponedTriggers) {
  Queue& due = m_pendingTriggersQueue;
  std::copy_if(Triggers.begin(), Triggers.end(), std::back_inserter(due), [](const auto& trigger) { return trigger->ShouldTrigger(); });
  // Without a cap everything due stays pending, and the postponed queue is left as it was.
  if (!includePostponedTriggers || MaxPostponableTriggersPerLaunch < 0) return;
  // Gathers the due triggers that can wait, once each. A postponed one that is no longer due drops
  // out.
  Queue waiting;
  for (const Queue& queue : {m_postponedTriggersQueue, due})  // first who waits already: some are due each time, and would keep others away
    for (const Ptr<ConditionalTrigger>& trigger : queue)
      if (trigger->Strategy->CanWait() && Holds(due, *trigger) && !Holds(waiting, *trigger)) waiting.push_back(trigger);
  // Those that fit the cap leave this list and so stay due. With a cap of 1, B postponed and A, B,
  // C due and able to wait, the list is B, A, C: B runs now, A and C are postponed. Triggers that
  // can't wait run on top of the cap.
  waiting.erase(waiting.begin(), waiting.begin() + std::min<int>(MaxPostponableTriggersPerLaunch, waiting.size()));
  std::erase_if(due, [&](const auto& trigger) { return Holds(waiting, *trigger); });
  m_postponedTriggersQueue = std::move(waiting);
}

Task<> ConditionalTriggersSequence::LaunchSequenceAsync(bool includePostponedTriggers, Token token) {
  if (!m_pendingTriggersQueue.empty() || !m_cts) co_return;
  PopulateTriggersQueue(includePostponedTriggers);
  // Ends the run on the caller's cancel as well as on Dispose.
  const Token linked = CancelSource({token, *m_cts});
  while (!m_pendingTriggersQueue.empty()) {
    const Ptr<ConditionalTrigger> trigger = m_pendingTriggersQueue.front();
    std::exception_ptr error;
    try {
      if (co_await Quietly(ExecuteAndAwaitTriggerAsync(trigger, linked))) co_return;
    } catch (...) {
      // Kept for logging below; a failing trigger doesn't stop those after it.
      error = std::current_exception();
    }
    if (error) {
      LogChannels::UI.LogException(error);
      Brindle::LogException(error);
    }
    // The queue can change while the trigger runs, and pop_front on an empty deque is undefined.
    if (m_pendingTriggersQueue.empty() || m_pendingTriggersQueue.front() != trigger) co_return;  // the rest was cancelled
    m_pendingTriggersQueue.pop_front();
  }
}

Task<> ConditionalTriggersSequence::ExecuteAndAwaitTriggerAsync(Ptr<ConditionalTrigger> trigger, Token token) {
  co_await Quietly(trigger->ExecuteAndAwaitAsync(std::move(token)));
}

}  // namespace game
