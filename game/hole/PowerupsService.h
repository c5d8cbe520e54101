#pragma once
#include "engine/base/Event.h"
#include "engine/base/Task.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/core/SerializableDictionary.h"
#include "game/economy/BoosterType.h"
#include "game/meta/WinStreakPowerUpData.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

namespace game {

class PickablePowerup;

struct PowerUpEffect : Object {
  virtual float DelayToApply() const { return 0; }  // seconds of game time
  virtual void Apply() = 0;
};

class PowerUpBigger : public PowerUpEffect {  // the player's hole is one level up
public:
  static constexpr float AnimationDelay = 0.3f;
  void Apply() override;
};

class PowerUpMoreTime : public PowerUpEffect {
public:
  static int GetExtraTimeDurationSeconds();
  static constexpr float SecondsToApply = 2;
  float DelayToApply() const override { return SecondsToApply; }
  void Apply() override;
};

class PowerupsServiceSettings : public Asset {
public:
  Ref<SceneObject> PickablePowerUpPrefab;
  SerializableDictionary<PowerUpType, Ref<SceneObject>> PowerupVisuals;  // what stands inside one
  void Describe(Fields&) override;
};

// A match's power-ups: chosen before it, swallowed on the map, or won by a streak.
class PowerupsService : public Object, public virtual IService {
public:
  explicit PowerupsService(Ref<PowerupsServiceSettings> settings) : m_settings(std::move(settings)) {}
  void Dispose() override { m_cancellationTokenSource.Cancel(); }
  Event<PowerUpType> PowerUpTriggered, PowerUpApplied;  // at once; when it has worked

  void TriggerPowerUp(PowerUpType);
  bool IsOneUnderWay() const { return m_underWay > 0; }     // triggered, and not applied yet
  static Ptr<PowerUpEffect> GetPowerUpEffect(PowerUpType);  // none: it does nothing
  Ref<PickablePowerup> SpawnPowerUp(Vec3 pos, Ref<Transform> trParent, PowerUpType);
  void SpawnWinStreakBonuses(const std::vector<WinStreakPowerUpData>&);  // they fly from the player's hole to places round it

private:
  Task<> ApplyAsync(PowerUpType);
  Ref<PowerupsServiceSettings> m_settings;
  CancelSource m_cancellationTokenSource;
  int m_underWay = 0;
};

}  // namespace game
