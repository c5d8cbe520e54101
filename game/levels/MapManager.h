#pragma once
#include "game/core/Singleton.h"
#include "game/system/RemoteConfig.h"

namespace game {

class InGameMapSettingsList;
class LevelConfig;
class MapParameters;
class MapParametersConfig;
class RandomMapWeighter;

struct CityMapABTests {
  static constexpr const char* CITY_DENSITY_ABTEST = "City Density ABTest";
  static constexpr const char* CITY_LOD_ABTEST = "City LOD ABTest";
  static constexpr const char* CITY_FALLING_OBJECTS_KINEMATIC_ABTEST = "City Falling Objects Kinematic ABTest";
  static constexpr const char* CITY_DENSITY_MAP_PARAMETERS_NAME = "City_Density";
  static constexpr const char* CITY_FALLING_OBJECTS_KINEMATIC_MAP_PARAMETERS_NAME = "City_FallingObjectsKinematic";
};

struct ICityMapABTestProvider {
  virtual ~ICityMapABTestProvider() = default;
  virtual std::string CurrentMapCityABTest() const = 0;  // empty: none runs
};

enum class MapType { None, City, Jurassic, Pirates, Scifi, Office, Farm, Winter, Mars, Western, Mall, BigCity, Test };

struct MapVariantInfo {
  std::string Map, MapVariant;
  void Describe(Fields&);
};

struct MapVariantsConfig : RemoteConfig {
  std::string MapVariantsJson = R"([{"Map":"Jurassic","MapVariant":"JurassicRevamp"},{"Map":"Pirates","MapVariant":"PiratesRevamp"},
    {"Map":"Mars","MapVariant":"MarsRevamp"},{"Map":"Winter","MapVariant":"WinterRevamp"},{"Map":"Scifi","MapVariant":"ScifiRevamp"}])";
  bool CityDensityEnabled = false;
  std::vector<MapVariantInfo> Variants;
  void Initialize() override;
  void Describe(Fields&) override;
};

struct FallingObjectsKinematicConfig : RemoteConfig {  // what sleeps for long leaves the simulation
  bool IsActive = false;
  std::string MapId = "City";
  float SecondsSleepingToBecomeKinematic = 5, SecondsFrequencyToCheckSleeping = 0.16f;
  void Describe(Fields&) override;
};

// Knows all maps, and chooses the next match's. It lives for the whole run.
class MapManager : public SingletonMBNotDestroyable<MapManager>, public ICityMapABTestProvider {
public:
  static constexpr const char* RESPIN_GEM_SOURCE = "map_respin";
  std::vector<Ref<MapParameters>> Maps;
  Ref<MapParameters> CurrentMap;
  Ref<MapParameters> SpecialMap;  // for the next match; none: an ordinary one
  bool ToReset = false;           // the map was changed for the next match

  void PrepareNextMap();
  void PrepareNextMap(const std::string& mapId);
  void PurchaseRandomMap(bool select);  // one that only comes by chance is the next match's, also after a restart
  bool PrepareMapForCurrentGameMode();  // false: the mode leaves the map as it is
  void PrepareSpecialMapIfNeeded();
  void PrepareLevel(Ref<LevelConfig>, bool isForcedByLevelTool);
  void SetCurrentMap(const std::string& mapId) { CurrentMap = GetMapWithId(mapId); }
  Ref<MapParameters> FindMap(const std::string& id) const;       // none: there is no such map
  Ref<MapParameters> GetMapWithId(const std::string& id) const;  // an unknown one: the first map
  static bool IsValidMap(const std::string& mapId);              // for the random choice
  std::string CurrentMapCityABTest() const override { return m_currentMapCityABTest; }
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  std::vector<Ref<MapParameters>> GetAvailableMapsAccordingToABs();
  Ref<InGameMapSettingsList> m_InGameMapSettingsList;
  Ref<RandomMapWeighter> m_RandomMapWeighter;
  int m_RespinGemCost = 10;
  Ref<MapParametersConfig> m_MapParametersConfig;
  std::string m_currentMapCityABTest;
};

}  // namespace game
