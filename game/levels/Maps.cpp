/*
 * Ties the map and stage classes to the text names under which content refers to them. Everything
 * happens in one function that makes one call per class and keeps no state of its own.
 */
#include "game/levels/Maps.h"

#include "game/levels/LevelOneFunnelImprovementsSelector.h"
#include "game/levels/Map.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParts.h"
#include "game/levels/StageData.h"
#include "game/levels/StageProgressionController.h"

namespace game {

// Has to run before content that uses these names is loaded. Each string repeats its class name
// but is independent of it: renaming a class in code leaves the string valid, while changing the
// string cuts off content that still uses the old one.
void RegisterMaps() {
  Register<MapParameters>("MapParameters");
  Register<MapParametersConfig>("MapParametersConfig");
  Register<InGameMapSettingsList>("InGameMapSettingsList");
  Register<RandomMapWeighter>("RandomMapWeighter");
  Register<ICityMapABTestProvider>("ICityMapABTestProvider");
  Register<MapVariantsConfig>("MapVariantsConfig");
  Register<MapManager>("MapManager");
  Register<Map>("Map");
  Register<MapSpawnPoint>("MapSpawnPoint");
  Register<LevelOneFunnelImprovementsSelector>("LevelOneFunnelImprovementsSelector");
  Register<MapBoundsChecker>("MapBoundsChecker");
  Register<MapBoundsEnabler>("MapBoundsEnabler");
  Register<MapFallback>("MapFallback");
  Register<MapObjectsEnabler>("MapObjectsEnabler");
  Register<CityWater>("CityWater");
  Register<PropertyBlockColorChanger>("PropertyBlockColorChanger");
  Register<SciFiAntenna>("SciFiAntenna");
  Register<SciFiBuildingLightsOffAnimation>("SciFiBuildingLightsOffAnimation");
  Register<WaterMaterialSelector>("WaterMaterialSelector");
  Register<StageRewardData>("StageRewardData");
  Register<HintBalloonData>("HintBalloonData");
  Register<CameraSettings>("CameraSettings");
  Register<StageCameraSettings>("StageCameraSettings");
  Register<StageData>("StageData");
  Register<StageProgressionController>("StageProgressionController");
}

}  // namespace game
