/*
 * Builds the list of playable maps and sets CurrentMap for the next match. OnInitialize fills
 * Maps, with one city variant picked by the AB tests, and OnStarted then chooses from it, so Maps
 * must be filled first. Later changes go by id through GetMapWithId, except in PrepareLevel, which
 * takes the map straight from a level. The random choice and the purchase share one weighter, so
 * both set its validator anew before they draw.
 */
#include "game/levels/MapManager.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/feel/GameplayArtStyleConfig.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageProgression.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/system/ABTestLoader.h"

namespace game {

void FallingObjectsKinematicConfig::Describe(Fields& fields) {
  fields(NAMED(IsActive))(NAMED(MapId))(NAMED(SecondsSleepingToBecomeKinematic))(NAMED(SecondsFrequencyToCheckSleeping));
}

void MapVariantsConfig::Describe(Fields& fields) { fields(NAMED(MapVariantsJson))(NAMED(CityDensityEnabled)); }

void MapVariantsConfig::Initialize() {
  // Cleared first, so an empty or broken text leaves nothing of an earlier run.
  Variants.clear();
  if (MapVariantsJson.empty()) return;
  try {
    FromJson(ParseJson(MapVariantsJson), Variants);
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError(std::string(" Failed to parse map variants JSON: ") + error.what());
  }
}

void MapManager::OnInitialize() { Maps = GetAvailableMapsAccordingToABs(); }

void MapManager::OnStarted() { PrepareNextMap(); }

// Exactly one of the city's variants can be played.
std::vector<Ref<MapParameters>> MapManager::GetAvailableMapsAccordingToABs() {
  const Ptr<FallingObjectsKinematicConfig> kinematic = ABTestLoader::GetRemoteConfig<FallingObjectsKinematicConfig>();
  const LODABTestLevelType lod = ABTestLoader::GetRemoteConfig<GameplayArtStyleConfig>()->CityMapLOD;
  // Must outlive tests, which keeps lodMap.c_str() as a bare pointer.
  const std::string lodMap = "City_" + EnumName(lod);
  struct Test {
    const char *name, *map;
    bool isOn;
  };
  // The order is the priority: the first test that is on names the map, and further ones just join
  // the error text. With density and LOD both on, City_Density is used.
  const Test tests[] = {
      {CityMapABTests::CITY_DENSITY_ABTEST, CityMapABTests::CITY_DENSITY_MAP_PARAMETERS_NAME,
       ABTestLoader::GetRemoteConfig<MapVariantsConfig>()->CityDensityEnabled},
      {CityMapABTests::CITY_FALLING_OBJECTS_KINEMATIC_ABTEST, CityMapABTests::CITY_FALLING_OBJECTS_KINEMATIC_MAP_PARAMETERS_NAME,
       kinematic->IsActive && kinematic->MapId == "City"},
      {CityMapABTests::CITY_LOD_ABTEST, lodMap.c_str(), lod != LODABTestLevelType::None},
  };
  std::string cityMap = "City", running;
  for (const Test& test : tests) {
    if (!test.isOn) continue;
    if (running.empty()) {
      m_currentMapCityABTest = test.name;
      cityMap = test.map;
    }
    running += (running.empty() ? "" : ", ") + std::string(test.name);
  }
  if (running.find(',') != std::string::npos)
    LogChannels::Debug.LogError(
        "[MapManager] GetAvailableMapsAccordingToABs: Incompatible configs, several City AB test enabled at the same time [" + running +
        "]. We'll use " + m_currentMapCityABTest + " as a fallback.");

  std::vector<Ref<MapParameters>> maps;
  if (!m_MapParametersConfig) return maps;
  const auto isVariant = [](const std::string& name) { return name == "City" || name.starts_with("City_"); };
  // If the catalogue lacks the chosen variant, the loop below lets the plain City map through
  // instead, so that the city doesn't vanish from the list.
  const bool hasVariant = std::any_of(m_MapParametersConfig->_mapsV1.begin(), m_MapParametersConfig->_mapsV1.end(),
                                      [&](const Ref<MapParameters>& map) { return map && map->name == cityMap; });
  for (const Ref<MapParameters>& map : m_MapParametersConfig->_mapsV1) {
    if (!map || map->MapId().empty()) continue;
    if (isVariant(map->name) && map->name != (hasVariant ? cityMap : "City")) continue;
    // City maps go to the front, since Maps.front() is what an empty or unknown id leads to. A
    // later one goes before an earlier one: ids Mars, City, BigCity end up as BigCity, City, Mars.
    maps.insert(map->MapId().find("City") != std::string::npos ? maps.begin() : maps.end(), map);
  }
  return maps;
}

void MapManager::PrepareNextMap() {
  // A forced id from the player data beats the random draw, and it isn't cleared here.
  std::string id = PlayerData::Instance()->NextForcedMap;
  if (id.empty() && m_RandomMapWeighter) {
    m_RandomMapWeighter->SetMapValidator(&MapManager::IsValidMap);
    if (const Ref<MapParameters> map = m_RandomMapWeighter->GetRandom()) id = map->MapId();
  }
  // An empty id goes straight to the first map, without the error that GetMapWithId would log.
  CurrentMap = id.empty() && !Maps.empty() ? Maps.front() : GetMapWithId(id);
}

void MapManager::PrepareNextMap(const std::string& mapId) {
  ToReset = true;
  SetCurrentMap(mapId);
}

void MapManager::PurchaseRandomMap(bool select) {
  if (!m_RandomMapWeighter) return;
  // The reverse of the validator in PrepareNextMap, so the draw is among maps that the ordinary
  // random choice leaves out.
  m_RandomMapWeighter->SetMapValidator([](const std::string& id) { return !IsValidMap(id); });
  const Ref<MapParameters> map = m_RandomMapWeighter->GetRandom();
  if (!map) return;
  PlayerData::Instance()->NextForcedMap = map->MapId();
  PlayerData::Instance()->SaveData();
  // Without select, CurrentMap stays, and the stored id takes effect at the next PrepareNextMap().
  if (select) PrepareNextMap(map->MapId());
}

bool MapManager::PrepareMapForCurrentGameMode() {
  if (!GameModeManager::Instance()->IsSpecialMode() && !StageProgression::Enabled()) return false;
  const Ref<MapParameters> map = StageProgression::Instance()->MapParameters();
  if (map) SetCurrentMap(map->MapId());
  return bool(map);
}

void MapManager::PrepareSpecialMapIfNeeded() {
  if (!SpecialMap) return;
  StageProgression::SkipNextStage() = true;
  // exchange empties SpecialMap as it is read, so it serves for one match.
  SetCurrentMap(std::exchange(SpecialMap, nullptr)->MapId());
}

void MapManager::PrepareLevel(Ref<LevelConfig> level, bool isForcedByLevelTool) {
  GameData::LevelsService()->SetLevel(level, isForcedByLevelTool);
  // Set directly, so a level can use a map that isn't in Maps.
  CurrentMap = level->MapParameters();
}

Ref<MapParameters> MapManager::FindMap(const std::string& id) const {
  for (const Ref<MapParameters>& map : Maps)
    if (map->MapId() == id) return map;
  return {};
}

Ref<MapParameters> MapManager::GetMapWithId(const std::string& id) const {
  if (const Ref<MapParameters> map = FindMap(id)) return map;
  LogChannels::Debug.LogError("[MapManager] Map not found: id=" + id);
  return Maps.empty() ? Ref<MapParameters>() : Maps.front();
}

bool MapManager::IsValidMap(const std::string& mapId) { return mapId == EnumName(MapType::City); }

void MapManager::Describe(Fields& fields) {
  fields(NAMED(m_InGameMapSettingsList))(NAMED(m_RandomMapWeighter))(NAMED(m_RespinGemCost))(NAMED(m_MapParametersConfig));
}

void MapVariantInfo::Describe(Fields& fields) { fields(NAMED(Map))(NAMED(MapVariant)); }

}  // namespace game
