#pragma once
#include "game/core/ResourceType.h"

namespace game {

// The older names of money, in configurations, reward texts and old saves.
enum class CurrencyType : int {
  None = -1,
  Coins = 0,
  Gems = 1,
  Xp = 2,
  Crowns = 3,
  CandyCanes = 4,
  Stars = 5,
  Tickets = 6,
  Energy = 8,
  Bricks = 9,
  Units = 10,
  Rockets = 11,
  MusicNote = 12,
  Duck = 13,
  Ghost = 14,
  Chicken = 15,
  Watermelon = 16,
  Robot = 17,
  UFO = 18,
  Magnet = 19,
  Coffee = 20,
  Shrink = 21,
  Freeze = 22,
  Bigger = 23,
  Sandglass = 24,
  ContinueOffer = 25,
  Diorama = 26,
  Lives = 27,
  EnergyGameplay = 28,
};

struct CurrencyTypeExtensions {
  static ResourceType ToResourceType(CurrencyType);
  static CurrencyType ToCurrencyType(ResourceType);  // the first that stands for it, or None
  static CurrencyType ToCurrencyType(LiveOpsTournamentsResourceType);
  static std::string ToCurrencyId(CurrencyType);  // may be none
  static LiveOpsTournamentsResourceType ToLiveOpsTournamentsCurrencyType(CurrencyType);
};

struct CurrencyData {
  CurrencyType currencyType = CurrencyType::Coins;
  int quantity = 0;
  bool operator==(const CurrencyData&) const = default;
  void Describe(Fields&);
  ResourceData ToResourceData() const { return {CurrencyTypeExtensions::ToResourceType(currencyType), quantity}; }
  std::string ToString() const;  // with an inline icon
  std::string ToDebugString() const;
};

}  // namespace game
