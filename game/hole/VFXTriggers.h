/*
 * Declares the machinery that turns game events into particles and animations at a hole. The
 * factory takes a trigger kind and one bundle of parameters. A trigger built on the shared base
 * keeps its own copy of that bundle, so triggers given the same bundle share its services, streak
 * tracker and strength calculator, while cooldowns and the supply of effect copies belong to each
 * trigger alone. Registering for events, advancing by frame time and unregistering are separate
 * calls that the trigger's owner has to make.
 */
#pragma once
#include <map>

#include "engine/base/Task.h"
#include "engine/scene/Recycler.h"
#include "game/core/SignalService.h"
#include "game/economy/BoosterType.h"
#include "game/hole/HoleVFXService.h"

namespace engine {
class Animator;
}

namespace game {

class FallingObject;
class Hole;
class HoleUnblocker;
struct FallenObjectEatenByHoleSignal;

struct IVFXTrigger : Object {  // one kind of event that shows at the hole
  virtual void Update(float deltaTime) = 0;
  virtual void RegisterToEvents() = 0;
  virtual void UnregisterFromEvents() = 0;
};

// How often something happened in a row.
class VFXStreakTracker : public Object {
public:
  using Trigger = HoleVFXService::Trigger;
  explicit VFXStreakTracker(Ptr<HoleVFXService> service) : m_holeVFXService(std::move(service)) {}
  void HandleTriggerStreak(Trigger);
  int GetCurrentStreak(Trigger) const;
  void ResetStreak(Trigger);

private:
  // Both fields start at zero, so an entry that the map creates on first access already reads as
  // no streak.
  struct StreakInfo {
    int StreakCount = 0;
    double LastStreakTime = 0;
  };
  Ptr<HoleVFXService> m_holeVFXService;
  std::map<Trigger, StreakInfo> m_streaks;
};

class VFXStrengthCalculator : public Object {
public:
  using Strength = HoleVFXService::Strength;
  static constexpr int VeryBigObjectSizeRequired = 10, VerySmallObjectSizeRequired = 2, EatStreakThreshold = 40, BigHoleLevelThreshold = 7;
  VFXStrengthCalculator(Ptr<VFXStreakTracker> streaks, Ref<Hole> hole, int maxKillStreak)
      : m_streakTracker(std::move(streaks)), m_hole(std::move(hole)), m_maxKillStreak(maxKillStreak) {}
  Strength GetStrengthForObjectEaten(const FallenObjectEatenByHoleSignal&);
  Strength GetStrengthForCurrentKillStreak() const;

private:
  Ptr<VFXStreakTracker> m_streakTracker;
  Ref<Hole> m_hole;
  int m_maxKillStreak;
};

// Copies of effects, used again where that pays.
class VFXProvider {
public:
  static constexpr int MaxPoolSize = 100;
  explicit VFXProvider(bool pooling) : m_pooling(pooling) {}
  Ref<SceneObject> ProvideVFX(Ref<SceneObject> original);
  // The original has to come back with the instance, because m_pools is keyed by the original and
  // the instance alone does not tell which pool it belongs to.
  void ReleaseVFX(const Ref<SceneObject>& original, Ref<SceneObject> instance);

private:
  bool m_pooling;
  std::map<Ref<SceneObject>, Recycler<Ref<SceneObject>>> m_pools;
};

// Several members bear the name of their own type, which is why the types are written with game::
// or engine:: in front: inside the struct the plain name means the member.
struct VFXTriggerParams {
  Ptr<game::SignalService> SignalService;
  Ptr<game::HoleVFXService> HoleVFXService;
  Ref<Animator> Animation;
  engine::Token Token;
  Ref<Transform> ScaledVFX, UnscaledVFX;
  Ref<game::Hole> Hole;
  Ref<game::HoleUnblocker> HoleUnblocker;  // none: it has none
  Ptr<game::VFXStreakTracker> VFXStreakTracker;
  Ptr<game::VFXStrengthCalculator> VFXStrengthCalculator;
};

class VFXBaseTrigger : public IVFXTrigger {
public:
  using Trigger = HoleVFXService::Trigger;
  using Strength = HoleVFXService::Strength;
  // Whether copies are pooled is asked once per trigger, by its kind. The service must therefore
  // be set in params before a trigger is built.
  VFXBaseTrigger(Trigger type, const VFXTriggerParams& params)
      : TriggerType(type), m_params(params), m_vfxProvider(params.HoleVFXService->TriggerNeedsPooling(type)) {}
  const Trigger TriggerType;
  void Update(float deltaTime) override;
  void RegisterToEvents() override;
  void UnregisterFromEvents() override;

protected:
  // Being killed and running out of time both end up here, and both ways back end up in OnRevive;
  // the argument tells them apart. The flag is private, so an override must call this version or
  // the flag keeps its old value.
  virtual void OnLose(bool /*timeout*/) { m_holeIsWaitingForRespawn = true; }
  virtual void OnRevive(bool /*timeout*/) { m_holeIsWaitingForRespawn = false; }
  bool IsIgnored() const;  // the hole is away
  void HandleSimpleTrigger(Strength vfx, Strength animation);
  void HandleSimpleTrigger(Strength strength) { HandleSimpleTrigger(strength, strength); }
  Task<> HandlePreloadSimpleTrigger(Strength);  // after those that play already
  bool TriggerIsInCooldown(Strength, bool isAnimationCooldown) const;
  void SetCooldown(Strength, bool isAnimationCooldown);
  Task<> PlayParticlesAsync(Strength);
  void PlayHoleAnimation(Strength);
  const VFXTriggerParams m_params;

private:
  using Cooldowns = std::map<Strength, float>;  // seconds left
  void OnHoleKilledPlayer() { OnLose(false); }
  void OnTimeout() { OnLose(true); }
  void OnPlayerHoleRespawned() { OnRevive(false); }
  void OnPlayedAddedExtraTime() { OnRevive(true); }
  void SpawnParticles(const HoleVFXData::ParticlesInfo&);
  Task<> ReleaseLater(Ref<SceneObject> original, Ref<SceneObject> instance);
  bool m_holeIsWaitingForRespawn = false;
  // Kept apart so that a strength can still be cooling down for particles while its animation is
  // free to play, or the other way round.
  Cooldowns m_particleCooldowns, m_animationCooldowns;
  VFXProvider m_vfxProvider;
};

struct VFXTriggerFactory {
  static Ptr<IVFXTrigger> CreateTrigger(HoleVFXService::Trigger, const VFXTriggerParams&);  // none: there is no such one
};

}  // namespace game
