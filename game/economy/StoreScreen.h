/*
 * Declares the store screen and its opening parameter, the category to scroll to. The shelves are
 * built on initialization and kept, while the selection lasts from one opening to its closing.
 */
#pragma once
#include "engine/motion/Sequence.h"
#include "game/economy/ShopData.h"
#include "game/ui/UIScreen.h"

namespace engine {
class ScrollView;
}

namespace game {

struct StoreScreenParams : IUIScreenParams {
  CategoryType InitialCategory = CategoryType::None;
};

// Everything that can be bought, by category.
class StoreScreen : public UIScreenOf<StoreScreenParams> {
public:
  // Custom leads the back button to OnBackButton, which goes to the home tab.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void SetSelectedCategoryType(CategoryType);  // scrolls there
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnBackButton() override;
  void OnClosePostAnimation() override;
  Task<> ScrollToSelected();
  void Track(const char* event) const;
  Ref<ShopData> m_shopData;
  Ref<ScrollView> m_scrollRect;
  Ref<Transform> m_categoriesParent;
  Ref<SceneObject> m_categoryTemplate, m_productTemplate;
  // A slot's index here decides how far down the screen scrolls.
  std::vector<std::pair<CategoryType, Ref<Transform>>> m_categorySlots;
  CategoryType m_selectedCategoryType = CategoryType::None;
  // The latest scroll; asked before starting another and ended on closing.
  Ptr<Tween> m_scrolling;
};

}  // namespace game
