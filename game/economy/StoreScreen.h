#pragma once
#include "game/ui/UIScreen.h"

namespace game {

enum class CategoryType { None, Deals, Gems, Energy, Coins, VIP, PremiumOffer, Tickets };

struct StoreScreenParams : IUIScreenParams {
  CategoryType InitialCategory = CategoryType::None;
};

// Everything that can be bought, by category.
class StoreScreen : public UIScreenOf<StoreScreenParams> {
public:
  void SetSelectedCategoryType(CategoryType type) { m_selectedCategoryType = type; }

private:
  CategoryType m_selectedCategoryType = CategoryType::None;
};

}  // namespace game
