#pragma once
#include "game/ui/ConditionalTrigger.h"

namespace game {
using namespace engine;

class ConditionalTriggersSequence;

// For trying out a sequence: tells in a dialog what is still to come.
class DebugTriggerStrategy : public IConditionalTriggerStrategy {
public:
  DebugTriggerStrategy(int startLevel, int timesToTrigger, std::string id = {});
  int StartLevel, TimesToTrigger;
  Ref<ConditionalTriggersSequence> ParentSequence;
  std::string TriggerId() const override { return m_triggerId; }
  bool CanBePostponed() const override { return true; }
  bool ShouldTrigger() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;

private:
  std::string Message(int count) const;
  std::string m_triggerId;
};

}  // namespace game
