/*
 * Keeps an on/off setting in the preferences, on until something else is stored. Listeners are
 * told only of real changes, after the new value is stored.
 */
#include "game/player/HapticFeedbackSwitch.h"

#include "engine/device/Preferences.h"
#include "engine/scene/PerRun.h"

namespace game {

constexpr const char* ENABLED_SAVE_KEY = "Marrowfen.HapticFeedback.enabled";

bool HapticFeedbackSwitch::Enabled() { return Preferences::GetInt(ENABLED_SAVE_KEY, 1) > 0; }

void HapticFeedbackSwitch::SetEnabled(bool enabled) {
  if (enabled == Enabled()) return;
  Preferences::Set(ENABLED_SAVE_KEY, int32_t(enabled));
  onSwitch().Raise(enabled);
}

Event<bool>& HapticFeedbackSwitch::onSwitch() {
  // Allocated and never deleted, so it outlasts other statics at exit.
  static auto& s_event = *new PerRun<Event<bool>>;
  return *s_event;
}

}  // namespace game
