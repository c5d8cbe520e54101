/*
 * Runs one audio source and moves its volume over time. FadeMusic only notes the target, the time
 * left and whether to stop at zero; OnFrame does the work until _fadeLeft is used up.
 * _targetVolume is what the other methods go by, so a volume set at once goes through
 * SetVolumeNow, which keeps both values equal and ends a running fade.
 */
#include "game/feel/BackgroundMusicPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/device/Application.h"
#include "game/core/LogChannels.h"
#include "game/player/PlayerData.h"

namespace game {

bool BackgroundMusicPlayer::IsMusicOn() { return PlayerData::Instance()->IsMusicEnabled(); }

void BackgroundMusicPlayer::OnCreated() {
  _audioSource = Get<AudioSource>();
  const auto pause = [this](bool isAway) {
    // With music switched off, coming back to the application must not start it.
    if (IsMusicOn()) PauseMusic(isAway);
  };
  Application::focusChanged.Add(this, [pause](bool hasFocus) { pause(!hasFocus); });
  Application::pauseChanged.Add(this, pause);
  PlayerData::Instance()->onMusicSettingsChanged.Add(this, [this](bool isOn) { PauseMusic(!isOn); });
}

bool BackgroundMusicPlayer::FadeMusic(float volume, float duration, bool stopPlayingOnFadeToZero) {
  // Compared with the target, not with the present volume: asking again in the middle of a fade
  // changes neither its time nor its stop flag.
  if (std::abs(volume - _targetVolume) < 1e-6f) return false;
  // With music off the source stays still but the volume goes on to its target, so
  // PauseMusic(false) finds it above 0 and can start the song.
  if (volume > 0 && !_audioSource->IsPlaying() && IsMusicOn()) _audioSource->Play();
  _targetVolume = volume;
  _stopsAtZero = stopPlayingOnFadeToZero;
  _fadeLeft = std::max(duration, 0.001f);
  return true;
}

// A frame that loads a scene takes long: a fade that went by the clock would be cut there.
void BackgroundMusicPlayer::OnFrame() {
  if (_fadeLeft <= 0) return;
  const float seconds = std::min(Time::unscaledDelta, 0.05f);
  // Dividing by the time left makes the fade a straight line: from 0 to 1 with 0.1 s left, a 0.05
  // s frame adds half, the next adds all of the rest.
  _audioSource->volume += (_targetVolume - _audioSource->volume) * std::min(seconds / _fadeLeft, 1.f);
  _fadeLeft -= seconds;
  if (_fadeLeft > 0) return;
  _audioSource->volume = _targetVolume;
  if (!_stopsAtZero || _targetVolume > 0) return;
  LogChannels::BackgroundMusic.LogDebug("Music stopped playing as volume was set to 0.");
  _audioSource->Stop();
}

void BackgroundMusicPlayer::PlayMusic(float volume, float duration, bool force) {
  const bool wasPlaying = _audioSource->IsPlaying();
  // This also sets the target to 0, or FadeMusic would return early if the old target equalled the
  // new volume.
  if (!wasPlaying) SetVolumeNow(0);  // it comes in softly
  FadeMusic(volume, duration, true);
  if (force && wasPlaying && IsMusicOn()) _audioSource->Play();
}

void BackgroundMusicPlayer::PlayMusicImmediately() {
  const Ref<AudioResource> clip = _audioSource->Resource();
  if (!IsMusicOn() || !clip || _audioSource->volume == 0) return;
  LogChannels::BackgroundMusic.LogDebug("Playing music " + clip->name);
  _audioSource->Play();
}

void BackgroundMusicPlayer::SetVolumeNow(float volume) {
  _fadeLeft = 0;
  _audioSource->volume = _targetVolume = volume;
}

void BackgroundMusicPlayer::PlayMusicAtVolume(float volume) {
  if (!IsMusicOn() || !_audioSource->Resource()) return;
  SetVolumeNow(volume);
  Start(StartNextFrame());
}

Task<> BackgroundMusicPlayer::StartNextFrame() {
  co_await NextFrame();
  // All is asked again since the frame in between may have brought a Clear, a stop or a changed
  // setting.
  if (IsAlive() && _audioSource->Resource() && _targetVolume > 0 && IsMusicOn()) _audioSource->Play();
}

void BackgroundMusicPlayer::StopMusic(float fadeDuration) {
  if (fadeDuration != 0) return PlayMusic(0, fadeDuration, false);
  SetVolumeNow(0);
  _audioSource->Stop();
}

void BackgroundMusicPlayer::PauseMusic(bool pause) {
  if (pause) {
    if (!_audioSource->IsPlaying()) return;
    _audioSource->Pause();
    LogChannels::BackgroundMusic.LogDebug("Music is paused.");
  } else if (!_audioSource->IsPlaying() && _audioSource->volume > 0) {
    _audioSource->Play();
    LogChannels::BackgroundMusic.LogDebug("Music is resumed.");
  }
}

void BackgroundMusicPlayer::Clear() {
  StopMusic(0);
  _audioSource->SetResource(nullptr);
}

}  // namespace game
