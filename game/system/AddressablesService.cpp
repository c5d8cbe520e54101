/*
 * Holds one Loading for each address in m_loads, for assets and scenes alike, and lets everybody
 * who asks wait on it. A wait ends early through the caller's token or the service's own source.
 * Unloading releases the load and drops its entry, so the next request starts afresh.
 */
#include "game/system/AddressablesService.h"

#include "engine/base/Wait.h"

namespace game {

Loading& AddressablesService::LoadOf(const std::string& address) {
  Loading& loading = m_loads[address];
  // A new address gets an empty Loading from the map, which isn't valid and so is started here.
  if (!loading.IsValid()) loading = Assets::Start(address);
  return loading;
}

Task<bool> AddressablesService::AwaitLoading(Loading loading, Token token) {
  // A load that has already failed is done as well: it gives true here, and the exception below is
  // for those who waited.
  if (loading.IsDone()) co_return true;
  const CancelSource either{m_cancellationTokenSource, token};
  if (co_await Quietly(loading.Finished(either))) co_return false;
  if (!loading.Succeeded()) throw Error(loading.Error());
  co_return true;
}

Task<Ref<Scene>> AddressablesService::LoadSceneAsync(std::string address, OpenMode loadSceneMode, Token token) {
  Loading& held = m_loads[address];
  if (!held.IsValid()) held = Scenes::Open(address, loadSceneMode);
  // A copy, because m_loads can change while the coroutine waits and held might then point
  // nowhere.
  const Loading loading = held;
  if (!co_await AwaitLoading(loading, token)) co_return Ref<Scene>();
  co_return loading.Result<Scene>();
}

Task<bool> AddressablesService::UnloadSceneAsync(std::string address, Token token) {
  const Loading* held = m_loads.Find(address);
  // Fetched before UnloadAsset, which drops the entry it comes from.
  const Ref<Scene> scene = held ? held->Result<Object>().As<Scene>() : nullptr;
  UnloadAsset(address);
  if (!scene) co_return false;
  // The address has left m_loads by now, and a cancelled wait doesn't put it back.
  if (!co_await Quietly(Scenes::Close(scene).Finished(token))) co_return true;
  Log::Write(LogType::Warning, "Scene unload was cancelled for address: " + address);
  co_return false;
}

bool AddressablesService::UnloadAsset(const std::string& address) {
  Loading* held = m_loads.Find(address);
  if (!held) return false;
  // Must be read before Release changes the load.
  const bool wasHeld = held->IsValid() || held->Succeeded();  // also a scene whose place another has taken
  held->Release();
  m_loads.Remove(address);
  return wasHeld;
}

void AddressablesService::UnloadAssets(const std::vector<std::string>& addresses) {
  for (const std::string& address : addresses) UnloadAsset(address);
}

void AddressablesService::UnloadAll() {
  for (auto [address, loading] : m_loads) loading.Release();
  m_loads.Clear();
}

void AddressablesService::Dispose() {
  m_cancellationTokenSource.Renew();
  UnloadAll();
}

void SceneAssetReference::Describe(Fields& fields) { fields.Leaf(SceneAddressableKey); }

}  // namespace game
