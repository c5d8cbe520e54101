/*
 * Turns the two JSON strings of the background music settings into a volume table and a list of
 * songs for each atmosphere, then answers questions from those parsed copies. Initialize has to
 * run before the queries: until then GetGameVolumeFromState returns false and
 * GetAtmospherePlayLists gives an empty map. Later changes to the strings have no effect until
 * Initialize runs again.
 */
#include "game/feel/BackgroundMusicConfig.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/system/Brindle.h"

namespace game {

BackgroundMusicConfig::BackgroundMusicConfig()
    : VolumeConfig(R"({"Game": [{"StateName": "Init", "Volume": 0}, {"StateName": "Tutorial", "Volume": 0},
        {"StateName": "Play", "Volume": 1}, {"StateName": "BuyMoreBoosters", "Volume": 0.2}, {"StateName": "HalfTime", "Volume": 0.2},
        {"StateName": "GameEnd", "Volume": 0}, {"StateName": "ContinueOffer", "Volume": 0.2}]})") {}

static Json Parse(const std::string& text, const char* what) {  // null: nothing, or damaged
  try {
    return ParseJson(text);
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError(std::string(what) + " JSON config couldn't be parsed correctly.\nexception: " + error.what());
    Brindle::LogException(std::current_exception());
    return {};
  }
}

void BackgroundMusicConfig::PlayList::Describe(Fields& f) { f(NAMED(AtmosphereId))(NAMED(PlayList)); }

void BackgroundMusicConfig::Volumes::Describe(Fields& f) { f(NAMED(Home))(NAMED(Game)); }

void BackgroundMusicConfig::Volume::Describe(Fields& f) { f(NAMED(StateName))(NAMED(Volume)); }

void BackgroundMusicConfig::Initialize() {
  // The table is emplaced only for JSON that could be read, so damaged text leaves m_volumes as it
  // was.
  if (const Json json = Parse(VolumeConfig, "Background Volume Settings"); !json.is_null()) FromJson(json, m_volumes.emplace());
  FromJson(Parse(AtmospherePlayListConfig, "Background music Atmosphere PlayList"), m_atmospheres);
}

// False means no table at all, and the caller leaves the volume alone. With the built-in table
// "HalfTime" gives 0.2, while a state it doesn't list gives 0 and still true, which silences the
// music.
bool BackgroundMusicConfig::GetGameVolumeFromState(const std::string& gameState, float& volume) const {
  volume = 0;
  if (!m_volumes) return false;
  for (const Volume& one : m_volumes->Game) {
    if (one.StateName != gameState) continue;
    volume = one.Volume;
    break;
  }
  return true;
}

OrderedMap<std::string, std::vector<std::string>> BackgroundMusicConfig::GetAtmospherePlayLists() const {
  OrderedMap<std::string, std::vector<std::string>> all;
  for (const PlayList& one : m_atmospheres) all.Add(one.AtmosphereId, one.PlayList);
  return all;
}

void BackgroundMusicConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(FadeDuration))(NAMED(VolumeConfig))(NAMED(HomePlayList))(NAMED(HomeMusicPlayStyle))(NAMED(GamePlayList));
  f(NAMED(GameMusicPlayStyle))(NAMED(AtmospherePlayListConfig));
}

}  // namespace game
