/*
 * Plays haptics on Android through Java calls, in two ways. One engine drives the vibrator
 * service, using predefined effects cached at construction and timed pulses for the rest; the
 * other asks the window's decor view for standard feedback. Both look for their Java object once,
 * in the constructor, and leave it null if the device has no vibrator, which then turns
 * TriggerHaptic into a no-op.
 */
#include "game/feel/AndroidVibratorEngine.h"

#include "engine/base/Log.h"

namespace game {
using sdk::JavaObject;

// Stays at -1 if the field can't be read, which fails the check for 29 and so leads to pulses.
static int ReadVersion() {
  int version = -1;
  Guard("the device's version", [&] { version = sdk::JavaClass("android.os.Build$VERSION")->Call<int32_t>("SDK_INT"); });
  return version;
}

AndroidVibratorEngine::AndroidVibratorEngine() {
  if (sdk::javaClasses.empty()) return;  // nothing to ask, as in most tests
  androidSDKVersion = ReadVersion();
  Guard("the vibrator", [&] {
    const auto service = sdk::JavaActivity()->Call<std::shared_ptr<JavaObject>>("getSystemService", std::string("vibrator"));
    if (!service || !service->Call<bool>("hasVibrator")) return;
    // Set only after hasVibrator agrees, since IsSupported goes by this pointer alone.
    vibrator = service;
    // Predefined effects exist from API level 29 on; below that the cache stays empty.
    if (androidSDKVersion >= 29) PrecacheEffects();
  });
}

void AndroidVibratorEngine::PrecacheEffects() {
  static constexpr int EFFECT_CLICK = 0, EFFECT_DOUBLE_CLICK = 1, EFFECT_TICK = 2, EFFECT_HEAVY_CLICK = 5;
  using enum HapticForce;
  try {
    const std::shared_ptr<JavaObject> effects = sdk::JavaClass("android.os.VibrationEffect");
    for (const auto& [force, effect] : {std::pair(Light, EFFECT_TICK),
                                        {Selection, EFFECT_TICK},
                                        {Medium, EFFECT_CLICK},
                                        {Heavy, EFFECT_HEAVY_CLICK},
                                        {Double, EFFECT_DOUBLE_CLICK}}) {
      // Each effect has its own try, so one that fails doesn't cost the others their place in the
      // cache.
      try {
        effectCache[force] = effects->Call<std::shared_ptr<JavaObject>>("createPredefined", int32_t(effect));
      } catch (const std::exception&) {  // that one gets a pulse
      }
    }
  } catch (const std::exception& error) {
    Log::Write(LogType::Warning, std::string("Failed to cache vibration effects: ") + error.what());
  }
}

static int64_t Pulse(HapticForce force) {  // milliseconds
  using enum HapticForce;
  // Medium falls through to 15 ms. Vibrate isn't among the cached effects, so it is a 500 ms pulse
  // on every API level. The 64-bit type matches the long that Java's vibrate takes.
  return force == Vibrate ? 500 : force == Light || force == Selection ? 10 : force == Heavy ? 50 : force == Double ? 30 : 15;
}

void AndroidVibratorEngine::TriggerHaptic(HapticForce force) {
  if (!Enabled() || force == HapticForce::None) return;
  const auto effect = effectCache.find(force);
  // A missing entry and a null effect are treated alike: both fall back to the pulse.
  if (effect != effectCache.end() && effect->second)
    vibrator->Call("vibrate", effect->second);
  else
    vibrator->Call("vibrate", Pulse(force));
}

// ---- The window

AndroidHapticEngine::AndroidHapticEngine() {
  if (sdk::javaClasses.empty()) return;
  androidSDKVersion = ReadVersion();
  Guard("the window's vibrations", [&] {
    const std::shared_ptr<JavaObject> activity = sdk::JavaActivity();
    const auto view = activity->Call<std::shared_ptr<JavaObject>>("getWindow")->Call<std::shared_ptr<JavaObject>>("getDecorView");
    const auto vibrator = activity->Call<std::shared_ptr<JavaObject>>("getSystemService", std::string("vibrator"));
    // The view is kept only if a vibrator is there, although the vibrator itself is never driven
    // from here.
    if (vibrator && vibrator->Call<bool>("hasVibrator")) sourceView = view;
  });
}

int32_t AndroidHapticEngine::GetLegacyConstant(HapticForce force) {
  static constexpr int32_t LONG_PRESS = 0, KEYBOARD_TAP = 3, CLOCK_TICK = 4;
  using enum HapticForce;
  // Only three constants serve all forces, so Medium, Double and Vibrate feel the same here.
  return force == Light || force == Selection ? CLOCK_TICK : force == Heavy ? LONG_PRESS : KEYBOARD_TAP;
}

void AndroidHapticEngine::TriggerHaptic(HapticForce force) {
  static constexpr int32_t FLAG_IGNORE_GLOBAL_SETTING = 2;
  // The flag makes the view play the feedback even if the system's touch feedback setting is off;
  // the game's own switch, part of Enabled, still counts.
  if (Enabled() && force != HapticForce::None)
    sourceView->Call("performHapticFeedback", GetLegacyConstant(force), FLAG_IGNORE_GLOBAL_SETTING);
}

}  // namespace game
