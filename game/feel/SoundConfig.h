#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/motion/Curve.h"
#include "game/core/IService.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct SoundRemoteConfig : RemoteConfig {
  std::string ConfigName = "Control";  // which SoundConfig
  void Describe(Fields&) override;
};

struct SoundEntry {
  std::string Key;
  Ref<AudioResource> Clip;
  float DefaultVolume = 1;
  float Cooldown = 0;  // least seconds between two
  void Describe(Fields&);
};

struct SoundChannelConfig {
  Ref<AudioClip> Clip;
  float Volume = 1;
  void Describe(Fields&);
};

enum class PoolType { Default, Object, People, Vehicle, Building, Animal, Hole, Custom };

struct HoleFeedbackSound {
  Ref<engine::AudioClip> AudioClip;
  float Pitch = 1;
  std::string Id() const;
  void Describe(Fields&);
};

template <class T> struct HoleFeedbackPoolList {
  int Skips = 0;     // triggers that stay silent after each one that plays
  int Cooldown = 0;  // least milliseconds between two
  std::vector<T> List;
  void Describe(Fields& f) { f(NAMED(Skips))(NAMED(Cooldown))(NAMED(List)); }
};

struct HoleFeedbackPool {  // what one kind of swallowed things sounds like
  PoolType Type = PoolType::Default;
  std::string CustomTag;  // of a Custom pool
  bool IgnoreVolumeFadeout = false;
  int MinObjectSizeRequired = 0;  // smaller ones are silent
  HoleFeedbackPoolList<HoleFeedbackSound> Sounds;
  std::string Id() const;
  void Describe(Fields&);
};

// All short sounds of the game, as one set.
class SoundConfig : public Asset {
public:
  using SoundList = HoleFeedbackPoolList<HoleFeedbackSound>;
  bool EnableMapSounds = false;  // a map's own ambience may play
  std::vector<SoundEntry> SoundLibrary;
  SoundChannelConfig MoveLoop, FeverTimeLoop, Coin, Gem, Kill;
  float Volume = 0.3f;  // of what is swallowed,
  Curve VolumeFadeout;  // times this, by how many levels the hole is above it
  std::vector<HoleFeedbackPool> Pools;

  const HoleFeedbackPool* FindPool(PoolType, const std::string& customTag = {}) const;  // none: nullptr
  SoundList SoundsFor(PoolType, const std::string& customTag = {}) const;
  int SkipsFor(PoolType, const std::string& customTag = {}) const, CooldownFor(PoolType, const std::string& customTag = {}) const;
  float VolumeFor(PoolType, const std::string& customTag, int levelGap) const;
  void Describe(Fields&) override;
};

// Knows which set of sounds this run plays.
class SoundService : public Object, public virtual IService {
public:
  using SoundConfigsByName = OrderedMap<std::string, Ref<game::SoundConfig>>;
  explicit SoundService(const SoundConfigsByName&);
  void Dispose() override {}
  Ref<game::SoundConfig> SoundConfig;  // none: there are no sounds
};

}  // namespace game
