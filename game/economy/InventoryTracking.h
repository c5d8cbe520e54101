/*
 * Declares the reporting of balance changes together with the fixed names used in it.
 * TrackItemTransaction builds the parameters with CreateItemTransactionParameters and sends them,
 * taking the resource's names from ResourceTypeTrackingExtensions. Sub placements and placement
 * ids are chosen by whoever starts the transaction and reach the report unchanged.
 */
#pragma once
#include "game/economy/InventoryTransaction.h"

namespace sdk {
// A scoped enum declared this way has a known size, so it can be a member below.
enum class ItemType;
// Still incomplete here: code that uses the returned parameters has to include their definition.
struct ItemTransactionParameters;
}  // namespace sdk

namespace game {

// Reports each change of a balance.
struct InventoryTracking {
  // Builds the report without sending it, though gaps are logged on the way.
  static sdk::ItemTransactionParameters CreateItemTransactionParameters(ResourceType, int amount, sdk::TransactionType, int balance,
                                                                        const InventoryTransactionTrackingData&);
  // The balance is the one after the change, and the amount is positive in both directions.
  static void TrackItemTransaction(ResourceType, int amount, sdk::TransactionType, int balance, const InventoryTransactionTrackingData&);
};

// Holds plain pointers, so the texts must outlive it, as string literals do.
struct ResourceTrackingData {
  const char* name;
  sdk::ItemType itemType;
  const char* subItemType;
};

struct ResourceTypeTrackingExtensions {
  static const ResourceTrackingData* Find(ResourceType);            // nullptr: it has none
  static const ResourceTrackingData& ToTrackingData(ResourceType);  // unknown when it has none
};

// Groups resources more coarsely than their names: several types can share one value, as the
// boosters do with PREGAME_BOOSTER.
struct InventorySubItemType {
  static constexpr const char *COINS = "coins", *GEMS = "gems", *SKIP_ITS = "skip_its", *TROOPS_MAP4X = "troops_4x_map",
                              *BATTERY_MAP4X = "battery_4x_map", *CLASSIC_SKIN = "classic_skin", *SPECIAL_SKIN = "special_skin",
                              *PREGAME_BOOSTER = "pregame_booster", *LIVES = "lives", *ENERGY_GAMEPLAY = "energy_gameplay",
                              *PERK_TIMED_NO_ADS = "perk_timed_no_ads", *OTHER = "other", *UNKNOWN = "unknown";
};

struct InventoryTransactionSubPlacement {
  static constexpr const char *PROGRESSION_GAME = "progression_game", *SPECIAL_MODE_GAME = "special_mode_game",
                              *LIVE_OPS_TOURNAMENTS = "tournaments", *LIVE_OPS_HOLE_ESCAPE = "hole_escape",
                              *LIVE_OPS_LEVEL_RACE = "level_race", *TIME = "time", *LIVES_REFILL = "lives_refill",
                              *ENERGY_REFILL = "energy_refill", *CHEAT = "cheat", *UNLOCK_SKIN = "", *SURVEY = "survey",
                              *INITIAL_RESOURCES = "initial_resources", *MIGRATION = "migration", *FEATURE_UNLOCKED = "feature_unlocked";
};

// SKINS_CHARACTER_ID is a pattern to be filled with Format before use; an id of 7 gives
// "character_7".
struct InventoryTransactionPlacementId {
  static constexpr const char *TIME = "time", *LIVES_REFILL = "lives_refill", *ENERGY_REFILL = "energy_refill",
                              *SKINS_CHARACTER_ID = "character_{0}", *INITIAL_RESOURCES = "initial_resources", *MIGRATION = "migration",
                              *FEATURE_UNLOCKED = "feature_unlocked";
};

}  // namespace game
