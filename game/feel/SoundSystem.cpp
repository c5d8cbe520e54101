/*
 * Lends pooled audio sources and gets them back when their sounds end. Get builds the pool on
 * first use, resets a source and may move it to the listener; ReleaseAfterPlay then watches that
 * source and hands it back through Release. The hole variant refuses one-shot sounds while effects
 * are off, so callers have to cope with an empty result.
 */
#include "game/feel/SoundSystem.h"

#include "engine/base/Wait.h"
#include "game/feel/SoundData.h"
#include "game/feel/SoundManager.h"

namespace game {

void AudioSourceHandler::Describe(Fields& fields) { fields(NAMED(m_Source)); }

void AudioSourceHandler::ReleaseAfterPlay(Ref<SoundSystem> system, std::function<void()> onComplete) {
  // Two waits on one source could release it twice. The earlier one ends here, and if it was still
  // waiting its callback is dropped.
  m_releasing.Stop();
  m_releasing = Start(*this, WaitForEnd(std::move(system), std::move(onComplete)));
}

Routine AudioSourceHandler::WaitForEnd(Ref<SoundSystem> system, std::function<void()> onComplete) {
  while (m_Source && m_Source->IsPlaying()) co_await NextFrame();
  // Runs before the release, so the source is not yet back in the pool while the callback uses it.
  if (onComplete) onComplete();
  if (m_Source && system) system->Release(this);  // deactivates it, which ends this routine
}

void SoundSystem::Init() {
  // A pool whose parent object is gone counts as none and is built anew.
  if (m_AudioSourcePool && m_AudioSourcePool->Parent()) return;
  const Ref<SceneObject> original = SceneObject::Make("AudioSource");
  const Ref<AudioSourceHandler> handler = original->Add<AudioSourceHandler>();
  handler->Init(original->Add<AudioSource>());
  m_AudioSourcePool = std::make_shared<SimpleComponentPool<AudioSourceHandler>>(handler, 5, 10000, false);
  original->SetActive(false);
  original->transform->SetParent(m_AudioSourcePool->Parent());
  m_AudioSourcePool->Parent()->object->KeepAcrossLoads();
}

Ref<AudioSourceHandler> SoundSystem::Get(Ref<SoundData>, bool centerOnAudioSource) {
  Init();
  const Ref<AudioSourceHandler> handler = m_AudioSourcePool->Get();
  ClearAudioSource(*handler->Source());
  if (!centerOnAudioSource) return handler;
  // The search is repeated only while the reference is empty. With no listener the source stays
  // where it was.
  if (!m_AudioListener) m_AudioListener = FindFirst<AudioListener>();
  if (m_AudioListener) handler->transform->SetPosition(m_AudioListener->transform->Position());
  return handler;
}

void SoundSystem::ClearAudioSource(AudioSource& source) {
  source.object->SetActive(true);
  source.SetEnabled(true);
  // Undoes what the last borrower may have set, or its loop would carry over to the next sound.
  source.loop = source.mute = source.playOnEnable = false;
  source.pitch = 1;
  source.priority = 128;
  source.mixer = nullptr;
  source.SetResource(nullptr);
}

void HoleSoundSystem::Describe(Fields& fields) { fields(NAMED(m_Mixer)); }

Ref<AudioSourceHandler> HoleSoundSystem::Get(Ref<SoundData> data, bool centerOnAudioSource) {
  if (!SoundManager::IsSfxEnabled() && !data.As<LoopingSoundData>()) return {};
  return SoundSystem::Get(data, centerOnAudioSource);
}

void HoleSoundSystem::CheckMixerVolume() {
  if (m_Mixer) m_Mixer->masterVolume = SoundManager::IsSfxEnabled() ? 0 : -80;
}

}  // namespace game
