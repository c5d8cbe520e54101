/*
 * Ties two music players, one for home and one for matches, to the state of the application. A
 * state change makes a strategy stop, or choose a playlist, take a song from its controller and
 * hand clip and volume to its player, which does the fading. In matches the state of the match
 * scales that volume as well. The service builds both strategies and works on whichever plays when
 * music is forced, stopped or skipped.
 */
#include "game/feel/BackgroundMusicService.h"

#include "engine/render/Curtain.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParameters.h"

namespace game {

BackgroundMusicStrategyBase::BackgroundMusicStrategyBase(Ptr<BackgroundMusicConfig> config, Ref<BackgroundMusicPlayer> player,
                                                         PlayStyleController playLists, Ptr<ApplicationStateService> application)
    : _config(std::move(config)), _backgroundMusicPlayer(std::move(player)), _playListController(std::move(playLists)) {
  if (application)
    application->OnStateChanged.Add(this, [this](ApplicationState, ApplicationState now) { OnApplicationStateChanged(now); });
}

void BackgroundMusicStrategyBase::StartMusicPlayer(const std::string& playListId) {
  // The list has to be chosen first, since NextSong takes its song from the controller's current
  // list.
  _playListController.UpdateId(playListId);
  NextSong(false);
}

void BackgroundMusicStrategyBase::NextSong(bool force) {
  // The result serves only as a test here; PlayCurrentSong reads the song back through
  // CurrentSoundItem.
  if (_playListController.GetSoundItem()) return PlayCurrentSong(force);
  LogChannels::BackgroundMusic.LogDebug("There's no playlist so we can't play anything.");
  _backgroundMusicPlayer->Clear();
}

void BackgroundMusicStrategyBase::PlayCurrentSong(bool force) {
  const Ref<SoundItem> song = _playListController.CurrentSoundItem();
  if (!song) return;
  _backgroundMusicPlayer->SetClip(song->Clip);
  _backgroundMusicPlayer->PlayMusic(song->MaxVolume, _config->FadeDuration, force);
}

void BackgroundMusicStrategyBase::FadeMusicPlayer(float volume, float duration, bool stopOnFadingToZero) {
  // The volume is a share of the song's own loudest: 0.2 of a MaxVolume of 0.5 fades to 0.1.
  if (const Ref<SoundItem> song = _playListController.CurrentSoundItem())
    _backgroundMusicPlayer->FadeMusic(song->MaxVolume * volume, duration, stopOnFadingToZero);
}

void BackgroundMusicStrategyBase::ResumeInstant() {
  const Ref<SoundItem> song = _playListController.CurrentSoundItem();
  if (!song) return;
  _backgroundMusicPlayer->SetClip(song->Clip);
  // No fade here: the player takes the full volume now and starts in the next frame.
  _backgroundMusicPlayer->PlayMusicAtVolume(song->MaxVolume);
}

void BackgroundMusicStrategyBase::Stop(float fadeDuration) {
  if (_playListController.IsPlayable()) _backgroundMusicPlayer->StopMusic(fadeDuration);
}

void HomeBackgroundMusicStrategy::OnApplicationStateChanged(ApplicationState now) {
  // Set before the task starts, because StartWhenSeen reads it again after its wait.
  m_isHome = now == ApplicationState::Home;
  if (m_isHome)
    Start(StartWhenSeen());
  else
    Stop(_config->FadeDuration);
}

Task<> HomeBackgroundMusicStrategy::StartWhenSeen() {
  if (Curtain::closed) co_await Until([] { return !Curtain::closed; });  // on the way to the next match it never opens
  // Home may have been left while the curtain was closed; without this check its song would start
  // over the match.
  if (IsAlive() && m_isHome) StartMusicPlayer("");
}

void InGameBackgroundMusicStrategy::Init(Ptr<SimpleGameStateService> match) {
  // The lists are added even without a match service, because StartMusicPlayer picks one by the
  // map's atmosphere id.
  for (const auto& [id, songs] : _config->GetAtmospherePlayLists()) _playListController.AddPlayList(id, songs);
  if (!match) return;
  match->OnStateChanged.Add(this, [this](GameState, GameState now) {
    float volume;
    // Stopping at zero is not final: a state with volume 0 stops the source, and a later one above
    // 0 has FadeMusic play it again. The config writes volume in either case, so it needs no first
    // value.
    if (_config->GetGameVolumeFromState(EnumName(now), volume)) FadeMusicPlayer(volume, _config->FadeDuration, true);
  });
}

void InGameBackgroundMusicStrategy::OnApplicationStateChanged(ApplicationState now) {
  if (now != ApplicationState::Game) return Stop(_config->FadeDuration);
  const Ref<MapManager> maps = MapManager::Instance();
  // Without a map manager or a current map the id is empty.
  StartMusicPlayer(maps && maps->CurrentMap ? maps->CurrentMap->_atmosphereId : "");
}

// ---- The service

static PlayStyleType StyleOf(const std::string& name) {
  PlayStyleType style = PlayStyleType::Default;
  TryParseEnum(name, style);
  return style;
}

static Ref<BackgroundMusicPlayer> MakePlayer(Ref<SceneObject> original) {
  const Ref<SceneObject> object = Instantiate(original);
  // Music must outlast the scene it began in, so no scene change removes this object; Dispose has
  // to destroy it.
  object->KeepAcrossLoads();
  return object->Get<BackgroundMusicPlayer>();
}

BackgroundMusicService::BackgroundMusicService(Ptr<BackgroundMusicConfig> config, Ref<BackgroundMusicServiceSettings> settings,
                                               Ptr<ApplicationStateService> application, Ptr<SimpleGameStateService> match)
    : m_config(std::move(config)) {
  // When disabled, no player is made and m_strategies stays empty, so the loops below do nothing.
  if (!IsEnabled()) return;
  const Ref<SoundLibraryRegistry> library = settings->SoundLoopsLibrary;
  const auto home = Make<HomeBackgroundMusicStrategy>(
      m_config, MakePlayer(settings->HomeMusicPlayer),
      PlayStyleController(m_config->HomePlayList, library, StyleOf(m_config->HomeMusicPlayStyle)), application);
  const auto inGame = Make<InGameBackgroundMusicStrategy>(
      m_config, MakePlayer(settings->InGameMusicPlayer),
      PlayStyleController(m_config->GamePlayList, library, StyleOf(m_config->GameMusicPlayStyle)), application);
  m_strategies = {home, inGame};
  // The strategy hears only of changes from now on, so it is told the present state once;
  // otherwise an application already at home would stay silent.
  if (application) home->OnApplicationStateChanged(application->CurrentState);
  inGame->Init(match);
}

void BackgroundMusicService::ForceStopMusic(float fadeDuration) {
  // The list starts anew with each call, and holds only strategies that played at that moment.
  m_stoppedStrategies.clear();
  for (const auto& strategy : m_strategies) {
    if (!strategy->IsPlaying()) continue;
    m_stoppedStrategies.push_back(strategy);
    strategy->Stop(fadeDuration);
  }
}

void BackgroundMusicService::ForceResumeMusic() {
  // The exchange empties the list first, so a second call resumes nothing.
  for (const auto& strategy : std::exchange(m_stoppedStrategies, {})) strategy->ResumeInstant();
}

void BackgroundMusicService::ForceMusic(Ref<SoundItem> song) {
  for (const auto& strategy : m_strategies) {
    if (!strategy->IsPlaying()) continue;
    // The playlist controller isn't told, so the next PlayCurrentSong puts the playlist's own song
    // back. The volume also stays as it was, without the song's MaxVolume.
    strategy->Player()->SetClip(song->Clip);
    return strategy->Player()->PlayMusicImmediately();
  }
}

std::string BackgroundMusicService::CurrentActiveMusicPlayer() const {
  // Both strategies are added together, so a list that isn't empty has the two entries read below.
  if (m_strategies.empty()) return "Nothing";
  if (m_strategies[0]->IsPlaying()) return "Home Background Music Player";
  return m_strategies[1]->IsPlaying() ? "Game Background Music Player" : "Nothing";
}

void BackgroundMusicService::PlayNextSong() {
  for (const auto& strategy : m_strategies)
    if (strategy->IsPlaying()) strategy->NextSong(true);
}
void BackgroundMusicService::PlayCurrentSong() {
  for (const auto& strategy : m_strategies)
    if (strategy->IsPlaying()) strategy->PlayCurrentSong(true);
}

void BackgroundMusicService::Dispose() {
  for (const auto& strategy : m_strategies)
    if (strategy->Player()) Destroy(strategy->Player()->object);
  m_strategies.clear();
  m_stoppedStrategies.clear();
  m_config = nullptr;
}

void BackgroundMusicServiceSettings::Describe(Fields& f) { f(NAMED(HomeMusicPlayer))(NAMED(InGameMusicPlayer))(NAMED(SoundLoopsLibrary)); }

}  // namespace game
