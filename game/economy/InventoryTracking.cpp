/*
 * Turns a booked change into an analytics report and sends it. The resource is looked up in a
 * fixed table for its reported name and kind, then the placement, the level and the state of the
 * running game are added. Gaps in that state are logged but do not hold the report back. Extra
 * context from the transaction goes in last and cannot replace the standard properties.
 */
#include "game/economy/InventoryTracking.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/levels/StageProgression.h"
#include "game/player/GameData.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsRecords.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using sdk::ItemType;
using Sub = InventorySubItemType;

struct TrackingRow {
  ResourceType type;
  ResourceTrackingData data;
};

// A resource type needs a row here to be reported under its own name; without one it goes out as
// unknown, with an error in the log. The order of the rows does not matter as long as each type
// has one. The boosters share a sub item type and are told apart by name.
static constexpr TrackingRow s_rows[] = {
    {ResourceType::Coins, {"coins", ItemType::soft_currency, Sub::COINS}},
    {ResourceType::Gems, {"gems", ItemType::hard_currency, Sub::GEMS}},
    {ResourceType::SkipIts, {"skip_its", ItemType::consumable, Sub::SKIP_ITS}},
    {ResourceType::Battery4XMap, {"battery_4x_map", ItemType::consumable, Sub::BATTERY_MAP4X}},
    {ResourceType::Troops4XMap, {"troops_4x_map", ItemType::soft_currency, Sub::TROOPS_MAP4X}},
    {ResourceType::BoosterMagnet, {"booster_magnet", ItemType::consumable, Sub::PREGAME_BOOSTER}},
    {ResourceType::BoosterCoffee, {"booster_coffee", ItemType::consumable, Sub::PREGAME_BOOSTER}},
    {ResourceType::BoosterShrink, {"booster_shrink", ItemType::consumable, Sub::PREGAME_BOOSTER}},
    {ResourceType::BoosterFreeze, {"booster_freeze", ItemType::consumable, Sub::PREGAME_BOOSTER}},
    {ResourceType::BoosterBigger, {"booster_bigger", ItemType::consumable, Sub::PREGAME_BOOSTER}},
    {ResourceType::BoosterSandglass, {"booster_sandglass", ItemType::consumable, Sub::PREGAME_BOOSTER}},
    {ResourceType::Lives, {"lives", ItemType::consumable, Sub::LIVES}},
    {ResourceType::EnergyGameplay, {"energy_gameplay", ItemType::consumable, Sub::ENERGY_GAMEPLAY}},
    {ResourceType::PerkTimedNoAds, {"perk_timed_no_ads", ItemType::consumable, Sub::PERK_TIMED_NO_ADS}},
};

// The pointer leads into the static table and stays valid for the whole run.
const ResourceTrackingData* ResourceTypeTrackingExtensions::Find(ResourceType type) {
  for (const TrackingRow& row : s_rows)
    if (row.type == type) return &row.data;
  return nullptr;
}

const ResourceTrackingData& ResourceTypeTrackingExtensions::ToTrackingData(ResourceType type) {
  // Static, because a reference to it is returned.
  static constexpr ResourceTrackingData Unknown{"unknown", ItemType::unknown, ""};
  const ResourceTrackingData* data = Find(type);
  return data ? *data : Unknown;
}

static constexpr const char* s_missing = "[InventoryTracking] Some event context properties may be missing or incorrect: ";

// Gives an empty name when no StageProgression is found, which the report turns into null.
static std::string StageName() {
  const Ref<StageProgression> stages = FindFirst<StageProgression>();
  return stages ? stages->CurrentStageName() : "";
}

// Only tells of gaps and changes nothing in the report. Missing game data or a missing stage name
// is passed on as an exception, a missing round id only as a debug line.
static void TellWhatIsMissing(const std::string& stageName, const std::string& roundId) {
  std::string notes;
  if (!GameData::IsInitialized()) notes += "game_count: GameData not initialized\n";
  if (stageName.empty()) notes += "stage_progression_level_name: current stage name is null or empty\n";
  // The exception is made without being thrown, so the report under way is still completed.
  if (!notes.empty()) Brindle::LogException(std::make_exception_ptr(Error(s_missing + notes)));
  // While the game count is 0 an empty round id is not mentioned.
  if (GameData::GameCount() > 0 && roundId.empty())
    LogChannels::Inventory.LogDebug(
        s_missing + Format("game_round_id: game round id is null or empty while game count is {0}\n", GameData::GameCount()));
}

void InventoryTracking::TrackItemTransaction(ResourceType type, int amount, sdk::TransactionType direction, int balance,
                                             const InventoryTransactionTrackingData& data) {
  Brindle::OnItemTransaction(CreateItemTransactionParameters(type, amount, direction, balance, data));
}

sdk::ItemTransactionParameters InventoryTracking::CreateItemTransactionParameters(ResourceType type, int amount,
                                                                                  sdk::TransactionType direction, int balance,
                                                                                  const InventoryTransactionTrackingData& data) {
  // Checked through Find, because ToTrackingData hides a missing row behind its unknown entry. The
  // report is still built.
  if (!ResourceTypeTrackingExtensions::Find(type))
    LogChannels::Inventory.LogError(Format("[InventoryTracking] ResourceType={0} not defined in ResourceTypeTrackingExtensions", type));
  const ResourceTrackingData& resource = ResourceTypeTrackingExtensions::ToTrackingData(type);

  sdk::ItemTransactionParameters report;
  report.item = {resource.name, resource.itemType};
  // The amount carries no sign; the direction tells whether it came or went. It is the amount
  // asked for, so removing 8 from 5 reports 8 units and a balance of 0.
  report.nbUnits = amount;
  report.transactionType = direction;
  report.balance = balance;
  report.placement = EnumName(data.PlacementType);
  report.subPlacement = data.SubPlacementType;
  report.placementId = data.PlacementId;
  // The index counts from 0 and the reported level from 1, so index 0 is level 1.
  const int level = GameData::CurrentLevelIndex() + 1;
  const std::string stageName = StageName(), roundId = sdk::AnalyticsStorageHelper::GetGameRoundId();
  report.level = std::to_string(level);
  // Empty names go in as null, so the keys are present in each report.
  report.eventContextProperties = {
      {"transaction_id", data.TransactionId},
      {"game_count", GameData::GameCount()},
      {"stage_progression_level_number", level},
      {"stage_progression_level_name", stageName.empty() ? Json() : Json(stageName)},
      {"game_round_id", roundId.empty() ? Json() : Json(roundId)},
      {"sub_item_type", resource.subItemType},
  };
  TellWhatIsMissing(stageName, roundId);
  // The context can be a null pointer or hold a null Json, and both are passed over. A key that is
  // already set keeps its value: a "game_count" in the context is ignored.
  if (data.AdditionalContext && data.AdditionalContext->is_object())
    for (const auto& [key, value] : data.AdditionalContext->items())
      if (!report.eventContextProperties.contains(key)) report.eventContextProperties[key] = value;
  return report;
}

}  // namespace game
