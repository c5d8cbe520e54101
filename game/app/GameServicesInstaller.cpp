/*
 * Builds the container of one game scene, keeps the scene's name, and adds the session service,
 * which needs SignalService.
 */
#include "game/app/GameServicesInstaller.h"

#include "game/core/SignalService.h"
#include "game/match/GameSessionService.h"

namespace game {

void GameServicesInstaller::InstallServices(std::string sceneName) {
  m_sceneName = std::move(sceneName);
  m_services = ServiceLocator::GenerateContainer(*this);
  Add<GameSessionService>(Get<SignalService>());
}

}  // namespace game
