/*
 * Builds the container of the home scene with cameras, currency bar and daily rewards.
 * ITimeService isn't added here: it comes from the global services, which have to be installed
 * first.
 */
#include "game/app/HomeServicesInstaller.h"

#include "game/app/ITimeService.h"
#include "game/app/SceneCamerasService.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/DailyRewardsService.h"

namespace game {

void HomeServicesInstaller::InstallServices() {
  m_services = ServiceLocator::GenerateContainer(*this);
  Add<SceneCamerasService>();
  Add<CurrencyBarUIService>();
  Add<DailyRewardsService>(Config<DailyRewardsConfig>(), Get<ITimeService>());
}

}  // namespace game
