#include "game/app/ABTestUIScreenAssetSelector.h"

#include "game/system/ABTestLoader.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIScreensDatabase.h"
#include "game/ui/UIService.h"
#include "game/ui/UiConfigs.h"

namespace game {

class HomeScreen;

void ABTestUIScreenAssetSelector::Describe(Fields& fields) { fields(NAMED(m_homeScreenNewWidgetsAsset)); }

void ABTestUIScreenAssetSelector::ReplaceScreenAssetsIfNeeded(UIService& ui) const {
  if (!m_homeScreenNewWidgetsAsset.empty() && ABTestLoader::GetRemoteConfig<UIArtStyleConfig>()->NewHomeScreenWidgetsV233)
    ui.ScreensDatabase()->SetAssetReferenceForScreen<HomeScreen>({m_homeScreenNewWidgetsAsset, {}});
}

}  // namespace game
