#pragma once
#include "game/system/AddressablesService.h"

namespace game {

class GameLoaderManager;

// Goes from home to a match and back. Each load replaces all loaded scenes.
class SceneLoaderService : public Object, public virtual IService {
public:
  SceneLoaderService(Ptr<AddressablesService>, SceneAssetReference emptyScene, SceneAssetReference homeScene, AssetReference gameLoader);
  SceneAssetReference LastLoadedGameScene;  // loaded or being loaded; none: no match
  Task<> LoadHomeScene();
  Task<> LoadGameScene(SceneAssetReference sceneAssetReference);  // its services are there before it
  void UnloadHomeScene();
  Task<> UnloadGameSceneAsync();
  Task<> PreloadGameLoaderManager();
  void Dispose() override;

private:
  Ptr<AddressablesService> m_addressablesService;
  SceneAssetReference m_emptySceneAssetReference, m_homeSceneAssetReference;
  AssetReference m_gameLoaderAssetReference;
  Ref<GameLoaderManager> m_gameLoaderManager;  // outlives the scenes
};

}  // namespace game
