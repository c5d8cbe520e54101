#pragma once
#include "engine/motion/AnimationClip.h"
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"
#include "game/core/SerializableDictionary.h"

namespace game {

// One set of effects with which the player's hole answers what happens.
class HoleVFXData : public Asset {
public:
  enum class HoleVFXCommonTrigger {
    Grow,
    Eat,
    Kill,
    Win,
    Lose,
    Revive,
    EatCoin,
    EatGem,
    EatPowerUp,
    PowerUpBigger,
    PowerUpMagnet,
    PowerUpPreloadMoreTime,
    PowerUpShrink,
    PowerUpSpeed,
    TestOne,
    PowerUpPreloadBigger,
    EatLiveOpItem,
    TestTwo,
    TestThree,
    EatInfiniteTowerLevelUp,
    HoleUnblockerSpit
  };  // clang-format off
  enum class Strength { Default, Light, Medium, Strong, VeryStrong };  // clang-format on
  enum class ParticlesTarget { World, Hole };
  enum class TestKeyOption { One, Two, Three, Four, Five, Six, Seven, Eight, Nine };
  struct ParticlesInfo {
    Strength Strength = Strength::Default;
    Ref<SceneObject> VFXPrefab;
    ParticlesTarget Target = ParticlesTarget::World;  // Hole: it goes with it
    int CooldownMs = 100;
    bool IgnoreScale = false;
    void Describe(Fields&);
  };
  struct AnimationInfo {
    HoleVFXData::Strength Strength = HoleVFXData::Strength::Default;
    Ref<AnimationClip> Animation;
    int CooldownMs = 100;
    void Describe(Fields&);
  };
  struct VFXCommonInfo {
    HoleVFXCommonTrigger Trigger = HoleVFXCommonTrigger::Grow;
    int Priority = 0;  // of its clips: the smaller one wins
    bool Pooling = false;
    float StreakResetTime = -1;  // seconds; below 0: there are no streaks
    std::vector<HoleVFXData::ParticlesInfo> ParticlesList;
    std::vector<AnimationInfo> AnimationList;
    void Describe(Fields&);
  };
  std::vector<VFXCommonInfo> m_holeVFXInfoList;
  int m_winParticlesStartDelayMs = 0, m_winDelayMs = 0, m_showDeathExtraTimeUIDelayMs = 0;
  void Describe(Fields&) override;
};

class HoleVFXServiceData : public Asset {
public:
  SerializableDictionary<std::string, Ref<HoleVFXData>> m_holeVFXListByName;
  void Describe(Fields&) override;
};

// Answers what the chosen set says. Where it says nothing, the answer is neutral.
class HoleVFXService : public Object, public virtual IService {
public:
  using Trigger = HoleVFXData::HoleVFXCommonTrigger;
  using Strength = HoleVFXData::Strength;
  explicit HoleVFXService(Ref<HoleVFXServiceData> data);
  void Dispose() override {}
  int LastAnimationPriority = 0;     // of the clip that the player's hole began last
  bool IsPlayingPreloadVFX = false;  // these play one after another

  std::vector<Trigger> GetAllConfiguredTriggers() const;
  std::optional<std::vector<HoleVFXData::ParticlesInfo>> GetParticles(Trigger, Strength) const;  // none: the set lacks the trigger
  Ref<AnimationClip> GetAnimationClip(Trigger, Strength) const;
  int GetCooldownMs(Trigger, Strength, bool isAnimationCooldown) const;
  int GetAnimationPriority(Trigger) const;
  float GetStreakResetTime(Trigger) const;
  bool TriggerNeedsPooling(Trigger) const;
  int GetMaxKillStreak() const;
  bool HasWinTrigger() const { return Find(Trigger::Win); }
  bool HasLoseAndReviveTriggers() const { return Find(Trigger::Lose) && Find(Trigger::Revive); }
  int GetWinParticlesStartDelayMs() const { return HasConfig() ? m_config->m_winParticlesStartDelayMs : 0; }
  int GetWinDelayMs() const;
  int GetShowDeathExtraTimeUIDelayMs() const { return HasConfig() ? m_config->m_showDeathExtraTimeUIDelayMs : 0; }
  float GetShowDeathExtraTimeUIDelaySeconds() const { return float(GetShowDeathExtraTimeUIDelayMs()) * 0.001f; }
  float GetVFXDuration(Trigger, Strength) const;
  static HoleVFXData::TestKeyOption GetTestKeyOption(Trigger);

private:
  bool HasConfig() const;  // a missing one is told
  const HoleVFXData::VFXCommonInfo* Find(Trigger) const;
  template <class T> const T* Find(Trigger, Strength, std::vector<T> HoleVFXData::VFXCommonInfo::*list) const;
  Ref<HoleVFXData> m_config;
};

}  // namespace game
