#pragma once

namespace game {

enum class HapticForce { None, Light, Medium, Heavy, Double, Vibrate, Selection };

// Lets the device shake, each event with the force that the chosen preset gives it.
struct HapticFeedback {
  static void OnMovement() {}
  static void OnSwallow() {}
  static void OnSwallowTiny() {}
  static void OnSwallowBig() {}
  static void OnGrow() {}
  static void OnKill() {}
  static void OnDeath() {}
  static void OnPowerUp() {}
  static void OnTimesUp() {}
  static void OnButtonPressed() {}
  static void OnButtonPressedSuccess() {}
  static void OnEndGameCountdownTick() {}
  static void OnHalfTimeRouletteEnd() {}
  static void OnEndlessSwallow() {}
  static void OnEndlessBuyUpgrade() {}
  static void OnRevive() {}
  static void OnEndGameReached() {}
  static void OnLootLairObjectHit() {}
  static void OnUnblockerSpitObjectForce() {}
  static void OnBreakableObjectBreak() {}
  static void TriggerHaptic(HapticForce) {}
};

}  // namespace game
