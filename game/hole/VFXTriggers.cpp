#include "game/hole/VFXTriggers.h"

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/motion/Animator.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleUnblocker.h"
#include "game/hole/PickablePowerup.h"
#include "game/hole/PowerupsService.h"
#include "game/levels/Referee.h"

namespace game {

using Trigger = HoleVFXService::Trigger;
using Strength = HoleVFXService::Strength;

static constexpr float AnimationCrossFade = 0.1f, SecondsUntilReleased = 5;

static Ref<FallingObject> ObjectOf(const FallenObjectEatenByHoleSignal& signal) {
  if (!signal.FallingObject) LogChannels::VFX.LogError("HoleVFX: FallingObject is null in FallenObjectEatenByHoleSignal.");
  return signal.FallingObject;
}

// ---- Streaks and strengths

void VFXStreakTracker::HandleTriggerStreak(Trigger trigger) {
  if (!m_holeVFXService) return LogChannels::VFX.LogError("HoleVFXService is not initialized. Cannot handle trigger streak.");
  StreakInfo& streak = m_streaks.try_emplace(trigger, StreakInfo{0, Time::worldNow}).first->second;
  const bool isTooLate = m_holeVFXService->GetStreakResetTime(trigger) < float(Time::worldNow - streak.LastStreakTime);
  streak = {isTooLate ? 1 : streak.StreakCount + 1, Time::worldNow};
}

int VFXStreakTracker::GetCurrentStreak(Trigger trigger) const {
  const auto streak = m_streaks.find(trigger);
  return streak == m_streaks.end() ? 0 : streak->second.StreakCount;
}

void VFXStreakTracker::ResetStreak(Trigger trigger) {
  if (const auto streak = m_streaks.find(trigger); streak != m_streaks.end()) streak->second = {0, Time::worldNow};
}

Strength VFXStrengthCalculator::GetStrengthForObjectEaten(const FallenObjectEatenByHoleSignal& signal) {
  const Ref<FallingObject> eaten = ObjectOf(signal);
  if (!eaten) return Strength::Default;
  if (eaten->SizeRequired >= VeryBigObjectSizeRequired) return Strength::VeryStrong;
  if (m_streakTracker->GetCurrentStreak(Trigger::Eat) < EatStreakThreshold)
    return eaten->SizeRequired > VerySmallObjectSizeRequired || m_hole->Level < BigHoleLevelThreshold ? Strength::Medium : Strength::Light;
  m_streakTracker->ResetStreak(Trigger::Eat);
  return Strength::Strong;
}

Strength VFXStrengthCalculator::GetStrengthForCurrentKillStreak() const {
  if (m_maxKillStreak < 2) return Strength::Default;
  const int streak = m_streakTracker->GetCurrentStreak(Trigger::Kill);
  return streak >= 1 && streak <= 3 ? Strength(streak) : Strength::Strong;
}

// ---- Copies

Ref<SceneObject> VFXProvider::ProvideVFX(Ref<SceneObject> original) {
  if (!m_pooling) return Instantiate(original);
  const auto make = [original] { return Instantiate(original, {.active = false}); };
  auto pool = m_pools.find(original);
  if (pool == m_pools.end()) {
    Recycler<Ref<SceneObject>>::Actions actions{.make = make,
                                                .taken = [](Ref<SceneObject>& copy) { copy->SetActive(true); },
                                                .returned = [](Ref<SceneObject>& copy) { copy->SetActive(false); },
                                                .discarded = [](Ref<SceneObject>& copy) { Destroy(copy); }};
    pool = m_pools.emplace(original, Recycler<Ref<SceneObject>>(std::move(actions), MaxPoolSize)).first;
  }
  return pool->second.Take();
}

void VFXProvider::ReleaseVFX(const Ref<SceneObject>& original, Ref<SceneObject> instance) {
  if (!instance) return;  // it went with its scene
  if (!m_pooling) return Destroy(instance);
  if (const auto pool = m_pools.find(original); pool != m_pools.end()) return pool->second.Return(instance);
  LogChannels::VFX.LogDebug("VFXProvider: Trying to release a VFX instance '" + instance->name +
                            "' which does not belong to any pool. Destroying it.");
  Destroy(instance);
}

// ---- What all triggers share

void VFXBaseTrigger::RegisterToEvents() {
  if (const Ref<Referee> match = Referee::Instance()) {
    match->OnHoleKilledPlayer.Add(this, &VFXBaseTrigger::OnHoleKilledPlayer);
    match->OnTimeout.Add(this, &VFXBaseTrigger::OnTimeout);
    match->OnPlayedAddedExtraTime.Add(this, &VFXBaseTrigger::OnPlayedAddedExtraTime);
  }
  Hole::OnPlayerHoleRespawned().Add(this, &VFXBaseTrigger::OnPlayerHoleRespawned);
}

void VFXBaseTrigger::UnregisterFromEvents() {
  if (const Ref<Referee> match = Referee::Instance())
    for (Event<>* event : {&match->OnHoleKilledPlayer, &match->OnTimeout, &match->OnPlayedAddedExtraTime}) event->RemoveAll(this);
  Hole::OnPlayerHoleRespawned().RemoveAll(this);
}

void VFXBaseTrigger::Update(float deltaTime) {
  for (Cooldowns* cooldowns : {&m_particleCooldowns, &m_animationCooldowns})
    for (auto& [strength, seconds] : *cooldowns) seconds = std::max(0.f, seconds - deltaTime);
}

bool VFXBaseTrigger::IsIgnored() const {
  if (!m_holeIsWaitingForRespawn || TriggerType == Trigger::Revive) return false;
  LogChannels::VFX.LogDebug(
      Format("HoleVFX: Trigger {0} is ignored because the player hole is waiting for respawn.", EnumName(TriggerType)));
  return true;
}

bool VFXBaseTrigger::TriggerIsInCooldown(Strength strength, bool isAnimationCooldown) const {
  const Cooldowns& cooldowns = isAnimationCooldown ? m_animationCooldowns : m_particleCooldowns;
  const auto cooldown = cooldowns.find(strength);
  return cooldown != cooldowns.end() && cooldown->second > 0;
}

void VFXBaseTrigger::SetCooldown(Strength strength, bool isAnimationCooldown) {
  const int milliseconds = m_params.HoleVFXService->GetCooldownMs(TriggerType, strength, isAnimationCooldown);
  if (milliseconds >= 1) (isAnimationCooldown ? m_animationCooldowns : m_particleCooldowns)[strength] = float(milliseconds) * 0.001f;
}

void VFXBaseTrigger::HandleSimpleTrigger(Strength vfx, Strength animation) {
  if (IsIgnored() || TriggerIsInCooldown(vfx, false)) return;
  SetCooldown(vfx, false);
  Start(PlayParticlesAsync(vfx));
  if (TriggerIsInCooldown(animation, true)) return;
  SetCooldown(animation, true);
  PlayHoleAnimation(animation);
}

Task<> VFXBaseTrigger::HandlePreloadSimpleTrigger(Strength strength) {
  HoleVFXService& service = *m_params.HoleVFXService;
  while (service.IsPlayingPreloadVFX)
    if (co_await Quietly(NextFrame(m_params.Token))) co_return;
  service.IsPlayingPreloadVFX = true;
  HandleSimpleTrigger(strength);
  co_await Quietly(Delay(service.GetVFXDuration(TriggerType, strength), Clock::Scaled, m_params.Token));
  service.IsPlayingPreloadVFX = false;
}

Task<> VFXBaseTrigger::PlayParticlesAsync(Strength strength) {
  const auto particles = m_params.HoleVFXService->GetParticles(TriggerType, strength);
  if (!particles) co_return;
  for (const HoleVFXData::ParticlesInfo& one : *particles) {
    if (!one.VFXPrefab) continue;
    if (co_await Quietly(NextFrame(m_params.Token))) co_return;
    SpawnParticles(one);
  }
}

void VFXBaseTrigger::SpawnParticles(const HoleVFXData::ParticlesInfo& particles) {
  const Ref<SceneObject> copy = m_vfxProvider.ProvideVFX(particles.VFXPrefab);
  Transform& place = *copy->transform;
  const Transform& original = *particles.VFXPrefab->transform;
  if (particles.Target == HoleVFXData::ParticlesTarget::World) {
    const float scale = particles.IgnoreScale ? 1 : m_params.ScaledVFX->LocalScale().x;
    place.SetPosition(m_params.Hole->HoleMovementTransform()->Position() + scale * original.LocalPosition());
    place.SetLocalRotation(original.LocalRotation());
    place.SetLocalScale(scale * original.LocalScale());
  } else {
    place.SetParent(particles.IgnoreScale ? m_params.UnscaledVFX : m_params.ScaledVFX, false);
    place.SetLocalPosition(original.LocalPosition());
    place.SetLocalRotation(original.LocalRotation());
  }
  Start(ReleaseLater(particles.VFXPrefab, copy));
}

Task<> VFXBaseTrigger::ReleaseLater(Ref<SceneObject> original, Ref<SceneObject> instance) {
  if (!co_await Quietly(Delay(SecondsUntilReleased, Clock::Scaled, m_params.Token))) m_vfxProvider.ReleaseVFX(original, instance);
}

void VFXBaseTrigger::PlayHoleAnimation(Strength strength) {
  HoleVFXService& service = *m_params.HoleVFXService;
  const int priority = service.GetAnimationPriority(TriggerType);
  Animator& player = *m_params.Animation;
  if (player.IsPlaying() && priority > service.LastAnimationPriority) return;
  const Ref<AnimationClip> clip = service.GetAnimationClip(TriggerType, strength);
  if (!clip) return;
  player.AddClip(clip);
  player.Play(clip->name, {.fade = AnimationCrossFade});
  service.LastAnimationPriority = priority;
}

// ---- One for each kind of event

class VFXGrowTrigger : public VFXBaseTrigger {
public:
  using VFXBaseTrigger::VFXBaseTrigger;
  void RegisterToEvents() override {
    VFXBaseTrigger::RegisterToEvents();
    m_params.Hole->OnGrow.Add(this, &VFXGrowTrigger::OnGrow);
  }
  void UnregisterFromEvents() override {
    VFXBaseTrigger::UnregisterFromEvents();
    m_params.Hole->OnGrow.RemoveAll(this);
  }

private:
  void OnGrow(bool fromRespawn) {
    if (!fromRespawn) HandleSimpleTrigger(Strength::Default);
  }
};

// What the hole has eaten; which things count, each kind decides.
class VFXEatenTrigger : public VFXBaseTrigger {
public:
  using VFXBaseTrigger::VFXBaseTrigger;
  void RegisterToEvents() override {
    VFXBaseTrigger::RegisterToEvents();
    if (m_params.SignalService) m_params.SignalService->ObserveSignal<FallenObjectEatenByHoleSignal>(this, &VFXEatenTrigger::OnEaten);
  }
  void UnregisterFromEvents() override {
    VFXBaseTrigger::UnregisterFromEvents();
    if (m_params.SignalService)
      m_params.SignalService->RemoveSignalObserver<FallenObjectEatenByHoleSignal>(this, &VFXEatenTrigger::OnEaten);
  }

protected:
  static bool IsInGamePowerup(const FallingObject& eaten) { return bool(eaten.object->GetAbove<PickablePowerup>(true)); }
  virtual bool Counts(const FallingObject&) const = 0;
  virtual void Answer(const FallenObjectEatenByHoleSignal&) { HandleSimpleTrigger(Strength::Default); }

private:
  void OnEaten(const FallenObjectEatenByHoleSignal& signal) {
    if (signal.HoleId != m_params.Hole->PlayerId) return;
    if (const Ref<FallingObject> eaten = ObjectOf(signal); eaten && Counts(*eaten)) Answer(signal);
  }
};

class VFXEatTrigger : public VFXEatenTrigger {
public:
  using VFXEatenTrigger::VFXEatenTrigger;

private:
  bool Counts(const FallingObject& eaten) const override { return !eaten.IsCoin() && !eaten.IsGem() && !IsInGamePowerup(eaten); }
  void Answer(const FallenObjectEatenByHoleSignal& signal) override {
    if (IsIgnored()) return;
    m_params.VFXStreakTracker->HandleTriggerStreak(Trigger::Eat);
    const Strength strength = m_params.VFXStrengthCalculator->GetStrengthForObjectEaten(signal);
    const bool alwaysPlays = strength == Strength::VeryStrong;
    if (!alwaysPlays && TriggerIsInCooldown(strength, false)) return;
    SetCooldown(strength, false);
    Start(PlayParticlesAsync(strength));
    if (!alwaysPlays && TriggerIsInCooldown(strength, true)) return;
    SetCooldown(strength, true);
    PlayHoleAnimation(strength);
  }
};

class VFXEatCoinTrigger : public VFXEatenTrigger {
public:
  using VFXEatenTrigger::VFXEatenTrigger;

private:
  bool Counts(const FallingObject& eaten) const override { return eaten.IsCoin(); }
};

class VFXEatGemTrigger : public VFXEatenTrigger {
public:
  using VFXEatenTrigger::VFXEatenTrigger;

private:
  bool Counts(const FallingObject& eaten) const override { return eaten.IsGem(); }
};

class VFXEatPowerUpTrigger : public VFXEatenTrigger {
public:
  using VFXEatenTrigger::VFXEatenTrigger;

private:
  bool Counts(const FallingObject& eaten) const override { return IsInGamePowerup(eaten); }
};

class VFXEatLiveOpTrigger : public VFXEatenTrigger {
public:
  using VFXEatenTrigger::VFXEatenTrigger;

private:
  bool Counts(const FallingObject& eaten) const override { return eaten.LiveOpsItem; }
};

// An event without more to say.
class VFXEventTrigger : public VFXBaseTrigger {
public:
  using VFXBaseTrigger::VFXBaseTrigger;
  void RegisterToEvents() override {
    VFXBaseTrigger::RegisterToEvents();
    if (Event<>* event = Source()) event->Add(this, &VFXEventTrigger::Answer);
  }
  void UnregisterFromEvents() override {
    VFXBaseTrigger::UnregisterFromEvents();
    if (Event<>* event = Source()) event->RemoveAll(this);
  }

protected:
  virtual Event<>* Source() const = 0;  // nullptr: it isn't there
  virtual void Answer() { HandleSimpleTrigger(Strength::Default); }
};

class VFXKillTrigger : public VFXEventTrigger {
public:
  using VFXEventTrigger::VFXEventTrigger;

private:
  Event<>* Source() const override { return Referee::Instance() ? &Referee::Instance()->OnPlayerKilledHole : nullptr; }
  void Answer() override {
    m_params.VFXStreakTracker->HandleTriggerStreak(Trigger::Kill);
    HandleSimpleTrigger(m_params.VFXStrengthCalculator->GetStrengthForCurrentKillStreak());
  }
};

class VFXWinTrigger : public VFXEventTrigger {
public:
  using VFXEventTrigger::VFXEventTrigger;

private:
  Event<>* Source() const override { return Referee::Instance() ? &Referee::Instance()->PlayerCanShowWinVFX : nullptr; }
};

class VFXInfiniteTowerEatLevelUpTrigger : public VFXEventTrigger {
public:
  using VFXEventTrigger::VFXEventTrigger;

private:
  Event<>* Source() const override { return &m_params.Hole->OnInfiniteTowerEatLevelUp; }
};

class VFXHoleUnblockerSpitTrigger : public VFXEventTrigger {
public:
  using VFXEventTrigger::VFXEventTrigger;

private:
  Event<>* Source() const override { return m_params.HoleUnblocker ? &m_params.HoleUnblocker->OnSpit : nullptr; }
};

class VFXLoseTrigger : public VFXBaseTrigger {
public:
  using VFXBaseTrigger::VFXBaseTrigger;

private:
  void OnLose(bool timeout) override {
    HandleSimpleTrigger(Strength::Default, timeout ? Strength::Light : Strength::Default);
    VFXBaseTrigger::OnLose(timeout);
  }
};

class VFXReviveTrigger : public VFXBaseTrigger {
public:
  using VFXBaseTrigger::VFXBaseTrigger;

private:
  void OnRevive(bool timeout) override {
    HandleSimpleTrigger(Strength::Default, timeout ? Strength::Light : Strength::Default);
    VFXBaseTrigger::OnRevive(timeout);
  }
};

// A power-up that was chosen before the match.
class VFXPreloadTrigger : public VFXBaseTrigger {
public:
  VFXPreloadTrigger(Trigger type, const VFXTriggerParams& params, PowerUpType powerUp) : VFXBaseTrigger(type, params), m_powerUp(powerUp) {
    ServiceLocator::TryGetSceneService(m_powerups);
  }
  void RegisterToEvents() override {
    VFXBaseTrigger::RegisterToEvents();
    if (m_powerups) m_powerups->PowerUpTriggered.Add(this, &VFXPreloadTrigger::OnPowerUpTriggered);
  }
  void UnregisterFromEvents() override {
    VFXBaseTrigger::UnregisterFromEvents();
    if (m_powerups) m_powerups->PowerUpTriggered.RemoveAll(this);
  }

private:
  void OnPowerUpTriggered(PowerUpType type) {
    if (type == m_powerUp) Start(HandlePreloadSimpleTrigger(Strength::Default));
  }
  const PowerUpType m_powerUp;
  Ptr<PowerupsService> m_powerups;
};

class VFXPowerUpBiggerTrigger : public VFXPreloadTrigger {
public:
  VFXPowerUpBiggerTrigger(Trigger type, const VFXTriggerParams& params) : VFXPreloadTrigger(type, params, PowerUpType::Bigger) {}
};

class VFXPowerUpPreloadMoreTimeTrigger : public VFXPreloadTrigger {
public:
  VFXPowerUpPreloadMoreTimeTrigger(Trigger type, const VFXTriggerParams& params) : VFXPreloadTrigger(type, params, PowerUpType::MoreTime) {}
};

// A place in a set for whoever tries something out.
class VFXTestTrigger : public VFXBaseTrigger {
public:
  using VFXBaseTrigger::VFXBaseTrigger;
};

Ptr<IVFXTrigger> VFXTriggerFactory::CreateTrigger(Trigger type, const VFXTriggerParams& params) {
  switch (type) {
    case Trigger::Grow:
      return Make<VFXGrowTrigger>(type, params);
    case Trigger::Eat:
      return Make<VFXEatTrigger>(type, params);
    case Trigger::Kill:
      return Make<VFXKillTrigger>(type, params);
    case Trigger::Win:
      return Make<VFXWinTrigger>(type, params);
    case Trigger::Lose:
      return Make<VFXLoseTrigger>(type, params);
    case Trigger::Revive:
      return Make<VFXReviveTrigger>(type, params);
    case Trigger::EatCoin:
      return Make<VFXEatCoinTrigger>(type, params);
    case Trigger::EatGem:
      return Make<VFXEatGemTrigger>(type, params);
    case Trigger::EatPowerUp:
      return Make<VFXEatPowerUpTrigger>(type, params);
    case Trigger::EatLiveOpItem:
      return Make<VFXEatLiveOpTrigger>(type, params);
    case Trigger::PowerUpPreloadBigger:
      return Make<VFXPowerUpBiggerTrigger>(type, params);
    case Trigger::PowerUpPreloadMoreTime:
      return Make<VFXPowerUpPreloadMoreTimeTrigger>(type, params);
    case Trigger::EatInfiniteTowerLevelUp:
      return Make<VFXInfiniteTowerEatLevelUpTrigger>(type, params);
    case Trigger::HoleUnblockerSpit:
      return Make<VFXHoleUnblockerSpitTrigger>(type, params);
    case Trigger::TestOne:
    case Trigger::TestTwo:
    case Trigger::TestThree:
      return Make<VFXTestTrigger>(type, params);
    default:
      LogChannels::VFX.LogError(Format("TriggerFactory: Unknown trigger type '{0}'", EnumName(type)));
      return {};
  }
}

}  // namespace game
