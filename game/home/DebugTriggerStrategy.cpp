/*
 * Provides a trigger for trying out sequences, which fires from a given level on until it has run
 * a set number of times. ShouldTrigger compares the level and a count kept per id;
 * ExecuteAndAwaitAsync raises that count and then waits on a dialog showing it, along with the
 * queues of the parent sequence if there is one.
 */
#include "game/home/DebugTriggerStrategy.h"

#include <map>

#include "engine/base/Format.h"
#include "engine/scene/PerRun.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelsService.h"
#include "game/ui/ConditionalTriggersSequence.h"
#include "game/ui/GenericDialogPopup.h"
#include "game/ui/UIService.h"

namespace game {

// Keyed by id and not by object, so strategies with the same id use up one common count.
static PerRun<std::map<std::string, int>> s_triggerCountById;

// Without an id one is made from the numbers: level 3 and 2 times give DebugTrigger_3-2, so two
// such strategies with equal numbers share their count.
DebugTriggerStrategy::DebugTriggerStrategy(int startLevel, int timesToTrigger, std::string id)
    : StartLevel(startLevel),
      TimesToTrigger(timesToTrigger),
      m_triggerId(id.empty() ? Format("DebugTrigger_{0}-{1}", startLevel, timesToTrigger) : std::move(id)) {}

bool DebugTriggerStrategy::ShouldTrigger() const {
  return ServiceLocator::Global()->Get<LevelsService>()->CurrentLevelIndex() >= StartLevel &&
         (*s_triggerCountById)[m_triggerId] < TimesToTrigger;
}

static std::string Ids(const ConditionalTriggersSequence::Queue& queue) {
  std::string ids;
  for (const Ptr<ConditionalTrigger>& trigger : queue) ids += (ids.empty() ? "\"" : ", \"") + trigger->Strategy->TriggerId() + "\"";
  return ids;
}

std::string DebugTriggerStrategy::Message(int count) const {
  std::string message = Format("Times triggered: {0}/{1}", count, TimesToTrigger);
  if (!ParentSequence) return message;
  const auto &pending = ParentSequence->PendingTriggersQueue(), &postponed = ParentSequence->PostponedTriggersQueue();
  return message + "\n\nSequence:<size=50%><align=\"left\">" + Format("\n{0} scheduled triggers: {1}", pending.size(), Ids(pending)) +
         Format("\n{0} postponed triggers: {1}", postponed.size(), Ids(postponed)) + "</align></size>";
}

Task<> DebugTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  LogChannels::UI.LogDebug("--------- " + m_triggerId + " executed!");
  // Counted before the dialog opens, so a run without a UI service still uses up one of the times.
  const int count = ++(*s_triggerCountById)[m_triggerId];
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (!ui) co_return;
  co_await ui->OpenScreenAndWaitForCloseAsync<GenericDialogPopup>(
      GenericDialogParams{.Title = m_triggerId, .Message = Message(count), .SubmitButtonConfig = {{.Text = "OK"}}}, UILayer::Popups, token);
}

}  // namespace game
