/*
 * Swaps home and match scenes, and keeps one GameLoaderManager ready for the next match.
 * LoadGameScene clears an earlier match by way of the empty scene, lets the manager set up, and
 * loads the match's scene after that. LoadHomeScene loads home first, then releases the match and
 * its manager and prepares a new manager. LastLoadedGameScene is the shared mark of what has to be
 * released.
 */
#include "game/match/SceneLoaderService.h"

#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/match/GameLoaderManager.h"
#include "game/publisher/AnalyticsController.h"

namespace game {

static void Tell(const char* line) { LogChannels::Debug.LogTimedDebug(std::string("[SceneLoaderService] ") + line); }

SceneLoaderService::SceneLoaderService(Ptr<AddressablesService> addressables, SceneAssetReference emptyScene, SceneAssetReference homeScene,
                                       AssetReference gameLoader)
    : m_addressablesService(std::move(addressables)),
      m_emptySceneAssetReference(std::move(emptyScene)),
      m_homeSceneAssetReference(std::move(homeScene)),
      m_gameLoaderAssetReference(std::move(gameLoader)) {}

Task<> SceneLoaderService::LoadHomeScene() {
  co_await m_addressablesService->LoadSceneAsync(m_homeSceneAssetReference.SceneAddressableKey);
  Tell("LoadHomeScene: Home Scene Loaded");
  // Home has replaced the match by now, so its scene can be released without leaving the player
  // with none.
  co_await UnloadGameSceneAsync();
  co_await PreloadGameLoaderManager();
  Tell("LoadHomeScene: GameLoaderManager Preloaded");
  AnalyticsController::StartTrackScenePerformance(m_homeSceneAssetReference.SceneName());
}

Task<> SceneLoaderService::LoadGameScene(SceneAssetReference sceneAssetReference) {
  if (LastLoadedGameScene) {  // gone before the new one comes
    // Something has to stand in while the old match is released and the new one isn't there yet.
    co_await m_addressablesService->LoadSceneAsync(m_emptySceneAssetReference.SceneAddressableKey);
    Tell("LoadGameScene: Empty Scene Loaded");
    co_await UnloadGameSceneAsync();
  }
  // Set before the loading, so that after a failure UnloadGameSceneAsync still knows what to
  // release.
  LastLoadedGameScene = sceneAssetReference;
  co_await PreloadGameLoaderManager();
  Tell("LoadGameScene: GameLoaderManager Preloaded");
  co_await m_gameLoaderManager->SetupAsync(LastLoadedGameScene.SceneName());
  Tell("LoadGameScene: GameLoaderManager SetupAsync finished");
  co_await m_addressablesService->LoadSceneAsync(LastLoadedGameScene.SceneAddressableKey);
  Tell("LoadGameScene: Game Scene Loaded");
  // Released once the match's scene has taken its place.
  UnloadHomeScene();
  if (m_addressablesService->UnloadAsset(m_emptySceneAssetReference.SceneAddressableKey)) Tell("LoadGameScene: Empty scene  Unloaded");
  AnalyticsController::StartTrackScenePerformance(LastLoadedGameScene.SceneName());
}

void SceneLoaderService::UnloadHomeScene() {
  // Without a home scene to unload, the tracking is left alone, as it may belong to a match.
  if (!m_addressablesService->UnloadAsset(m_homeSceneAssetReference.SceneAddressableKey)) return;
  AnalyticsController::StopTrackScenePerformance();
  Tell("UnloadHomeScene: Home Scene Unloaded");
}

Task<> SceneLoaderService::UnloadGameSceneAsync() {
  if (LastLoadedGameScene) {
    // The mark is emptied in the same step, so a second call doesn't release the scene twice.
    m_addressablesService->UnloadAsset(std::exchange(LastLoadedGameScene, {}).SceneAddressableKey);
    AnalyticsController::StopTrackScenePerformance();
    Tell("UnloadGameScene: GameScene Unloaded");
  }
  if (!m_gameLoaderManager) co_return;
  m_gameLoaderManager->Dispose(false);
  Tell("DisposeGameLoader: GameLoaderManager Disposed");
  // Without this wait PreloadGameLoaderManager could still find the disposed manager and make no
  // new one.
  co_await NextFrame();  // by then it has gone
}

Task<> SceneLoaderService::PreloadGameLoaderManager() {
  // An existing manager is used again, which makes it cheap to call this before each match.
  if (m_gameLoaderManager) co_return;
  const Ref<SceneObject> original = co_await m_addressablesService->LoadAssetAsync<SceneObject>(m_gameLoaderAssetReference);
  m_gameLoaderManager = Instantiate(original)->Get<GameLoaderManager>();
  // Made while another scene is loaded, it would otherwise vanish with that scene before the match
  // begins.
  m_gameLoaderManager->object->KeepAcrossLoads();
  Tell("PreloadGameLoaderManager: GameLoaderManager Instantiated");
  co_await m_gameLoaderManager->CacheAddressables();
  Tell("PreloadGameLoaderManager: Addressables cached");
}

void SceneLoaderService::Dispose() {
  if (!m_gameLoaderManager) return;
  m_gameLoaderManager->Dispose(true);
  // The reference is cleared along with the object, so a second call returns early.
  Destroy(std::exchange(m_gameLoaderManager, nullptr)->object);
}

}  // namespace game
