/*
 * Picks songs from named playlists, in order or shuffled. The constructor adds the default list,
 * so currentId has an entry from the start, and UpdateId only switches to ids that exist. Each
 * list keeps its own position, bag and current song, and so goes on where it stopped when its turn
 * comes again.
 */
#include "game/feel/PlayStyleController.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "game/core/LogChannels.h"

namespace game {

PlayStyleController::PlayStyleController(const std::vector<std::string>& playList, Ref<SoundLibraryRegistry> musicLibrary,
                                         PlayStyleType style)
    : _playStyleType(style), _musicLibrary(std::move(musicLibrary)) {
  AddPlayList(DefaultId, playList);
}

void PlayStyleController::AddPlayList(const std::string& id, const std::vector<std::string>& names) {
  if (_strategies.Contains(id)) return LogChannels::Music_PlayList.LogError("Playlist for id " + id + " was already added.");
  // The entry is made even if no name is found, so such an id counts as known but gives no song.
  List& list = _strategies[id];
  for (const std::string& name : names)
    if (const Ref<SoundItem> song = _musicLibrary ? _musicLibrary->GetSoundItemByName(name) : nullptr) list.songs.push_back(song);
}

void PlayStyleController::UpdateId(const std::string& id) {
  const bool isKnown = !id.empty() && _strategies.Contains(id);
  if (!isKnown)
    LogChannels::Music_PlayList.LogDebug("There's no play list configured for id: " + id + ". We will use the default play list!");
  const std::string now = isKnown ? id : DefaultId;
  if (now == currentId) return;
  LogChannels::Music_PlayList.LogDebug("Set play style controller id to: " + now);
  currentId = now;
}

Ref<SoundItem> PlayStyleController::GetSoundItem() {
  List& list = _strategies[currentId];
  if (list.songs.empty()) return {};
  if (_playStyleType == PlayStyleType::Shuffle) return list.current = Draw(list);
  list.current = list.songs[list.next];
  // Wraps round: with three songs, next goes 0, 1, 2, 0.
  list.next = (list.next + 1) % list.songs.size();
  return list.current;
}

// Each song once in every pass, and none twice in a row if there is another.
Ref<SoundItem> PlayStyleController::Draw(List& list) {
  // A new pass begins. The caller has made sure that songs isn't empty, so the bag now holds at
  // least one.
  if (list.bag.empty()) list.bag = list.songs;
  std::vector<size_t> others;
  for (size_t i = 0; i < list.bag.size(); ++i)
    if (list.bag[i] != list.current) others.push_back(i);
  // With A, B and C refilled after C was played, only A and B can be drawn. If the bag holds
  // nothing but the current song, it is repeated.
  const size_t index = others.empty() ? 0 : others[Random::Range(0, int(others.size()))];
  const Ref<SoundItem> song = list.bag[index];
  list.bag.erase(list.bag.begin() + index);
  return song;
}

}  // namespace game
