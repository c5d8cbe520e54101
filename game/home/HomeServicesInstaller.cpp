/*
 * Fills the container of the home's scene with its services. Constructor arguments are fetched
 * with Get at the moment of each Add, so the order of the lines is the order of dependency.
 * UIService, ITimeService, LevelsService and others that are fetched but not added here have to be
 * reachable beforehand.
 */
#include "game/home/HomeServicesInstaller.h"

#include "game/economy/CurrencyBar.h"
#include "game/economy/DailyRewardsService.h"
#include "game/home/HomeUIService.h"
#include "game/home/NewHomeV235.h"
#include "game/levels/HardLevelService.h"
#include "game/levels/LevelsService.h"
#include "game/liveops/LevelRaceService.h"
#include "game/meta/RvForSpecialMap.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/system/ITimeService.h"
#include "game/system/SceneCamerasService.h"
#include "game/ui/UIService.h"
#include "game/ui/UiConfigs.h"

namespace game {

void HomeServicesInstaller::InstallServices() {
  // Has to come first, as the container that the services below belong to.
  m_services = ServiceLocator::GenerateContainer(*this);
  Add<SceneCamerasService>();
  Add<HardLevelService>(Load<HardLevelsServiceSettings>("settings/HardLevels"));
  Add<CurrencyBarUIService>();
  // Stands after CurrencyBarUIService, which it takes, and before NewHomeV235_Service and
  // LevelRaceService, which both take it.
  Add<HomeUIService>(Load<HomeUIServiceSettings>("settings/HomeUI"), Get<UIService>(), Get<CurrencyBarUIService>());
  Add<NewHomeV235_Service>(Load<NewHomeV235_ServiceSettings>("settings/HomeScenes"), Config<UIArtStyleConfig>(), Get<HomeUIService>(),
                           Get<UIService>(), Get<LevelsService>(), Get<AddressablesService>());
  Add<DailyRewardsService>(Config<DailyRewardsConfig>(), Get<ITimeService>());
  Add<LevelRaceService>(Config<LevelRaceConfig>(), Load<LevelRaceServiceSettings>("settings/LevelRace"), Get<ITimeService>(),
                        Get<PlayerProfilesProviderService>(), Get<UIService>(), Get<HomeUIService>());
  Add<RvForSpecialModeService>(Get<ITimeService>());
  Add<RvForSpecialMapService>();
}

}  // namespace game
