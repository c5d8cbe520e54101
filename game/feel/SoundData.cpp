/*
 * Plays a sound on a handler taken from its SoundSystem. The short forms of Play fill in volume
 * and pitch and end in the one with a clip, which sets up the source, starts it and remembers the
 * handler so that Stop can reach it. Subclasses change the two-number Play or SetValues.
 */
#include "game/feel/SoundData.h"

#include "engine/base/Random.h"

namespace game {

void SoundData::Describe(Fields& f) { f(NAMED(m_System))(NAMED(m_Clip))(NAMED(m_MixerGroup))(NAMED(m_BaseVolume))(NAMED(m_BasePitch)); }

void SoundData::Play(float volume, Vec2 pitchRange) { Play(volume, Random::Range(pitchRange.x, pitchRange.y)); }

void SoundData::Play(float volume, float pitch, Ref<AudioClip> clip) {
  const Ref<AudioSourceHandler> handler = m_System->Get(this, true);
  // Without a handler the sound is simply dropped.
  if (!handler) return;
  AudioSource& source = *handler->Source();
  source.SetResource(clip);
  source.volume = volume;
  source.pitch = pitch;
  // Comes after volume and pitch, so an override can still change them, and before Play, so mixer
  // and loop apply from the start.
  SetValues(source);
  source.Play();
  std::erase_if(m_CurrentHandlers, [](const Ref<AudioSourceHandler>& old) { return !old; });
  m_CurrentHandlers.push_back(handler);
  handler->ReleaseAfterPlay(m_System, [self = Ref<SoundData>(this), handler] {
    // The asset may be gone by the time the sound ends.
    if (self) std::erase(self->m_CurrentHandlers, handler);
  });
}

void SoundData::Stop() {
  for (const Ref<AudioSourceHandler>& handler : m_CurrentHandlers)
    if (handler) handler->Stop();
}

void MultiSoundData::Describe(Fields& f) {
  SoundData::Describe(f);
  f(NAMED(m_AlsoPlayOriginalSound))(NAMED(m_DataList));
}

void MultiSoundData::Play(float volume, float pitch) {
  if (m_AlsoPlayOriginalSound) SoundData::Play(volume, pitch);
  for (const Ref<SoundData>& other : m_DataList)
    if (other) other->Play();
}

void LoopingSoundData::Describe(Fields& f) {
  SoundData::Describe(f);
  f(NAMED(m_IsLooping));
}

}  // namespace game
