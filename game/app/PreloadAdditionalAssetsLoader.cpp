#include "game/app/PreloadAdditionalAssetsLoader.h"

#include "game/app/AddressablesService.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/core/ServiceLocator.h"

namespace game {

void PreloadAdditionalAssetsLoader::Setup() {
  const Ref<SceneObject> survivors = Assets::Load<SceneObject>("app/Survivors");
  for (const Ref<Transform>& survivor : survivors->transform->Children())
    Guard(survivor->object->name, [&] { Instantiate(survivor->object)->KeepAcrossLoads(); });
}

Task<> PreloadAdditionalAssetsLoader::LoadScene() {
  co_await ServiceLocator::Global()->Get<SimpleApplicationStateService>()->StartGameAfterTransition();
}

Task<> PreloadAdditionalAssetsLoader::LoadScene(std::string address) {
  const Ptr<AddressablesService> addressables = ServiceLocator::Global()->Get<AddressablesService>();
  co_await addressables->LoadSceneAsync(address);
  addressables->UnloadAsset(address);  // it can be opened anew
}

}  // namespace game
