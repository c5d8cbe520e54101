#pragma once
#include <map>

#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "game/feel/SoundConfig.h"

namespace game {

class FallingObject;
enum class FallingObjectType;

// What one hears of a hole that eats.
class HoleFeedback : public Component {
public:
  void LoadData();  // the set of sounds that this run plays
  static PoolType PoolTypeFor(FallingObjectType);
  void PlaySoundOnTriggerEnterIfNeeded(const FallingObject&, int playerLevel);  // it begins to fall
  void PlaySoundAfterEatIfNeeded(PoolType pool, int levelGap) { TryToPlay(pool, {}, levelGap); }

  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void TryToPlay(PoolType, const std::string& customTag, int levelGap);
  bool IsSkipped(const std::string& key, int skips);
  bool IsTooSoon(const std::string& key, int milliseconds);
  int m_audioSourceListSize = 4, m_audioSourceIndex = 0;
  std::vector<Ref<AudioSource>> m_audioSourceList;
  Ref<SoundConfig> m_config;
  std::map<std::string, int> m_skipsCache;        // how many are still to be passed over
  std::map<std::string, double> m_cooldownCache;  // when the last one was played
};

}  // namespace game
