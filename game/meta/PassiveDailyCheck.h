#pragma once
#include "engine/base/Task.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

// Counts the player's returns after more than a day.
class PassiveDailyCheck : public Component {
public:
  static constexpr const char* PLAYER_PREFS_LAST_CONNECTION = "LastConnection";

private:
  void OnStarted() override;
  Task<> Begin();
  void Check();
  void SaveTime();
};

}  // namespace game
