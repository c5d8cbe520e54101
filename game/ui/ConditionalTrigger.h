#pragma once
#include <functional>

#include "engine/base/Fields.h"
#include "engine/base/Task.h"

namespace game {
using namespace engine;

// Something that a feature wants to show unasked: whether, and how.
struct IConditionalTriggerStrategy : virtual Object {
  virtual std::string TriggerId() const = 0;  // its own in a sequence
  virtual bool CanBePostponed() const = 0;    // to a later launch, when this one has enough already
  virtual bool ShouldTrigger() const = 0;
  virtual bool IsPrize() const { return false; }  // shown even to who begins a match at once, and never put off
  bool CanWait() const { return CanBePostponed() && !IsPrize(); }
  virtual Task<> ExecuteAndAwaitAsync(Token) = 0;  // until it is over
};

// A strategy with a limit, and a delay during which nothing can be touched.
class ConditionalTrigger : public Object {
public:
  static constexpr float DefaultDelay = 0.4f;  // seconds
  static constexpr int DefaultTriggerLimit = 1;
  explicit ConditionalTrigger(Ptr<IConditionalTriggerStrategy> strategy) : Strategy(std::move(strategy)) {}
  float Delay = DefaultDelay;
  int TriggerLimit = DefaultTriggerLimit;  // below 1: none
  Ptr<IConditionalTriggerStrategy> Strategy;
  int TriggerCount = 0;  // executions that have begun
  std::string Id() const { return Classes::nameOf(*Strategy); }
  bool IsTriggerLimitReached() const { return TriggerLimit >= 1 && TriggerCount >= TriggerLimit; }
  virtual bool ShouldTrigger() const { return !IsTriggerLimitReached() && Strategy->ShouldTrigger(); }
  virtual Task<> ExecuteAndAwaitAsync(Token, std::function<bool()> isFree = {});  // waits for it after the delay
  virtual void ResetTriggerCount() { TriggerCount = 0; }
};

}  // namespace game
