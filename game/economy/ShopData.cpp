/*
 * Works out which shelves and products the shop shows at the moment. Displayed copies the
 * categories of the asset, puts the configured ticket packs in, takes out products that can't be
 * used now, and last drops the shelves that this leaves empty.
 */
#include "game/economy/ShopData.h"

#include "game/economy/BoostersConfig.h"
#include "game/economy/EconomyConfigs.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/RVButton.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"

namespace game {

static std::vector<ShopProduct> TicketPacks(const std::vector<ShopProduct>& products) {
  std::vector<ShopProduct> packs;
  const auto configs = ABTestLoader::GetRemoteMultiInstanceConfig<SkipItShopPackConfig>();
  // Configs and products are paired by position, and an inactive config still uses up its product:
  // with the second of three switched off, products 0 and 2 remain. Whatever one list has beyond
  // the other is ignored.
  for (size_t i = 0; i < configs.size() && i < products.size(); ++i) {
    if (!configs[i]->Active) continue;
    // Price, id and the rest come from the product; the config replaces reward, grade and label.
    ShopProduct pack = products[i];
    pack.reward = {ResourceType::SkipIts, configs[i]->TicketsAmount};
    pack.grade = configs[i]->Grade();
    pack.LabelKey = configs[i]->TagKey;
    packs.push_back(std::move(pack));
  }
  return packs;
}

static bool IsUseful(ResourceType type) {  // a booster is from the level on that opens it
  const int unlockLevel =
      ABTestLoader::GetRemoteConfig<BoostersConfig>()->GetBoosterUnlockStage(BoosterTypeExtensions::FromResourceType(type));
  // The level index counts from 0 and unlock levels from 1: a booster of level 5 is useful from
  // index 4 on.
  return IsInPlay(type) && GameData::CurrentLevelIndex() + 1 >= unlockLevel;
}

void ShopData::Describe(Fields& f) { f(NAMED(categories)); }

std::vector<StoreCategory> ShopData::Displayed() const {
  std::vector<StoreCategory> displayed = categories;
  for (StoreCategory& category : displayed) {
    // Comes before the filter, so that the packs have to pass it too.
    if (category.type == CategoryType::Tickets) category.Products = TicketPacks(category.Products);
    std::erase_if(category.Products, [](const ShopProduct& product) {
      return !IsUseful(product.reward.resourceType) || (product.isVideo && !RVButton::IsInUse());
    });
  }
  // Must follow the filter above, which may have emptied a shelf.
  std::erase_if(displayed, [](const StoreCategory& category) { return category.Products.empty(); });
  return displayed;
}

void ShopProduct::Describe(Fields& f) {
  f(NAMED(id))(NAMED(reward))(NAMED(price))(NAMED(waitTime))(NAMED(isVideo))(NAMED(UseShine))(NAMED(grade))(NAMED(LabelKey));
}

void StoreCategory::Describe(Fields& f) {
  f(NAMED(type))(NAMED(CategoryName))(NAMED(wall))(NAMED(awning))(NAMED(outline))(NAMED(Prefab))(NAMED(Products));
}

}  // namespace game
