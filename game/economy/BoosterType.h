#pragma once
#include "game/core/ResourceType.h"

namespace game {

enum class BoosterType { None, Magnet, Coffee, Shrink, Freeze, Bigger, Sandglass };  // held in the inventory

enum class PowerUpType { None, Bigger, Shrink, Magnet, Speed, MoreTime };  // what works in a match: Bigger and MoreTime

struct BoosterTypeExtensions {
  static ResourceType ToResourceType(BoosterType type) {  // their numbers differ
    using enum ResourceType;
    constexpr ResourceType Resources[] = {Unknown,       BoosterMagnet, BoosterCoffee,   BoosterShrink,
                                          BoosterFreeze, BoosterBigger, BoosterSandglass};
    return type >= BoosterType::None && type <= BoosterType::Sandglass ? Resources[int(type)] : Unknown;
  }
  static BoosterType FromResourceType(ResourceType type) {  // None: it is something else
    for (int booster = int(BoosterType::Sandglass); booster > 0; --booster)
      if (ToResourceType(BoosterType(booster)) == type) return BoosterType(booster);
    return BoosterType::None;
  }
};

}  // namespace game
