/*
 * Looks up booster settings kept as parallel lists: a booster's place in a list of names picks its
 * number from a list of values.
 */
#include "game/economy/BoostersConfig.h"

#include <algorithm>

#include "game/core/LogChannels.h"

namespace game {

void BoostersConfig::Describe(Fields& f) {
  f(NAMED(Active))(NAMED(PreGameActive))(NAMED(HardLevelsActive))(NAMED(HideStartBig))(NAMED(Boosters))(NAMED(Unlock))(NAMED(Price));
  f(NAMED(Quantity))(NAMED(PregameBoosters))(NAMED(PregameUnlock))(NAMED(PregamePrice))(NAMED(PregameQuantity));
  f(NAMED(InGameInitialQuantity))(NAMED(PreGameInitialQuantity))(NAMED(InGameDuration))(NAMED(PreGameDuration));
  f(NAMED(BoostersRV))(NAMED(PregameBoostersRV))(NAMED(BoostersRVQuantity))(NAMED(PregameBoostersRVQuantity));
}

// An unknown name still takes a place, so the result is as long as the names and its indices fit
// the value lists.
std::vector<BoosterType> BoostersConfig::Types(const Names& names) {
  std::vector<BoosterType> types;
  for (const std::string& name : names) {
    BoosterType type = BoosterType::None;
    if (!TryParseEnum(name, type)) LogChannels::RemoteConfig.LogError("There is no booster \"" + name + "\"");
    types.push_back(type);
  }
  return types;
}

int BoostersConfig::IndexOf(BoosterType type, const Names& names) {
  const auto found = std::find(names.begin(), names.end(), EnumName(type));
  return found == names.end() ? -1 : int(found - names.begin());
}

// With the default lists, Magnet stands at place 1 of Boosters, so its Unlock is 5. A missing name
// or a value list that is too short gives otherwise instead of a read past the end.
int BoostersConfig::Find(const std::vector<int>& values, BoosterType type, const Names& names, int otherwise) {
  const int index = IndexOf(type, names);
  return index >= 0 && index < int(values.size()) ? values[index] : otherwise;
}

void PregameConfig::Describe(Fields& f) { f(NAMED(PregamePopupShowFromLevel)); }

}  // namespace game
