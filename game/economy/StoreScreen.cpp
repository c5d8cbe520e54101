/*
 * Builds the store's shelves once from the shop data and scrolls to a wanted category.
 * OnInitialize creates a slot per displayed category, fills it with products and remembers its
 * transform; ScrollToSelected later turns a slot's place in that list into a scroll position. The
 * selected category is shared between the setter and the scrolling task and is cleared on closing.
 * Opening and closing are both tracked with the current gems and coins.
 */
#include "game/economy/StoreScreen.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryService.h"
#include "game/economy/StoreProductSlot.h"
#include "game/home/HomeUIService.h"
#include "game/system/Brindle.h"

namespace game {

void StoreScreen::Describe(Fields& f) {
  f(NAMED(m_shopData))(NAMED(m_scrollRect))(NAMED(m_categoriesParent))(NAMED(m_categoryTemplate))(NAMED(m_productTemplate));
  UIScreenOf::Describe(f);
}

void StoreScreen::OnInitialize() {
  for (const StoreCategory& category : m_shopData->Displayed()) {
    const Ref<SceneObject> slot = Instantiate(m_categoryTemplate, {.parent = m_categoriesParent});
    slot->Get<Image>()->sprite = category.wall;
    // The category template must have children with exactly these names, as their results are used
    // unchecked.
    const Ref<Transform> awning = slot->transform->FindChild("Awning"), goods = slot->transform->FindChild("Goods");
    awning->Get<Image>()->sprite = category.awning;
    const Ref<LocalizedText> name = awning->object->GetBelow<LocalizedText>();
    name->Get<Text>()->outlineColor = category.outline;
    name->Show(category.CategoryName);
    // A category may bring its own product prefab; either kind needs a StoreProductSlot on its
    // root.
    for (const ShopProduct& product : category.Products)
      Instantiate(category.Prefab ? category.Prefab : m_productTemplate, {.parent = goods})->Get<StoreProductSlot>()->Init(product);
    // Kept in display order, which the scroll computation depends on.
    m_categorySlots.push_back({category.type, slot->transform});
  }
}

void StoreScreen::OnOpenPreAnimation() {
  Track("shop_open");
  // None leaves the scroll position as it is.
  if (ScreenParams().InitialCategory != CategoryType::None) SetSelectedCategoryType(ScreenParams().InitialCategory);
}

void StoreScreen::OnBackButton() { HomeUIService::SelectHome(*this); }

void StoreScreen::OnClosePostAnimation() {
  // A scroll still under way is ended here, so it doesn't go on moving a closed screen.
  if (m_scrolling) m_scrolling->Kill(true);
  m_selectedCategoryType = CategoryType::None;
  Track("shop_close");
}

void StoreScreen::Track(const char* event) const {
  const auto inventory = ServiceLocator::Global()->Get<InventoryService>();
  Brindle::TrackCustomEvent(event, {{"gems", inventory->GetResourceAmount(ResourceType::Gems)},
                                    {"coins", inventory->GetResourceAmount(ResourceType::Coins)},
                                    {"type", "store"}});
}

void StoreScreen::SetSelectedCategoryType(CategoryType type) {
  m_selectedCategoryType = type;
  Start(ScrollToSelected());
}

// Reads the selection only after the wait, so if it changes twice within a frame the later one
// counts.
Task<> StoreScreen::ScrollToSelected() {
  if (co_await Quietly(NextFrame(Lifetime()))) co_return;  // until all stand where they belong
  const auto found = std::find_if(m_categorySlots.begin(), m_categorySlots.end(),
                                  [this](const auto& slot) { return slot.first == m_selectedCategoryType; });
  // A category without a slot scrolls nowhere, and a scroll that is already playing isn't
  // redirected.
  if (found == m_categorySlots.end() || (m_scrolling && m_scrolling->IsPlaying())) co_return;
  const float from = m_scrollRect->NormalizedPosition().y, count = float(m_categorySlots.size());
  // Position 1 is the top and 0 the bottom: of 5 categories the first gives 1, the second 1 - 1/4
  // = 0.75, the last 0. A single category takes 1, which also avoids dividing by 0.
  const float to = count > 1 ? 1 - float(found - m_categorySlots.begin()) / (count - 1) : 1;
  const Ref<ScrollView> view = m_scrollRect;
  m_scrolling = Tween::To(Property<float>{view, [from] { return from; },
                                          [view](float y) {
                                            view->SetNormalizedPosition({0, y});
                                          }},
                          to, 0.25f);
  // The delay equals the scroll's 0.25 s, so the shelf punches once it has arrived.
  Tween::Punch(*found->second, 0.07f, 0.7f, 0, 1, {.delay = 0.25f});
}

}  // namespace game
