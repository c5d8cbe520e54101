#pragma once
#include <string>

#include "engine/base/Fields.h"

namespace game {
using namespace engine;

enum class ResourceType : int {  // balances are stored under these names
  Unknown = 0,
  Coins = 1,
  Gems = 2,
  SkipIts = 3,
  Battery4XMap = 5,
  Bricks = 6,  // obsolete
  Troops4XMap = 7,
  BoosterMagnet = 8,
  BoosterCoffee = 9,
  BoosterShrink = 10,
  BoosterFreeze = 11,
  BoosterBigger = 12,
  BoosterSandglass = 13,
  Lives = 14,
  EnergyGameplay = 15,
  PerkTimedNoAds = 100,  // seconds
};

// A balance, price, reward or change; a removal has a negative amount.
struct ResourceData {
  ResourceType resourceType = ResourceType::Unknown;
  int amount = 0;
  bool operator==(const ResourceData&) const = default;
  void Describe(Fields&);
  std::string ToString() const;  // as JSON
};

enum class LiveOpsTournamentsResourceType { Unknown, Rockets, MusicNote, Duck, Ghost, Chicken, Watermelon, Robot, UFO };

struct LiveOpsTournamentsResourceData {
  LiveOpsTournamentsResourceType resourceType = LiveOpsTournamentsResourceType::Unknown;
  int amount = 0;
  bool operator==(const LiveOpsTournamentsResourceData&) const = default;
  void Describe(Fields&);
  std::string ToString() const;
};

int Times(int amount, float multiplier);  // in single precision, truncated, kept in range
int AddInRange(int a, int b);

}  // namespace game
