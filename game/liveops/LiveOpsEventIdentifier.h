/*
 * Names a tournament by type and variant, both as a key that can be sorted and as text.
 */
#pragma once
#include <string>

#include "engine/base/Enum.h"

namespace game {
using namespace engine;

enum class LiveOpsEventType { None, Collect };
// The names themselves become part of ids through Text(), so renaming one also changes the ids
// that configs must use.
enum class LiveOpsEventVariant { None, MusicNote, Duck, Ghost, Chicken, Watermelon, Robot, UFO };  // what is collected
enum class LiveOpsEventSpawnerType {                                                               // flags: where it stands
  // The joined values are sums of single bits: SmallAndMovable is 2 + 32 = 34.
  None = 0,
  SmallObjects = 2,
  MediumObjects = 4,
  BigObjects = 8,
  OverBuildings = 16,
  Movable = 32,
  SmallAndMovable = 34,
  MediumAndMovable = 36,
  BigAndMovable = 40,
  OverBuildingAndMovable = 48
};
enum class LiveOpsEventFlowType { OfferOnAfterMatch, OfferOnOpenGame, OfferOnFirstUnlock };

struct LiveOpsEventIdentifier {
  LiveOpsEventType Type = LiveOpsEventType::None;
  LiveOpsEventVariant Variant = LiveOpsEventVariant::None;
  // Orders by Type, then by Variant, which std::map needs of its keys.
  auto operator<=>(const LiveOpsEventIdentifier&) const = default;
  std::string Text() const { return EnumName(Type) + "-" + EnumName(Variant); }  // "Collect-Chicken"
};

}  // namespace game
