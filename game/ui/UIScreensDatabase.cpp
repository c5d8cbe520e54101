/*
 * Keeps the asset reference for each screen type under the type's name, and looks up, replaces and
 * releases these references.
 */
#include "game/ui/UIScreensDatabase.h"

#include "game/core/LogChannels.h"
#include "game/ui/IUIScreen.h"

namespace game {

void UIScreensDatabase::Describe(Fields& fields) { fields(NAMED(m_screenAssetsByType)); }

// An entry under the full name wins; one under the short name serves when there is none.
AssetReference* UIScreensDatabase::Find(const Type& screenType) {
  AssetReference* found = m_screenAssetsByType.Find(screenType.fullName);
  return found ? found : m_screenAssetsByType.Find(screenType.name);
}

bool UIScreensDatabase::TryGetAssetReferenceForScreen(const Type& screenType, AssetReference*& assetReference) {
  assetReference = Find(screenType);
  if (!assetReference)
    LogChannels::UI.LogError("No asset reference defined in the " + name + " for the screen with type \"" + screenType.fullName + "\"");
  // On failure the caller's pointer is null, otherwise it points into the map.
  return assetReference;
}

void UIScreensDatabase::SetAssetReferenceForScreen(const Type& screenType, AssetReference assetReference) {
  if (!screenType.Is<IUIScreen>()) throw Error("The given type " + screenType.fullName + " does not implement the IUIScreen interface!");
  // An existing entry is replaced under the key it has, so a short-name entry does not gain a
  // second one beside it.
  AssetReference* had = Find(screenType);
  (had ? *had : m_screenAssetsByType[screenType.fullName]) = std::move(assetReference);
}

// Releases only references with a valid load; the entries themselves stay in the map.
void UIScreensDatabase::ReleaseAllAssets() {
  for (auto [type, reference] : m_screenAssetsByType)
    if (reference.load.IsValid()) reference.Release();
}

}  // namespace game
