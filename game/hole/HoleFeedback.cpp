/*
 * Picks and plays the sounds for objects that a hole takes. An object's type and custom tag choose
 * a pool, the gap between the hole's level and the object's goes into the volume, and skips and
 * cooldowns per pool thin out the rest. LoadData has to supply the configuration and OnStarted the
 * audio sources; until both have run, requests end silently.
 */
#include "game/hole/HoleFeedback.h"

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/SoundManager.h"
#include "game/hole/FallingObject.h"

namespace game {

void HoleFeedback::LoadData() {
  if (const auto sounds = ServiceLocator::FindGlobal<SoundService>()) m_config = sounds->SoundConfig;
}

void HoleFeedback::OnStarted() {
  while (int(m_audioSourceList.size()) < m_audioSourceListSize) m_audioSourceList.push_back(object->Add<AudioSource>());
}

PoolType HoleFeedback::PoolTypeFor(FallingObjectType type) {
  switch (type) {
    case FallingObjectType::People:
      return PoolType::People;
    case FallingObjectType::Vehicle:
      return PoolType::Vehicle;
    case FallingObjectType::Building:
      return PoolType::Building;
    case FallingObjectType::Animal:
      return PoolType::Animal;
    default:
      return PoolType::Object;
  }
}

void HoleFeedback::PlaySoundOnTriggerEnterIfNeeded(const FallingObject& object, int playerLevel) {
  if (!m_config) return;
  const std::string& tag = object.CustomFeedbackTag;
  // A custom tag counts only if its pool holds sounds; otherwise the object falls back to the pool
  // of its type.
  const bool isCustom = !tag.empty() && !m_config->SoundsFor(PoolType::Custom, tag).List.empty();
  const PoolType type = isCustom ? PoolType::Custom : PoolTypeFor(object.ObjectType);
  const HoleFeedbackPool* pool = m_config->FindPool(type, tag);
  if (!pool || object.SizeRequired >= pool->MinObjectSizeRequired) TryToPlay(type, tag, playerLevel - object.SizeRequired);
}

void HoleFeedback::TryToPlay(PoolType type, const std::string& tag, int levelGap) {
  if (!m_config || m_audioSourceList.empty() || !SoundManager::IsSfxEnabled()) return;
  const float volume = m_config->VolumeFor(type, tag, levelGap);
  const SoundConfig::SoundList sounds = m_config->SoundsFor(type, tag);
  const std::string key = EnumName(type) + "_" + tag;
  // The order matters: a muted or empty request leaves both records alone, and a skipped one
  // doesn't start the cooldown.
  if (volume <= 0 || sounds.List.empty() || IsSkipped(key, sounds.Skips) || IsTooSoon(key, sounds.Cooldown)) return;
  const HoleFeedbackSound& sound = sounds.List[Random::Range(0, int(sounds.List.size()))];
  m_audioSourceIndex = (m_audioSourceIndex + 1) % int(m_audioSourceList.size());
  AudioSource& source = *m_audioSourceList[m_audioSourceIndex];
  source.pitch = sound.Pitch;
  source.volume = volume;
  source.PlayOneShot(sound.AudioClip);
}

bool HoleFeedback::IsSkipped(const std::string& key, int skips) {
  // With 2 skips the first request plays, the next two bring the count to 1 and 0 and are passed
  // over, and the fourth makes it -1, plays and restores 2.
  const auto [left, isFirst] = m_skipsCache.try_emplace(key, skips);
  if (isFirst) return false;
  if (--left->second >= 0) return true;
  left->second = skips;
  return false;
}

bool HoleFeedback::IsTooSoon(const std::string& key, int milliseconds) {
  const auto [last, isFirst] = m_cooldownCache.try_emplace(key, Time::unscaledNow);
  if (isFirst) return false;
  // Unscaled time, so slow motion doesn't stretch the pause: 500 milliseconds are over after 0.5
  // real seconds.
  if (Time::unscaledNow < last->second + milliseconds / 1000.) return true;
  last->second = Time::unscaledNow;
  return false;
}

void HoleFeedback::Describe(Fields& f) { f(NAMED(m_audioSourceListSize)); }

}  // namespace game
