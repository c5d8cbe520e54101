#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Scene.h"
#include "game/core/IService.h"

namespace game {

// A scene in a file: its address, "scenes/City". The engine names the scene after its end.
struct SceneAssetReference {
  std::string SceneAddressableKey;
  std::string SceneName() const { return SceneAddressableKey.substr(SceneAddressableKey.rfind('/') + 1); }
  explicit operator bool() const { return !SceneAddressableKey.empty(); }
  bool operator==(const SceneAssetReference&) const = default;
  void Describe(Fields&);
};

// The game's one door to assets and scenes: one load for each address, shared by all who ask, until the first of them unloads it.
// Whoever asked first hears of a failure; later ones get none. A cancelled wait gives none; the load goes on.
class AddressablesService : public Object, public virtual IService {
public:
  Task<Ref<Scene>> LoadSceneAsync(std::string address, OpenMode loadSceneMode = OpenMode::Single, Token token = {});
  Task<bool> UnloadSceneAsync(std::string address, Token token = {});  // false: it wasn't open
  template <class T> Task<Ref<T>> LoadAssetAsync(std::string address, Token token = {});
  template <class T> Task<Ref<T>> LoadAssetAsync(const AssetReference& reference, Token token = {}) {
    return LoadAssetAsync<T>(reference.key, std::move(token));
  }
  template <class T> Task<std::vector<Ref<T>>> LoadAssetsAsync(std::vector<std::string> addresses, Token token = {});  // in that order
  template <class T> Ref<T> LoadAssetSync(const std::string& address);  // also ends a load that still runs; none: it can't be read
  template <class T> Ref<T> LoadAssetSync(const AssetReference& reference) { return LoadAssetSync<T>(reference.key); }
  bool UnloadAsset(const std::string& address);  // a scene's too; false: it isn't held
  bool UnloadAsset(const AssetReference& reference) { return UnloadAsset(reference.key); }
  void UnloadAssets(const std::vector<std::string>& addresses);
  void UnloadAll();
  void Dispose() override;  // ends all waits

private:
  Loading& LoadOf(const std::string& address);            // starts it when there is none
  Task<bool> AwaitLoading(Loading loading, Token token);  // false: cancelled; throws when it failed meanwhile
  OrderedMap<std::string, Loading> m_loads;
  CancelSource m_cancellationTokenSource;
};

template <class T> Task<Ref<T>> AddressablesService::LoadAssetAsync(std::string address, Token token) {
  const Loading loading = LoadOf(address);
  if (!co_await AwaitLoading(loading, token)) co_return Ref<T>();
  co_return loading.Result<T>();
}

template <class T> Task<std::vector<Ref<T>>> AddressablesService::LoadAssetsAsync(std::vector<std::string> addresses, Token token) {
  for (const std::string& address : addresses) LoadOf(address);  // all at once
  std::vector<Ref<T>> assets;
  for (const std::string& address : addresses) assets.push_back(co_await LoadAssetAsync<T>(address, token));
  co_return assets;
}

template <class T> Ref<T> AddressablesService::LoadAssetSync(const std::string& address) {
  Loading& loading = LoadOf(address);
  loading.Complete();
  return loading.Result<T>();
}

}  // namespace game
