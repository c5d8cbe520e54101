/*
 * Describes a gain of boosters for analytics and fixes the keys under which it is reported. A
 * caller fills BoosterAnalyticsParameters, the extension turns it into JSON objects, and item_info
 * gives the item's name and kind.
 */
#pragma once
#include <optional>

#include "engine/base/Json.h"
#include "game/economy/BoosterType.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

struct BoosterAnalytics {
  static std::string GetActivePreGameBoosters();  // chosen for the next match, as JSON: ["Bigger"]
};

struct BoosterAnalyticsParameters {  // how boosters came in
  std::optional<BoosterType> item;
  int level = 0;
  std::string level_name, placement;
  int nb_units = 0, balance = 0;
  std::string map, mapVariant;
  int count = 0;
  std::string type;  // may be none
  // Static constants, so a caller can't set them: they hold for whatever booster the struct
  // describes.
  static constexpr sdk::TransactionType transaction_type = sdk::TransactionType::In;
  static constexpr sdk::ItemType item_type = sdk::ItemType::consumable;
  static constexpr const char *sub_item_type = "booster", *source = "boosters";
  // Without an item the name is an empty string, but the type is still consumable.
  sdk::ItemTransactionInfo item_info() const { return {item ? EnumName(*item) : "", item_type}; }
};

struct BoosterAnalyticsExtension {
  // These texts become keys in the finished JSON, so changing one renames the property for whoever
  // reads the events.
  static constexpr const char *CustomAnalyticsKey_Level = "level", *CustomAnalyticsKey_LevelName = "level_name",
                              *CustomAnalyticsKey_Map = "map", *CustomAnalyticsKey_SubItemType = "sub_item_type",
                              *CustomAnalyticsKey_Balance = "balance", *CustomAnalyticsKey_Source = "source",
                              *CustomAnalyticsKey_Count = "count", *CustomAnalyticsKey_Type = "type";
  static Json GetItemTransactionEventContextProperties(const BoosterAnalyticsParameters&);  // without empty texts, as the next one
  static Json GetCurrencySpentEventContextProperties(const BoosterAnalyticsParameters&);
};

}  // namespace game
