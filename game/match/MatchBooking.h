#pragma once
#include <vector>

#include "game/economy/InventoryTransaction.h"
#include "game/levels/StageProgression.h"

namespace game {

class BaseGameManager;

// All that a match brings is booked from its record, by Book alone; special modes have best scores of their own, and pay for the player's
// place. A won level's record is kept from the moment in which all goals are done, so whoever closes the game while he celebrates has won,
// too.
struct MatchBooking {
  static GameStats Measure(const BaseGameManager&);  // what the running match has brought so far
  static void Book(const GameStats&);                // at its end
  static void KeepWin();                             // in case that the program ends before the match does
  static void BookKeptWin();                         // at the game's start
  static const char* WhatQuittingMeans();            // the whole program, now: a text's key
  static void Pay(InventoryTransactionPlacement, std::vector<ResourceData>);
};

}  // namespace game
