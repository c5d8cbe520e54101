#pragma once
#include "engine/scene/Asset.h"
#include "engine/scene/PerRun.h"
#include "game/player/HapticFeedbackSwitch.h"
#include "game/system/RemoteConfig.h"

namespace game {

enum class HapticForce { None, Light, Medium, Heavy, Double, Vibrate, Selection };

struct HapticFeedbackConfig : RemoteConfig {
  bool Active = true;
  std::string ConfigType = "NewHapticV214";  // which HapticConfig
  float APICooldownMilliseconds = 0;         // between any two; above 0 the strongest of what comes meanwhile follows
  void Describe(Fields&) override;
};

struct HapticConfig {  // a force for each event
  enum class ConfigType { AndroidControl, IosControl, NewHapticV214 };
  ConfigType Type = ConfigType::NewHapticV214;
  float OnMovementCooldown = 0, OnSwallowCooldown = 0, OnEndlessSwallowCooldown = 0;  // seconds
  HapticForce OnMovementForce{}, OnSwallowForce{}, OnSwallowTinyForce{}, OnSwallowBigForce{}, OnGrowForce{}, OnKillForce{}, OnDeathForce{},
      OnPowerUpForce{}, OnTimesUpForce{}, OnButtonPressedForce{}, OnButtonPressedSuccessForce{}, OnEndGameCountdownTickForce{},
      OnHalfTimeRouletteEndForce{}, OnEndlessSwallowForce{}, OnEndlessBuyUpgradeForce{}, OnRevive{}, OnEndGameReachedForce{},
      OnLootLairObjectHitForce{}, OnUnblockerSpitObjectForce{}, OnBreakableObjectBreakForce{};
  void Describe(Fields&);
};

class HapticFeedbackData : public Asset {
public:
  const HapticConfig& Config();  // the one that remote configuration chose at the first call; none of its name: nothing shakes
  void Describe(Fields&) override;

private:
  std::vector<HapticConfig> _configs;
  HapticConfig m_config;
  bool m_configFromRemote = false;
};

struct IHapticEngine {
  virtual ~IHapticEngine() = default;
  virtual bool IsSupported() const = 0;
  virtual void TriggerHaptic(HapticForce) = 0;
};

// Lets the device shake, each event with the force that the chosen preset gives it.
struct HapticFeedback {
  static void OnMovement(), OnSwallow(), OnSwallowTiny(), OnSwallowBig(), OnGrow(), OnKill(), OnDeath(), OnPowerUp(), OnTimesUp();
  static void OnButtonPressed(), OnButtonPressedSuccess(), OnEndGameCountdownTick(), OnHalfTimeRouletteEnd();
  static void OnEndlessSwallow(), OnEndlessBuyUpgrade(), OnRevive(), OnEndGameReached(), OnLootLairObjectHit();
  static void OnUnblockerSpitObjectForce(), OnBreakableObjectBreak();
  static void TriggerHaptic(HapticForce);
  static bool Enabled();
  static void SetEnabled(bool enabled) { HapticFeedbackSwitch::SetEnabled(enabled); }
  static bool IsSupported();
  static PerRun<std::shared_ptr<IHapticEngine>> engine;  // none: made by the first use
};

}  // namespace game
