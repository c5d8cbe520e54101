/*
 * Passes static sound calls on to the manager of the scene. OnInitialize registers it, indexes the
 * config by key and makes a source for each channel, so it has to run before anything can be
 * heard. Sounds by key share one source, while coin, gem, kill, fever, movement and ambience have
 * their own. Static calls that start a sound are dropped while effects are off; those that stop or
 * mute one work regardless.
 */
#include "game/feel/SoundManager.h"

#include "engine/base/Time.h"
#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/SoundConfig.h"
#include "game/feel/SoundSystem.h"
#include "game/player/PlayerData.h"

namespace game {

static Ref<SoundManager>& Current() {
  static PerRun<Ref<SoundManager>> s_current;
  return *s_current;
}
SoundManager* SoundManager::Here() { return Current().Get(); }
SoundManager* SoundManager::Audible() { return IsSfxEnabled() ? Here() : nullptr; }

// Before PlayerData exists, effects count as on. Instance() is not touched until it is known to be
// there.
bool SoundManager::IsSfxEnabled() { return Here() && (!PlayerData::IsInstanceCreated() || PlayerData::Instance()->IsSfxEnabled()); }

void SoundManager::Describe(Fields& fields) { fields(NAMED(m_SoundSystem)); }

// ---- Setting up

void SoundManager::OnInitialize() {
  Current() = this;
  // Has to precede the AddSource calls, which copy its mixer.
  source = Get<AudioSource>();
  if (const auto service = ServiceLocator::FindGlobal<SoundService>()) m_config = service->SoundConfig;
  SoundConfig* config = m_config.Get();
  // The dictionary points into SoundLibrary, so that vector must not change while the manager
  // lives; m_config keeps hold of the asset. If a key occurs twice, the later entry wins.
  if (config)
    for (const SoundEntry& entry : config->SoundLibrary) soundsDictionary[entry.Key] = &entry;
  moveSoundSource = AddSource(config ? &config->MoveLoop : nullptr, true);
  // The loop runs from the start but silently, and PlayMovingSound only raises its volume. This
  // line must follow AddSource, which sets the volume from the config.
  moveSoundSource->volume = 0;
  moveSoundSource->Play();
  ambientalSource = AddSource(nullptr, true);
  ambientalSource->volume = AMBIENTAL_VOLUME;
  feverTimeLoopSource = AddSource(config ? &config->FeverTimeLoop : nullptr, true);
  coinSource = AddSource(config ? &config->Coin : nullptr, false);
  gemSource = AddSource(config ? &config->Gem : nullptr, false);
  killSource = AddSource(config ? &config->Kill : nullptr, false);
  if (m_SoundSystem) m_SoundSystem->CheckMixerVolume();
  PlayerData::Instance()->onSfxSettingsChanged.Add(this, &SoundManager::OnSfxSettingsChanged);
}

Ref<AudioSource> SoundManager::AddSource(const SoundChannelConfig* channel, bool loop) {
  const Ref<AudioSource> added = object->Add<AudioSource>();
  added->mixer = source->mixer;
  added->loop = loop;
  if (!channel) return added;
  added->SetResource(channel->Clip);
  added->volume = channel->Volume;
  return added;
}

void SoundManager::OnSfxSettingsChanged(bool) {
  if (m_SoundSystem) m_SoundSystem->CheckMixerVolume();
}

// ---- By key

const SoundEntry* SoundManager::Find(const std::string& key) const {
  if (const SoundEntry* const* entry = soundsDictionary.Find(key)) return *entry;
  // Without a config every key would be unknown, so nothing is logged then.
  if (m_config) Log::Write(LogType::Error, "there is no sound called: '" + key + "'");
  return nullptr;
}

void SoundManager::PlaySound(const std::string& key, float volumeScale) {
  if (key.empty() || !Here()) return;
  const SoundEntry* entry = Here()->Find(key);
  if (!entry) return;
  if (entry->Cooldown > 0) {
    // A new entry starts at 0, so the first play passes. With a cooldown of 0.5, a sound played at
    // 10.0 is silent at 10.3 and plays again from 10.5. Unscaled time keeps slow motion from
    // stretching the wait.
    double& quietUntil = Here()->m_quietUntil[entry];
    if (Time::unscaledNow < quietUntil) return;
    quietUntil = Time::unscaledNow + entry->Cooldown;
  }
  Here()->Play(entry->Clip, entry->DefaultVolume * volumeScale);
}

// The key is taken by value because the caller's string may be gone after the wait. The manager is
// looked up only then, so a scene change in between is no problem.
Task<> SoundManager::PlaySoundWithDelayAsync(std::string key, float seconds, float volumeScale) {
  co_await Delay(seconds);
  PlaySound(key, volumeScale);
}

void SoundManager::Play(Ref<AudioResource> resource, float volumeScale) {
  if (!IsSfxEnabled()) return;
  // Clips are played as one-shots and leave the shared source's resource and volume alone. Other
  // kinds of resource have to be set on the source itself and replace both.
  if (const Ref<AudioClip> clip = resource.As<AudioClip>()) return source->PlayOneShot(clip, volumeScale);
  source->SetResource(resource);
  source->volume = volumeScale;
  source->Play();
}

// ---- Channels

static void Restart(AudioSource& channel) {
  // Stopping first makes a quick second sound begin again from its start.
  channel.Stop();
  channel.Play();
}

void SoundManager::PlayCoinSound() {
  if (SoundManager* here = Audible()) Restart(*here->coinSource);
}
void SoundManager::PlayGemSound() {
  if (SoundManager* here = Audible()) Restart(*here->gemSource);
}
void SoundManager::PlayKillSound(float pitch) {
  SoundManager* here = Audible();
  if (!here) return;
  here->killSource->pitch = pitch;
  Restart(*here->killSource);
}
void SoundManager::PlayFeverTimeLoop() {
  if (SoundManager* here = Audible()) here->feverTimeLoopSource->Play();
}
void SoundManager::StopFeverTimeLoop() {
  if (Here()) Here()->feverTimeLoopSource->Stop();
}

void SoundManager::MuteMovingSound() {
  if (Here()) Here()->moveSoundSource->volume = 0;
}
void SoundManager::PlayMovingSound(float targetVolume) {
  SoundManager* here = Audible();
  if (!here) return;
  float& volume = here->moveSoundSource->volume;
  // Moves by 0.2 per call, so the speed depends on how often it is called. Towards 0.55 it goes
  // 0.2, 0.4, 0.6 and rests there, as 0.05 is within the tolerance; without that it would swing
  // around the target.
  if (std::abs(volume - targetVolume) > 0.1f) volume += volume > targetVolume ? -0.2f : 0.2f;
}

void SoundManager::MuteAmbientalSound() {
  if (Here()) Start(*Here(), Here()->AmbientalDown());
}
Routine SoundManager::AmbientalDown() {
  // From 0.35 in steps of 0.01 every 0.1 seconds, this takes about 3.5 seconds.
  while (ambientalSource->volume > 0) {
    ambientalSource->volume -= 0.01f;
    co_await Delay(0.1f);
  }
  // The last step can end slightly below zero.
  ambientalSource->volume = 0;
}

}  // namespace game
