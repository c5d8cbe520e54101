/*
 * Holds the tunable values of boosters as parallel lists, one set for those used during a match
 * and one for those chosen before it. Describe hands the fields over by name, and the initial
 * values serve as defaults.
 */
#pragma once
#include <string>
#include <vector>

#include "game/publisher/RemoteConfig.h"

namespace game {

// Each booster's values stand in its name's place.
struct BoostersConfig : RemoteConfig {
  bool Active = false;        // during a match
  bool PreGameActive = true;  // before it
  bool HardLevelsActive = true;
  bool HideStartBig = false;
  std::vector<std::string> Boosters{"Coffee", "Magnet", "Shrink"};
  // Magnet, at index 1 of Boosters, has unlock 5, price 300 and quantity 3. A new name needs an
  // entry at the same index in these lists and in the in-game ones below.
  std::vector<int> Unlock{3, 5, 7}, Price{300, 300, 300}, Quantity{3, 3, 3};
  std::vector<std::string> PregameBoosters{"Bigger", "Sandglass"};
  std::vector<int> PregameUnlock{9, 13}, PregamePrice{300, 300}, PregameQuantity{3, 3};
  std::vector<int> InGameInitialQuantity{3, 3, 3}, PreGameInitialQuantity{3, 3, 3};
  // By position, Bigger has 0 and Sandglass 30.
  std::vector<int> InGameDuration{15, 10, 10}, PreGameDuration{0, 30};  // seconds
  bool BoostersRV = false, PregameBoostersRV = false;
  int BoostersRVQuantity = 1, PregameBoostersRVQuantity = 1;
  void Describe(Fields& f) override {
    f(NAMED(Active))(NAMED(PreGameActive))(NAMED(HardLevelsActive))(NAMED(HideStartBig))(NAMED(Boosters))(NAMED(Unlock))(NAMED(Price));
    f(NAMED(Quantity))(NAMED(PregameBoosters))(NAMED(PregameUnlock))(NAMED(PregamePrice))(NAMED(PregameQuantity));
    f(NAMED(InGameInitialQuantity))(NAMED(PreGameInitialQuantity))(NAMED(InGameDuration))(NAMED(PreGameDuration));
    f(NAMED(BoostersRV))(NAMED(PregameBoostersRV))(NAMED(BoostersRVQuantity))(NAMED(PregameBoostersRVQuantity));
  }
};

}  // namespace game
