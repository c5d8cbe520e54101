#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/base/Routine.h"
#include "engine/base/Task.h"
#include "game/core/Singleton.h"

namespace game {

class HoleSoundSystem;
class SoundConfig;
struct SoundChannelConfig;
struct SoundEntry;

// Plays the short sounds of its scene, by their keys. The static ones do nothing where there is none.
class SoundManager : public SingletonMBDestroyable<SoundManager> {
public:
  static constexpr float AMBIENTAL_VOLUME = 0.35f;
  static bool IsSfxEnabled();
  static void PlaySound(const std::string& key, float volumeScale = 1);  // an unknown key is told, none is silent
  static Task<> PlaySoundWithDelayAsync(std::string key, float seconds, float volumeScale = 1);
  static void PlayCoinSound(), PlayGemSound();
  static void PlayKillSound(float pitch);
  static void PlayFeverTimeLoop(), StopFeverTimeLoop();
  static void MuteMovingSound();
  static void PlayMovingSound(float targetVolume);  // one step towards it
  static void MuteAmbientalSound();                 // within seconds

  void Play(Ref<AudioResource>, float volumeScale);
  void StopAllSounds() { source->Stop(); }
  void OnSfxSettingsChanged(bool enabled);
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  static SoundManager* Here();     // nullptr: none
  static SoundManager* Audible();  // nullptr also while sound effects are off
  const SoundEntry* Find(const std::string& key) const;
  Ref<AudioSource> AddSource(const SoundChannelConfig*, bool loop);
  Routine AmbientalDown();
  Ref<SoundConfig> m_config;
  OrderedMap<std::string, const SoundEntry*> soundsDictionary;
  std::map<const SoundEntry*, double> m_quietUntil;  // those that have a cooldown
  Ref<AudioSource> source;                           // shared by all keys
  Ref<AudioSource> moveSoundSource, ambientalSource, feverTimeLoopSource, coinSource, gemSource, killSource;
  Ref<HoleSoundSystem> m_SoundSystem;
};

}  // namespace game
