/*
 * Fills a badge with a resource's icon and its signed, shortened amount, clearing the icon when no
 * look is found.
 */
#include "game/economy/CurrencyPin.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

void CurrencyPin::Describe(Fields& f) { f(NAMED(currencyIcon))(NAMED(currencyValue)); }

void CurrencyPin::Init(const ResourceData& data) {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const ResourceViewData* look = looks ? looks->GetInventoryResource(data.resourceType) : nullptr;
  currencyIcon->sprite = look ? look->sprite : nullptr;
  const char* sign = data.amount > 0 ? "+" : data.amount < 0 ? "-" : "";
  // The sign is added separately, so -5 becomes "-" and 5. Converting to double before taking the
  // absolute value keeps the lowest int from overflowing.
  currencyValue->text = sign + NumberFormattingUtils::ToLocalizedShortString(std::abs(double(data.amount)), 2);
}

}  // namespace game
