/*
 * Tells which sounds a kind of object has, how often they may play and how loud, and picks the set
 * of sounds for the run. The lookups go through FindPool and have a neutral answer when there is
 * no pool. SoundService tries the remotely configured name, then "Control", then whatever set it
 * can find.
 */
#include "game/feel/SoundConfig.h"

#include "engine/base/Format.h"
#include "game/system/ABTestLoader.h"

namespace game {

void HoleFeedbackSound::Describe(Fields& f) { f(NAMED(AudioClip))(NAMED(Pitch)); }

std::string HoleFeedbackSound::Id() const { return Format("{0} with Pitch: {1}", AudioClip ? AudioClip->name : "", Pitch); }
void HoleFeedbackPool::Describe(Fields& f) {
  f(NAMED(Type))(NAMED(CustomTag))(NAMED(IgnoreVolumeFadeout))(NAMED(MinObjectSizeRequired))(NAMED(Sounds));
}

std::string HoleFeedbackPool::Id() const { return EnumName(Type) + (CustomTag.empty() ? "" : " - " + CustomTag); }

const HoleFeedbackPool* SoundConfig::FindPool(PoolType type, const std::string& customTag) const {
  // The first match wins, so the order of Pools matters when a type occurs twice. The tag counts
  // only for Custom. The result points into Pools and is valid only as long as that vector is
  // unchanged.
  for (const HoleFeedbackPool& pool : Pools)
    if (pool.Type == type && (type != PoolType::Custom || pool.CustomTag == customTag)) return &pool;
  return nullptr;
}

// Returns a copy of the whole list; for a single number, SkipsFor and CooldownFor do without it.
SoundConfig::SoundList SoundConfig::SoundsFor(PoolType type, const std::string& customTag) const {
  const HoleFeedbackPool* pool = FindPool(type, customTag);
  return pool ? pool->Sounds : SoundList();
}
int SoundConfig::SkipsFor(PoolType type, const std::string& customTag) const {
  const HoleFeedbackPool* pool = FindPool(type, customTag);
  return pool ? pool->Sounds.Skips : 0;
}
int SoundConfig::CooldownFor(PoolType type, const std::string& customTag) const {
  const HoleFeedbackPool* pool = FindPool(type, customTag);
  return pool ? pool->Sounds.Cooldown : 0;
}

float SoundConfig::VolumeFor(PoolType type, const std::string& customTag, int levelGap) const {
  const HoleFeedbackPool* pool = FindPool(type, customTag);
  // A missing pool fades like an ordinary one. With Volume 0.3 and a fadeout of 0.5 at this gap
  // the result is 0.15, or 0.3 if the pool ignores the fadeout.
  return Volume * (pool && pool->IgnoreVolumeFadeout ? 1 : VolumeFadeout.Evaluate(float(levelGap)));
}

void SoundConfig::Describe(Fields& f) {
  f(NAMED(EnableMapSounds))(NAMED(SoundLibrary))(NAMED(MoveLoop))(NAMED(FeverTimeLoop))(NAMED(Coin))(NAMED(Gem))(NAMED(Kill));
  f(NAMED(Volume))(NAMED(VolumeFadeout))(NAMED(Pools));
}

SoundService::SoundService(const SoundConfigsByName& soundConfigs) {
  const std::string name = ABTestLoader::GetRemoteConfig<SoundRemoteConfig>()->ConfigName;
  const auto find = [&](const std::string& key) {
    const Ref<game::SoundConfig>* found = soundConfigs.Find(key);
    // A miss writes null, and a key with a null config counts as a miss too. The loop at the end
    // relies on this null.
    SoundConfig = found ? *found : nullptr;
    return bool(SoundConfig);
  };
  if (find(name)) return;
  Log::Write(LogType::Error, "[Sound Service] " + name + " doesn't exist, falling back to control config.");
  if (find("Control")) return;
  Log::Write(LogType::Error, "[Sound Service] No Control config set!");
  // Takes the first config that isn't null, in map order. If there is none, the member stays null
  // and its users have to check for that.
  for (auto [key, config] : soundConfigs)
    if (!SoundConfig) SoundConfig = config;
}

void SoundRemoteConfig::Describe(Fields& f) { f(NAMED(ConfigName)); }

void SoundEntry::Describe(Fields& f) { f(NAMED(Key))(NAMED(Clip))(NAMED(DefaultVolume))(NAMED(Cooldown)); }

void SoundChannelConfig::Describe(Fields& f) { f(NAMED(Clip))(NAMED(Volume)); }

}  // namespace game
