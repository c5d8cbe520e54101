#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/base/Wait.h"

namespace game {
using namespace engine;

// One song at a time, with soft changes of volume. It rests while the player wants no music or looks elsewhere.
class BackgroundMusicPlayer : public Component {
public:
  bool IsPlaying() const { return _audioSource->IsPlaying() && _targetVolume > 0; }  // false also while it fades out
  bool FadeMusic(float volume, float duration, bool stopPlayingOnFadeToZero);        // false: it is on its way there already
  void PlayMusic(float volume, float duration, bool force);                          // force: from the start, even if it plays
  void PlayMusicImmediately();
  void PlayMusicAtVolume(float volume);  // from the next frame on, without a fade
  void StopMusic(float fadeDuration);    // 0: at once
  void PauseMusic(bool pause);
  void Clear();
  void SetClip(Ref<AudioClip> clip) { _audioSource->SetResource(std::move(clip)); }

private:
  void OnCreated() override;
  void OnFrame() override;
  void SetVolumeNow(float volume);
  static bool IsMusicOn();
  Task<> StartNextFrame();
  Ref<AudioSource> _audioSource;
  float _targetVolume = 0, _fadeLeft = 0;  // seconds
  bool _stopsAtZero = false;
};

}  // namespace game
