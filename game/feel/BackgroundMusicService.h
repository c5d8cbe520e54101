/*
 * Describes how music follows the application: a strategy joins one player to one playlist
 * controller, and its subclasses decide which states start and stop it. The service holds a
 * strategy for home and one for matches, which share one config. It reaches the players through
 * them, and other code can stop, resume or replace what plays.
 */
#pragma once
#include "game/feel/BackgroundMusicPlayer.h"
#include "game/feel/PlayStyleController.h"
#include "game/system/ApplicationStateService.h"
#include "game/system/SimpleGameStateService.h"

namespace game {

class BackgroundMusicServiceSettings : public Asset {
public:
  Ref<SceneObject> HomeMusicPlayer, InGameMusicPlayer;  // templates
  Ref<SoundLibraryRegistry> SoundLoopsLibrary;
  void Describe(Fields&) override;
};

// Has one player follow what the application does.
class BackgroundMusicStrategyBase : public Object {
public:
  BackgroundMusicStrategyBase(Ptr<BackgroundMusicConfig>, Ref<BackgroundMusicPlayer>, PlayStyleController, Ptr<ApplicationStateService>);
  // Called by the event the constructor subscribes to, and directly by the service to give the
  // home strategy its first state.
  virtual void OnApplicationStateChanged(ApplicationState now) = 0;
  void StartMusicPlayer(const std::string& playListId);  // a song that still sounds goes on
  void NextSong(bool force), PlayCurrentSong(bool force);
  // The volume is a share of the current song's MaxVolume; without a song nothing happens.
  void FadeMusicPlayer(float volume, float duration, bool stopOnFadingToZero);
  void ResumeInstant();
  void Stop(float fadeDuration);
  bool IsPlaying() const { return _backgroundMusicPlayer && _backgroundMusicPlayer->IsPlaying(); }
  Ref<BackgroundMusicPlayer> Player() const { return _backgroundMusicPlayer; }

protected:
  // Used without a null check: the service makes strategies only while IsEnabled holds, which
  // needs a config.
  Ptr<BackgroundMusicConfig> _config;
  Ref<BackgroundMusicPlayer> _backgroundMusicPlayer;
  PlayStyleController _playListController;
};

class HomeBackgroundMusicStrategy : public BackgroundMusicStrategyBase {
public:
  using BackgroundMusicStrategyBase::BackgroundMusicStrategyBase;
  void OnApplicationStateChanged(ApplicationState now) override;

private:
  Task<> StartWhenSeen();
  bool m_isHome = false;
};

class InGameBackgroundMusicStrategy : public BackgroundMusicStrategyBase {  // each kind of map has its own songs
public:
  using BackgroundMusicStrategyBase::BackgroundMusicStrategyBase;
  // Call once, after construction and before the first match starts, so that the lists for the
  // maps are there. The match service may be null.
  void Init(Ptr<SimpleGameStateService>);
  void OnApplicationStateChanged(ApplicationState now) override;
};

// Plays songs at home and in matches.
class BackgroundMusicService : public Object, public virtual IService {
public:
  BackgroundMusicService(Ptr<BackgroundMusicConfig>, Ref<BackgroundMusicServiceSettings>, Ptr<ApplicationStateService>,
                         Ptr<SimpleGameStateService>);
  // Also false after Dispose, which drops the config.
  bool IsEnabled() const { return m_config && m_config->IsActive; }
  void ForceStopMusic(float fadeDuration);  // until ForceResumeMusic
  void ForceResumeMusic();
  void ForceMusic(Ref<SoundItem>);  // on the player that plays
  std::string CurrentActiveMusicPlayer() const;
  void PlayNextSong(), PlayCurrentSong();
  void Dispose() override;

private:
  Ptr<BackgroundMusicConfig> m_config;
  // The order counts, as CurrentActiveMusicPlayer reads them by index. Empty while music is
  // disabled.
  std::vector<Ptr<BackgroundMusicStrategyBase>> m_strategies;  // home, in game
  std::vector<Ptr<BackgroundMusicStrategyBase>> m_stoppedStrategies;
};

}  // namespace game
