#include "game/match/GameLoaderManager.h"

#include "engine/base/Wait.h"
#include "game/core/GameModeParameters.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/levels/GameModeManager.h"
#include "game/match/GameServicesInstaller.h"
#include "game/system/EngineEventsService.h"

namespace game {

static void Tell(const char* line) { LogChannels::Debug.LogTimedDebug(std::string("GameLoaderManager: ") + line); }

void GameLoaderManager::Describe(Fields& fields) { fields(NAMED(m_gameServicesInstallerReference)); }

AddressablesService& GameLoaderManager::Addressables() {
  if (!m_addressablesService) m_addressablesService = ServiceLocator::Global()->Get<AddressablesService>();
  return *m_addressablesService;
}

std::string GameLoaderManager::GameModeAddress() {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  const Ref<GameModeParameters> mode = modes->CurrentMode() ? modes->CurrentMode() : modes->references.defaultMode;
  return mode->gameModeAssetReference.key;
}

Task<> GameLoaderManager::Load(Cached& cached, std::string address) {
  if (cached.original) co_return;
  cached.original = co_await Addressables().LoadAssetAsync<SceneObject>(address);
  cached.address = std::move(address);
}

void GameLoaderManager::Unload(Cached& cached) {
  if (!cached.address.empty()) Addressables().UnloadAsset(cached.address);
  cached.address.clear();
  cached.original = nullptr;
}

void GameLoaderManager::MakeCopy(Cached& cached) { cached.copy = Instantiate(cached.original, {.parent = transform}); }

Task<> GameLoaderManager::CacheAddressables() {
  co_await All(Load(m_installer, m_gameServicesInstallerReference.key), Load(m_gameMode, GameModeAddress()));
}

Task<> GameLoaderManager::SetupAsync(std::string sceneName) {
  Tell("SetupAsync");
  co_await Load(m_installer, m_gameServicesInstallerReference.key);
  if (!m_installer.copy) {
    MakeCopy(m_installer);
    Tell("GameServicesInstaller Instantiated");
    m_installer.copy->Get<GameServicesInstaller>()->InstallServices(sceneName);
    Tell("GameServicesInstalled");
  }
  const std::string mode = GameModeAddress();
  if (m_gameMode.address != mode) Unload(m_gameMode);
  co_await Load(m_gameMode, mode);
  if (m_gameMode.copy) co_return;
  MakeCopy(m_gameMode);
  Tell("GameMode Instantiated");
}

void GameLoaderManager::Dispose(bool unloadAddressables) {
  const auto events = ServiceLocator::FindGlobal<EngineEventsService>();
  if (!ServiceLocator::Global() || (events && events->IsQuitting)) return;
  if (m_installer.copy) Destroy(std::exchange(m_installer.copy, nullptr));
  if (m_gameMode.copy) Destroy(std::exchange(m_gameMode.copy, nullptr));
  if (unloadAddressables) UnloadCachedAddressables();
}

void GameLoaderManager::UnloadCachedAddressables() {
  Unload(m_installer);
  Unload(m_gameMode);
}

void RegisterSceneObject::Describe(Fields& fields) { fields(NAMED(m_sceneObjectType)); }

void RegisterSceneObject::OnStarted() {
  Ptr<GameSessionService> session;
  if (!ServiceLocator::TryGetSceneService(session)) return;
  switch (m_sceneObjectType) {
    case SceneObjectType::OutOfBoundsDarkOverlay:
      session->OutOfBoundsDarkOverlay = object;
      break;
    case SceneObjectType::BottomCollider:
      session->BottomCollider = object;
      break;
    default:
      LogChannels::Debug.LogError("[RegisterSceneObject] " + object->name + " has the type " + EnumName(m_sceneObjectType));
  }
}

}  // namespace game
