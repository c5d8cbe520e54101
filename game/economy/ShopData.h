#pragma once
#include "engine/render/Sprite.h"
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"
#include "game/core/ResourceType.h"
#include "game/economy/StoreRewardGrade.h"

namespace game {

enum class CategoryType { None, Deals, Gems, Energy, Coins, VIP, PremiumOffer, Tickets };

// What is given for a price, for a video, or for nothing; the last two once in a while.
struct ShopProduct {
  std::string id;  // kept with the last claim, and in reports
  ResourceData reward, price;
  int waitTime = 0;  // seconds
  bool isVideo = false, UseShine = false;
  StoreRewardGrade grade = StoreRewardGrade::None;
  std::string LabelKey;
  void Describe(Fields&);
};

struct StoreCategory {  // a shelf
  CategoryType type = CategoryType::None;
  std::string CategoryName;  // its phrase
  Ref<Sprite> wall, awning;
  Color outline;
  Ref<SceneObject> Prefab;  // of a product; none: the usual one
  std::vector<ShopProduct> Products;
  void Describe(Fields&);
};

class ShopData : public Asset {
public:
  std::vector<StoreCategory> categories;
  std::vector<StoreCategory> Displayed() const;  // with the present ticket packs, and without what is of no use yet or any more
  void Describe(Fields&) override;
};

}  // namespace game
