#pragma once
#include <map>

#include "game/feel/HapticFeedback.h"
#include "sdk/Java.h"

namespace game {

class IAndroidHapticEngine : public IHapticEngine {
public:
  virtual int AndroidSDKVersion() const = 0;  // -1: it can't be read
};

// Drives the system's vibrator: with its own effects where it has them, else with short pulses.
class AndroidVibratorEngine : public IAndroidHapticEngine {
public:
  AndroidVibratorEngine();
  bool IsSupported() const override { return bool(vibrator); }
  bool Enabled() const { return HapticFeedbackSwitch::Enabled() && IsSupported(); }
  int AndroidSDKVersion() const override { return androidSDKVersion; }
  void TriggerHaptic(HapticForce) override;

private:
  void PrecacheEffects();
  int androidSDKVersion = -1;
  std::shared_ptr<sdk::JavaObject> vibrator;
  std::map<HapticForce, std::shared_ptr<sdk::JavaObject>> effectCache;
};

// Plays what the system's own buttons play, on the window. HapticFeedback prefers the vibrator.
class AndroidHapticEngine : public IAndroidHapticEngine {
public:
  AndroidHapticEngine();
  bool IsSupported() const override { return bool(sourceView); }
  bool Enabled() const { return HapticFeedbackSwitch::Enabled() && IsSupported(); }
  int AndroidSDKVersion() const override { return androidSDKVersion; }
  static int32_t GetLegacyConstant(HapticForce);
  void TriggerHaptic(HapticForce) override;

private:
  int androidSDKVersion = -1;
  std::shared_ptr<sdk::JavaObject> sourceView;  // none: the device can't vibrate
};

}  // namespace game
