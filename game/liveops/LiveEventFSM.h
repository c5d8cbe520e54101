#pragma once
#include "engine/base/Event.h"
#include "game/liveops/LiveEventPersistedData.h"

namespace game {

class LiveEventInstance;

// Decides, while an event is in one state, which comes next.
class LiveEventStateController : public Object {
public:
  explicit LiveEventStateController(LiveEventInstance& event) : m_event(event) {}
  virtual LiveEventState Id() const = 0;
  virtual void OnEnter(LiveEventState /*previous*/, DateTime /*now*/) {}
  virtual void OnExit(LiveEventState /*next*/, DateTime /*now*/) {}
  LiveEventState OnUpdate(DateTime now);

protected:
  virtual LiveEventState Update(DateTime /*now*/) { return Id(); }
  LiveEventInstance& m_event;
};

// Moves an event from state to state. The state itself is stored with the event, so it goes on after a restart.
class LiveEventFSM {
public:
  static constexpr int MaxChainedStateChanges = 10;
  explicit LiveEventFSM(LiveEventInstance& event) : m_event(event) {}
  void UpdateState(DateTime now);  // as far as the rules allow; asked for within an update, that one looks once more
  void ChangeState(LiveEventState newState, DateTime now);
  LiveEventState State() const;
  LiveEventStateController& GetState(LiveEventState);
  Event<LiveEventState, LiveEventState> OnStateChanged;  // before the new state is entered

private:
  LiveEventInstance& m_event;
  OrderedMap<LiveEventState, Ptr<LiveEventStateController>> m_states;
  bool m_isUpdating = false, m_updateAgain = false;
};

}  // namespace game
