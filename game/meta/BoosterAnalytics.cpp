/*
 * Builds the JSON that goes with analytics about boosters: the names of the selected pre-game
 * boosters as text, and two property objects made from one parameter struct. Both property
 * builders pass strings through AddText, which leaves out empty ones, while numbers are written
 * directly.
 */
#include "game/meta/BoosterAnalytics.h"

#include "engine/base/Json.h"
#include "game/core/ServiceLocator.h"
#include "game/meta/BoostersService.h"

namespace game {

// The names follow the order of the config's list, not the order of selection. Without the
// service, or with nothing selected, the result is an empty array as text.
std::string BoosterAnalytics::GetActivePreGameBoosters() {
  Json names = Json::array();
  if (const auto boosters = ServiceLocator::FindGlobal<BoostersService>())
    for (const BoosterType type : BoostersService::Config()->PregameBoosterTypes())
      if (const bool* selected = boosters->SelectedPreGameBoosters.Find(type); selected && *selected) names.push_back(EnumName(type));
  return JsonText(names);
}

static void AddText(Json& properties, const char* key, const std::string& value) {
  if (!value.empty()) properties[key] = value;
}

Json BoosterAnalyticsExtension::GetItemTransactionEventContextProperties(const BoosterAnalyticsParameters& parameters) {
  Json properties = Json::object();
  AddText(properties, CustomAnalyticsKey_LevelName, parameters.level_name);
  AddText(properties, CustomAnalyticsKey_Map, parameters.map);
  AddText(properties, CustomAnalyticsKey_SubItemType, parameters.sub_item_type);
  return properties;
}

// Numbers go in even at 0, so level, count and balance are there for the reader, whereas an empty
// level_name leaves no key behind.
Json BoosterAnalyticsExtension::GetCurrencySpentEventContextProperties(const BoosterAnalyticsParameters& parameters) {
  Json properties = {{CustomAnalyticsKey_Level, parameters.level}};
  AddText(properties, CustomAnalyticsKey_LevelName, parameters.level_name);
  AddText(properties, CustomAnalyticsKey_SubItemType, parameters.sub_item_type);
  properties[CustomAnalyticsKey_Count] = parameters.count;
  AddText(properties, CustomAnalyticsKey_Type, parameters.type);
  properties[CustomAnalyticsKey_Balance] = parameters.balance;
  AddText(properties, CustomAnalyticsKey_Source, parameters.source);
  AddText(properties, CustomAnalyticsKey_Map, parameters.map);
  return properties;
}

}  // namespace game
