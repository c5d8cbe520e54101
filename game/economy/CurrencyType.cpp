/*
 * Translates between the older currency names, inventory resources, tournament items and text ids
 * through one table. Each conversion searches one column of it and returns another from the row
 * found, so a new currency needs a row here to be known in all of them. Going there and back can
 * lose information, because many currencies have no inventory resource.
 */
#include "game/economy/CurrencyType.h"

#include "engine/base/Format.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/ResourceViewFactory.h"

namespace game {

struct CurrencyRow {
  CurrencyType currency;
  ResourceType resource;
  const char* id;
  LiveOpsTournamentsResourceType item = LiveOpsTournamentsResourceType::Unknown;
};

// The order matters: the first match wins and the first row is also the fallback. With None in
// front, an Unknown resource or item leads to None and not to some other currency without one.
// Moving it would change both.
static constexpr CurrencyRow s_currencies[] = {
    {CurrencyType::None, ResourceType::Unknown, ""},
    {CurrencyType::Coins, ResourceType::Coins, "coins"},
    {CurrencyType::Gems, ResourceType::Gems, "gems"},
    {CurrencyType::Xp, ResourceType::Unknown, "xp"},
    {CurrencyType::Crowns, ResourceType::Unknown, ""},
    {CurrencyType::CandyCanes, ResourceType::Unknown, ""},
    {CurrencyType::Stars, ResourceType::Unknown, ""},
    {CurrencyType::Tickets, ResourceType::SkipIts, "tickets"},
    {CurrencyType::Energy, ResourceType::Battery4XMap, "energy"},
    {CurrencyType::Bricks, ResourceType::Unknown, "bricks"},
    {CurrencyType::Units, ResourceType::Troops4XMap, "units"},
    {CurrencyType::Rockets, ResourceType::Unknown, "rockets", LiveOpsTournamentsResourceType::Rockets},
    {CurrencyType::MusicNote, ResourceType::Unknown, "musicnote", LiveOpsTournamentsResourceType::MusicNote},
    {CurrencyType::Duck, ResourceType::Unknown, "duck", LiveOpsTournamentsResourceType::Duck},
    {CurrencyType::Ghost, ResourceType::Unknown, "ghost", LiveOpsTournamentsResourceType::Ghost},
    {CurrencyType::Chicken, ResourceType::Unknown, "chicken", LiveOpsTournamentsResourceType::Chicken},
    {CurrencyType::Watermelon, ResourceType::Unknown, "watermelons", LiveOpsTournamentsResourceType::Watermelon},
    {CurrencyType::Robot, ResourceType::Unknown, "robot", LiveOpsTournamentsResourceType::Robot},
    {CurrencyType::UFO, ResourceType::Unknown, "ufo", LiveOpsTournamentsResourceType::UFO},
    {CurrencyType::Magnet, ResourceType::BoosterMagnet, "magnet"},
    {CurrencyType::Coffee, ResourceType::BoosterCoffee, "coffee"},
    {CurrencyType::Shrink, ResourceType::BoosterShrink, "shrink"},
    {CurrencyType::Freeze, ResourceType::BoosterFreeze, "freeze"},
    {CurrencyType::Bigger, ResourceType::BoosterBigger, "bigger"},
    {CurrencyType::Sandglass, ResourceType::BoosterSandglass, "sandglass"},
    {CurrencyType::ContinueOffer, ResourceType::Unknown, "continue_offer"},
    {CurrencyType::Diorama, ResourceType::Bricks, "diorama"},
    {CurrencyType::Lives, ResourceType::Lives, "lives"},
    {CurrencyType::EnergyGameplay, ResourceType::EnergyGameplay, "energyGameplay"},
};

// The first row whose column holds the value; without one, the row of None.
template <class T> static const CurrencyRow& FindRow(T CurrencyRow::*column, T value) {
  for (const CurrencyRow& row : s_currencies)
    if (row.*column == value) return row;
  return s_currencies[0];
}

// Names that look alike need not match: Bricks gives Unknown, while Diorama gives the resource
// Bricks. Energy gives Battery4XMap, and EnergyGameplay has a row of its own.
ResourceType CurrencyTypeExtensions::ToResourceType(CurrencyType type) { return FindRow(&CurrencyRow::currency, type).resource; }
// Not a full inverse. Tickets become SkipIts and come back as Tickets, but Xp becomes Unknown and
// comes back as None.
CurrencyType CurrencyTypeExtensions::ToCurrencyType(ResourceType type) { return FindRow(&CurrencyRow::resource, type).currency; }
std::string CurrencyTypeExtensions::ToCurrencyId(CurrencyType type) { return FindRow(&CurrencyRow::currency, type).id; }
LiveOpsTournamentsResourceType CurrencyTypeExtensions::ToLiveOpsTournamentsCurrencyType(CurrencyType type) {
  return FindRow(&CurrencyRow::currency, type).item;
}
// Only rows that name an item can be found by it; Rockets leads to Rockets, and Unknown stops at
// the first row.
CurrencyType CurrencyTypeExtensions::ToCurrencyType(LiveOpsTournamentsResourceType type) {
  return FindRow(&CurrencyRow::item, type).currency;
}

void CurrencyData::Describe(Fields& fields) { fields(NAMED(currencyType))(NAMED(quantity)); }

// The icon is looked up by resource, so currencies that share Unknown also share whatever the
// factory returns for it. Without a look, the quantity is still written.
std::string CurrencyData::ToString() const {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const ResourceViewData* look = looks ? looks->GetInventoryResource(ToResourceData().resourceType) : nullptr;
  return Format("{0}<sprite={1}>", quantity, look ? look->spriteIconKey : "");
}

// Doubled braces print as single ones: 5 coins give "{ Coins: 5 }".
std::string CurrencyData::ToDebugString() const { return Format("{{ {0}: {1} }}", EnumName(currencyType), quantity); }

}  // namespace game
