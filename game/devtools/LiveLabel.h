#pragma once
#include "engine/base/Wait.h"
#include "game/publisher/Debugger.h"

namespace game {

inline Task<> RefreshEachSecond(Ref<debugger::DebugTextPair> label) {
  const Token token = label->Lifetime();
  while (!co_await Quietly(Delay(1, Clock::Scaled, token)))
    if (label->object->IsActive()) label->Refresh();
}

// A label that follows the game while its page is open.
inline Ref<debugger::DebugTextPair> AddLiveLabel(debugger::Screen& screen, const std::string& title, std::function<std::string()> value) {
  const Ref<debugger::DebugTextPair> label = screen.Label(title, std::move(value));
  Start(RefreshEachSecond(label));
  return label;
}

}  // namespace game
