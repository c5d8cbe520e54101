#pragma once

namespace game {

// What achievements count. Records keep the numbers, so new ones go to the end.
enum class AchievementKeys {
  Example,
  DaysPlayed,
  Score,
  Rank,
  Games,
  SkinUsed,
  EatPeople,
  EatCar,
  EatBuilding,
  EatCop,
  EatAnything,
  Kills,
  SerialKiller,
  MaxSize,
  Zoo,
  FirstPlace,
  EatZombie,
  EatPumpkin,
  EatTombStone,
  EatGhost,
  Animals,
  UsePowerUp,
  GetXAchievement,
  GetPoints,
  EatCityCars,
  EatCityCops,
  EatScifiRobots,
  EatScifiTanks,
  EatWinterSnowmen,
  EatWinterMarkets,
  EatPirateSkeletons,
  EatPirateShips,
  EatMarsRockets,
  EatMarsAstronauts,
  EatMapPercent,
  IsLeader,
  EatTrees,
};

}  // namespace game
