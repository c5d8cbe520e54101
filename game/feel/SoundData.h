#pragma once
#include "game/feel/SoundSystem.h"

namespace game {

// A sound that knows how it is played.
class SoundData : public Asset {
public:
  void Play() { Play(m_BaseVolume); }
  void Play(float volume) { Play(volume, m_BasePitch); }
  void Play(float volume, Vec2 pitchRange);
  virtual void Play(float volume, float pitch) { Play(volume, pitch, m_Clip); }  // the ways above lead here
  void Play(float volume, float pitch, Ref<AudioClip>);
  void Stop();
  void OnLoaded() override { m_CurrentHandlers.clear(); }
  void Describe(Fields&) override;

protected:
  virtual void SetValues(AudioSource& target) { target.mixer = m_MixerGroup; }

private:
  Ref<SoundSystem> m_System;
  Ref<AudioClip> m_Clip;
  Ref<AudioMixer> m_MixerGroup;
  float m_BaseVolume = 1;
  Vec2 m_BasePitch{1, 1};                                  // least and greatest
  std::vector<Ref<AudioSourceHandler>> m_CurrentHandlers;  // what plays it
};

// Several at once; the others keep their own volume and pitch.
class MultiSoundData : public SoundData {
public:
  using SoundData::Play;
  void Play(float volume, float pitch) override;
  void Describe(Fields&) override;

private:
  bool m_AlsoPlayOriginalSound = false;
  std::vector<Ref<SoundData>> m_DataList;
};

class LoopingSoundData : public SoundData {
public:
  void Describe(Fields&) override;

protected:
  void SetValues(AudioSource& target) override {
    SoundData::SetValues(target);
    target.loop = m_IsLooping;
  }

private:
  bool m_IsLooping = true;
};

}  // namespace game
