/*
 * Holds the booster settings for two kinds, those used during a match and those chosen before it,
 * each with its own list of names and lists of values. The getters pass one value list and the
 * names of the same kind to Find, so the two must be edited together: a name moved without its
 * numbers takes over those of another booster.
 */
#pragma once
#include <string>
#include <vector>

#include "game/economy/BoosterType.h"
#include "game/system/RemoteConfig.h"

namespace game {

// Each booster's values stand in its name's place.
struct BoostersConfig : RemoteConfig {
  bool Active = false;        // during a match
  bool PreGameActive = true;  // before it
  bool HardLevelsActive = true;
  bool HideStartBig = false;
  std::vector<std::string> Boosters{"Coffee", "Magnet", "Shrink"};
  std::vector<int> Unlock{3, 5, 7}, Price{300, 300, 300}, Quantity{3, 3, 3};
  std::vector<std::string> PregameBoosters{"Bigger", "Sandglass"};
  std::vector<int> PregameUnlock{9, 13}, PregamePrice{300, 300}, PregameQuantity{3, 3};
  std::vector<int> InGameInitialQuantity{3, 3, 3}, PreGameInitialQuantity{3, 3, 3};
  // By place, Coffee lasts 15 and Magnet and Shrink 10, while Bigger has 0 and Sandglass 30. The 0
  // is a stored value, unlike the -1 of a booster that isn't listed.
  std::vector<int> InGameDuration{15, 10, 10}, PreGameDuration{0, 30};  // seconds
  bool BoostersRV = false, PregameBoostersRV = false;
  int BoostersRVQuantity = 1, PregameBoostersRVQuantity = 1;
  void Describe(Fields&) override;

  std::vector<BoosterType> InGameBoosterTypes() const { return Types(Boosters); }
  std::vector<BoosterType> PregameBoosterTypes() const { return Types(PregameBoosters); }
  bool IsInGameBooster(BoosterType type) const { return IndexOf(type, Boosters) >= 0; }
  bool IsPregameBooster(BoosterType type) const { return IndexOf(type, PregameBoosters) >= 0; }
  // Each switch counts for its own kind alone. With the defaults Bigger is offered and Coffee
  // isn't, as Active is false. The unlock level plays no part here.
  bool IsOffered(BoosterType type) const { return (PreGameActive && IsPregameBooster(type)) || (Active && IsInGameBooster(type)); }

  // -1: the kind hasn't got this booster. A level that unlocks counts from 1.
  int InGameBoosterDuration(BoosterType type) const { return Find(InGameDuration, type, Boosters); }
  int PreGameBoosterDuration(BoosterType type) const { return Find(PreGameDuration, type, PregameBoosters); }
  int InGameBoosterUnlockStage(BoosterType type) const { return Find(Unlock, type, Boosters); }
  int PregameBoosterUnlockStage(BoosterType type) const { return Find(PregameUnlock, type, PregameBoosters); }
  int InGameBoosterPrice(BoosterType type) const { return Find(Price, type, Boosters); }
  int PregameBoosterPrice(BoosterType type) const { return Find(PregamePrice, type, PregameBoosters); }
  int InGameBoosterPurchaseQuantity(BoosterType type) const { return Find(Quantity, type, Boosters); }
  int PregameBoosterPurchaseQuantity(BoosterType type) const { return Find(PregameQuantity, type, PregameBoosters); }
  // A missing entry gives 1 here and not -1, so the result can't tell whether the booster is of
  // this kind.
  int InGameBoosterInitialQuantity(BoosterType type) const { return Find(InGameInitialQuantity, type, Boosters, 1); }
  int PregameBoosterInitialQuantity(BoosterType type) const { return Find(PreGameInitialQuantity, type, PregameBoosters, 1); }
  // A booster in both lists takes the in-game level. One in neither list falls through to the
  // pregame lookup and gives -1.
  int GetBoosterUnlockStage(BoosterType type) const {
    return IsInGameBooster(type) ? InGameBoosterUnlockStage(type) : PregameBoosterUnlockStage(type);
  }
  int InGameOrPreGameRVQuantity(bool pregameBooster) const { return pregameBooster ? PregameBoostersRVQuantity : BoostersRVQuantity; }
  // Whatever isn't a pregame booster gets the in-game quantity, even a type that is in neither
  // list.
  int InGameOrPreGameRVQuantity(BoosterType type) const { return InGameOrPreGameRVQuantity(IsPregameBooster(type)); }

private:
  using Names = std::vector<std::string>;
  static std::vector<BoosterType> Types(const Names&);  // an unknown name is told and gives None
  static int IndexOf(BoosterType, const Names&);
  static int Find(const std::vector<int>& values, BoosterType, const Names&, int otherwise = -1);
};

struct PregameConfig : RemoteConfig {
  int PregamePopupShowFromLevel = 0;  // counted from 1
  void Describe(Fields&) override;
};

}  // namespace game
