/*
 * Registers the map classes under the names by which content refers to them, one call for each
 * class, which is why their headers are all needed here. RegisterMap has to run before content
 * that uses these names is loaded.
 */
#include "game/map/MapClasses.h"

#include "game/map/BreakableObjectsService.h"
#include "game/map/FallingObjectCharacterSelector.h"
#include "game/map/FallingObjectDestroyer.h"
#include "game/map/FixMissingFallingObjectsService.h"
#include "game/map/FleeingService.h"
#include "game/map/HintLineFromAtoB.h"
#include "game/map/LevelOneFunnelImprovementsSelector.h"
#include "game/map/MapParts.h"
#include "game/map/MovableManager.h"
#include "game/map/MovableSplineAdapter.h"
#include "game/map/RestrictedFallingObjectsService.h"

namespace game {

// A new map class that content should name needs its own line here. The strings match the class
// names exactly; changing one cuts off the content that still uses the old string.
void RegisterMap() {
  Register<FallingObjectDestroyer>("FallingObjectDestroyer");
  Register<FallingObjectTriggerDestroyer>("FallingObjectTriggerDestroyer");
  Register<MovablePhysicsSettings>("MovablePhysicsSettings");
  Register<MovableSplineAdapter>("MovableSplineAdapter");
  Register<MovablesTrailHandler>("MovablesTrailHandler");
  Register<MovablePrespawn>("MovablePrespawn");
  Register<MovableAnimation>("MovableAnimation");
  Register<MovableRandomIdle>("MovableRandomIdle");
  Register<MovableRandomWalk>("MovableRandomWalk");
  Register<MovableManager>("MovableManager");
  Register<IFallinbObjectsRestrictionsService>("IFallinbObjectsRestrictionsService");
  Register<RestrictedFallingObjectsConfig>("RestrictedFallingObjectsConfig");
  Register<RestrictedFallingObjectsService>("RestrictedFallingObjectsService");
  Register<UnrestrictedFallingObjectsService>("UnrestrictedFallingObjectsService");
  Register<FixMissingFallingObjectsService>("FixMissingFallingObjectsService");
  Register<BreakableObjectsRemoteConfig>("BreakableObjectsRemoteConfig");
  Register<BreakableObjectsConfigList>("BreakableObjectsConfigList");
  Register<BreakableObjectsService>("BreakableObjectsService");
  Register<FallingObjectCharacterSourceSettings>("FallingObjectCharacterSourceSettings");
  Register<FallingObjectCharacterSelector>("FallingObjectCharacterSelector");
  Register<FleeingRemoteConfig>("FleeingRemoteConfig");
  Register<FleeingConfig>("FleeingConfig");
  Register<FleeingService>("FleeingService");
  // FleeingService::Activate also adds this one from code and sets its m_fleeingService; without
  // that, its OnTriggerEnter does nothing.
  Register<HoleTriggerFleeingPeople>("HoleTriggerFleeingPeople");
  Register<Map>("Map");
  Register<MapSpawnPoint>("MapSpawnPoint");
  Register<LevelOneFunnelImprovementsSelector>("LevelOneFunnelImprovementsSelector");
  // Added from code too, by MapBoundsEnabler::AddChecker, which sets the signal service that Tell
  // needs.
  Register<MapBoundsChecker>("MapBoundsChecker");
  Register<MapBoundsEnabler>("MapBoundsEnabler");
  Register<MapFallback>("MapFallback");
  Register<MapObjectsEnabler>("MapObjectsEnabler");
  Register<CityWater>("CityWater");
  Register<PropertyBlockColorChanger>("PropertyBlockColorChanger");
  Register<SciFiAntenna>("SciFiAntenna");
  Register<SciFiBuildingLightsOffAnimation>("SciFiBuildingLightsOffAnimation");
  Register<WaterMaterialSelector>("WaterMaterialSelector");
  // OnLateFrame copies the positions of the line's two ends, so it has to run after whatever moves
  // them, or the line would trail a frame behind. The other classes here keep the default order.
  Register<HintLineFromAtoB>("HintLineFromAtoB", 10);  // once all has moved
}

}  // namespace game
