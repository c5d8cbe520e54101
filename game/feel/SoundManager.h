#pragma once
#include <string>

#include "engine/audio/AudioClip.h"
#include "engine/base/Task.h"
#include "game/core/Singleton.h"

namespace game {

// Plays the short sounds, by their keys. All of it may be called where none exists.
class SoundManager : public SingletonMBDestroyable<SoundManager> {
public:
  static bool IsSfxEnabled() { return false; }
  static void PlaySound(const std::string& /*key*/, float /*volumeScale*/ = 1) {}
  static void PlaySoundTimes(const std::string& /*key*/, int /*loops*/) {}  // one after another
  static Task<> PlaySoundWithDelayAsync(std::string /*key*/, float /*seconds*/, float /*volumeScale*/ = 1) { co_return; }
  static void PlayCoinSound() {}
  static void PlayGemSound() {}
  static void PlayKillSound(float /*pitch*/) {}
  static void PlayFeverTimeLoop() {}
  static void StopFeverTimeLoop() {}
  static void MuteMovingSound() {}
  static void PlayMovingSound(float /*targetVolume*/) {}
  static void MuteAmbientalSound() {}
  void Play(Ref<AudioResource>, float /*volumeScale*/ = 1) {}
  void StopAllSounds() {}
  void OnSfxSettingsChanged(bool /*enabled*/) {}
};

}  // namespace game
