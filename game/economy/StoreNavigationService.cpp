/*
 * Decides whether the store can be opened and opens it at a wanted category; both the reach check
 * and the opening ask the level lock first.
 */
#include "game/economy/StoreNavigationService.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/StoreScreen.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UIService.h"
#include "game/ui/UiConfigs.h"

namespace game {

bool StoreNavigationService::IsStoreLocked() const {
  const Ptr<FooterHudConfig> footer = ABTestLoader::GetRemoteConfig<FooterHudConfig>();
  // The index counts from 0 and the unlock level from 1: with UnlockStoreLevel 6, index 4 is level
  // 5 and locked, index 5 opens it. Without the three-button layout nothing is locked.
  return footer->ThreeButtonLayoutActive && GameData::CurrentLevelIndex() + 1 < footer->UnlockStoreLevel;
}

bool StoreNavigationService::IsStoreInReach() const {
  Ptr<CurrencyBarUIService> counters;
  return !IsStoreLocked() && ServiceLocator::TryGetSceneService(counters) && counters->CurrencyBar();  // no match has them all
}

void StoreNavigationService::OpenStore(CategoryType category) {
  if (IsStoreLocked()) return;
  if (m_uiService->IsScreenOpen<StoreScreen>()) m_uiService->GetScreen<StoreScreen>()->SetSelectedCategoryType(category);
  // Also when it is open: whatever led there from above it closes.
  m_uiService->OpenScreen<StoreScreen>(StoreScreenParams{.InitialCategory = category}, UILayer::Default);
}

}  // namespace game
