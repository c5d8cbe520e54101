#pragma once
#include <memory>

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Routine.h"
#include "game/core/SimpleObjectPoolWrapper.h"

namespace game {

class SoundData;
class SoundSystem;

// A source that goes back when its sound is over.
class AudioSourceHandler : public Component {
public:
  Ref<AudioSource> Source() const { return m_Source; }
  void Init(Ref<AudioSource> source) { m_Source = std::move(source); }
  void ReleaseAfterPlay(Ref<SoundSystem>, std::function<void()> onComplete);  // a second call takes the first one's place
  void Stop() { m_Source->Stop(); }
  void Describe(Fields&) override;

private:
  Routine WaitForEnd(Ref<SoundSystem>, std::function<void()> onComplete);
  Ref<AudioSource> m_Source;
  Routine m_releasing;
};

// Lends sources.
class SoundSystem : public Asset {
public:
  virtual Ref<AudioSourceHandler> Get(Ref<SoundData>, bool centerOnAudioSource);  // none: it has to stay silent
  void Release(Ref<AudioSourceHandler> handler) { m_AudioSourcePool->Release(std::move(handler)); }
  void OnUnloaded() override { m_AudioSourcePool = nullptr; }

private:
  void Init();
  static void ClearAudioSource(AudioSource&);
  std::shared_ptr<SimpleComponentPool<AudioSourceHandler>> m_AudioSourcePool;
  Ref<AudioListener> m_AudioListener;
};

// The game's: follows the player's switch for sound effects.
class HoleSoundSystem : public SoundSystem {
public:
  Ref<AudioSourceHandler> Get(Ref<SoundData>, bool centerOnAudioSource) override;
  void CheckMixerVolume();
  void Describe(Fields&) override;

private:
  Ref<AudioMixer> m_Mixer;
};

}  // namespace game
