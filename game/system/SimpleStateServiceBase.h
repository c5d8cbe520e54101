#pragma once
#include "engine/base/Event.h"
#include "engine/base/Format.h"
#include "game/core/IService.h"
#include "game/core/LogChannels.h"

namespace game {

// Where something stands, and an event when that changes.
template <class TState> class SimpleStateServiceBase : public Object, public virtual IService {
public:
  Event<TState, TState> OnStateChanged;  // previous and new; CurrentState is still the previous one
  TState CurrentState{}, PreviousState{};
  void Dispose() override {}
  virtual void SetState(TState newState) {
    if (newState == CurrentState) return;
    LogChannels::SimpleStates.LogDebug(ToUpper(Classes::nameOf(*this)) + " changed state from " + EnumName(CurrentState) + " to " +
                                       EnumName(newState));
    OnStateChanged.Raise(CurrentState, newState);
    PreviousState = CurrentState;
    CurrentState = newState;
  }
};

}  // namespace game
