#pragma once
#include "engine/base/OrderedMap.h"
#include "game/system/RemoteConfig.h"

namespace game {

enum class PlayStyleType { Default, Shuffle };

struct BackgroundMusicConfig : RemoteConfig {
  bool IsActive = false;
  float FadeDuration = 1;    // seconds
  std::string VolumeConfig;  // JSON: a volume for each state of a match; others are silent
  std::vector<std::string> HomePlayList{"CasualLoop_18"}, GamePlayList;
  std::string HomeMusicPlayStyle, GameMusicPlayStyle;  // PlayStyleType
  std::string AtmospherePlayListConfig;                // JSON: songs for each kind of map; others get GamePlayList

  BackgroundMusicConfig();
  void Initialize() override;
  bool GetGameVolumeFromState(const std::string& gameState, float& volume) const;  // false: nothing is configured
  OrderedMap<std::string, std::vector<std::string>> GetAtmospherePlayLists() const;
  void Describe(Fields&) override;

private:
  struct Volume {
    std::string StateName;
    float Volume = 0;
    void Describe(Fields&);
  };
  struct Volumes {
    std::vector<Volume> Home, Game;
    void Describe(Fields&);
  };
  struct PlayList {
    std::string AtmosphereId;
    std::vector<std::string> PlayList;
    void Describe(Fields&);
  };
  std::optional<Volumes> m_volumes;
  std::vector<PlayList> m_atmospheres;
};

}  // namespace game
