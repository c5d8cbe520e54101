#pragma once
#include <functional>

#include "game/system/AddressablesService.h"

namespace engine {
class Sprite;
}

namespace game {
using namespace engine;

// One map that can be played. Its scene's name is its id everywhere.
class MapParameters : public Asset {
public:
  enum class Biome { None = -1, City, Jurassic, Mars, Pirates, Scifi, Winter, Fruits };
  Biome m_biome = Biome::None;
  std::string _atmosphereId;  // chooses music and tower
  SceneAssetReference m_sceneAssetReference;
  Ref<Sprite> m_preview;
  float InitialXPos = 0;
  std::string MapId() const;  // empty without a scene
  bool HasGameScene(const std::string& name) const;
  std::string PerformanceLocationSuffix() const;
  void Describe(Fields&) override;
};

class MapParametersConfig : public Asset {  // the catalogue
public:
  std::vector<Ref<MapParameters>> _mapsV1;
  void Describe(Fields&) override;
};

class InGameMapSettingsList : public Asset {
public:
  std::vector<Ref<MapParameters>> _maps;
  Ref<MapParameters> GetRandom() const;
  Ref<MapParameters> GetMap(int index) const;  // none: there is no such one
  void Describe(Fields&) override;
};

struct RandomMapEntry {
  Ref<MapParameters> m_Map;
  float m_Weight = 1;
  void Describe(Fields&);
};

class RandomMapWeighter : public Asset {
public:
  std::vector<RandomMapEntry> m_MapWeights;
  void SetMapValidator(std::function<bool(const std::string& mapId)> validator) { m_MapValidator = std::move(validator); }
  std::vector<RandomMapEntry> GetValidMaps() const;
  Ref<MapParameters> GetRandom() const;  // none: no map is valid
  void Describe(Fields&) override;

private:
  std::function<bool(const std::string&)> m_MapValidator;
};

}  // namespace game
