#pragma once
#include "game/feel/BackgroundMusicConfig.h"
#include "game/feel/SoundLibraryRegistry.h"

namespace game {

// Chooses the next song: of the playlist whose turn it is, in order or shuffled.
class PlayStyleController {
public:
  static constexpr const char* DefaultId = "Default";
  PlayStyleController(const std::vector<std::string>& playList, Ref<SoundLibraryRegistry> musicLibrary, PlayStyleType style);
  void AddPlayList(const std::string& id, const std::vector<std::string>& names);  // songs that the library lacks are left out
  void UpdateId(const std::string& id);                                            // one without a playlist: the default one
  bool IsPlayable() const { return !Current().songs.empty(); }
  Ref<SoundItem> GetSoundItem();  // the next one; none: the list is empty
  Ref<SoundItem> CurrentSoundItem() const { return Current().current; }

private:
  struct List {
    std::vector<Ref<SoundItem>> songs, bag;  // bag: not drawn yet in this pass
    size_t next = 0;
    Ref<SoundItem> current;
  };
  const List& Current() const { return _strategies.At(currentId); }
  static Ref<SoundItem> Draw(List&);
  std::string currentId = DefaultId;
  OrderedMap<std::string, List> _strategies;
  PlayStyleType _playStyleType;
  Ref<SoundLibraryRegistry> _musicLibrary;
};

}  // namespace game
