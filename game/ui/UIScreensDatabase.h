#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Type.h"

namespace game {
using namespace engine;

// Where the template of each screen lies.
class UIScreensDatabase : public Asset {
public:
  OrderedMap<std::string, AssetReference> m_screenAssetsByType;                                 // by the class's full or short name
  bool TryGetAssetReferenceForScreen(const Type& screenType, AssetReference*& assetReference);  // an unknown one is logged
  template <class TScreen> bool TryGetAssetReferenceForScreen(AssetReference*& assetReference) {
    return TryGetAssetReferenceForScreen(TypeOf<TScreen>(), assetReference);
  }
  void SetAssetReferenceForScreen(const Type& screenType, AssetReference assetReference);  // throws when the type is no screen
  template <class TScreen> void SetAssetReferenceForScreen(AssetReference assetReference) {
    SetAssetReferenceForScreen(TypeOf<TScreen>(), std::move(assetReference));
  }
  bool IsScreenRegistered(const Type& screenType) { return Find(screenType); }
  void ReleaseAllAssets();
  void Describe(Fields&) override;

private:
  AssetReference* Find(const Type& screenType);
};

}  // namespace game
