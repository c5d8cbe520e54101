#include "game/app/HomeServicesInstaller.h"

#include "game/app/SceneCamerasService.h"

namespace game {

void HomeServicesInstaller::InstallServices() {
  m_services = ServiceLocator::GenerateContainer(*this);
  Add<SceneCamerasService>();
}

}  // namespace game
