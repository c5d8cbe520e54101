/*
 * Groups settings that have usable defaults, so the code can read them before, or without, any
 * remote values. Each struct passes its fields to the visitor in Describe.
 */
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "game/publisher/RemoteConfig.h"

namespace game {

struct FTUEConfig : RemoteConfig {  // the first-time experience
  enum class DisablableSystems { IAP_CrazyPack, IAP_NoAds, RV_TrySkin_Offer, RV_SpecialMap_Offer, PowerUp, LiveEvents };
  bool AutoStartInFirstGame = true;
  std::vector<std::string> FirstStages;
  int StartBigGamesCount = 0;
  std::vector<std::string> DisableSystemsDuringFTUE;
  int ShowFSOnLoseFromLevel = 0;
  // Compares the enumerator's name with the listed strings exactly. With the list {"PowerUp"},
  // PowerUp gives true and LiveEvents false; an empty list disables nothing.
  bool IsSystemDisabledDuringFTUE(DisablableSystems system) const {
    return std::find(DisableSystemsDuringFTUE.begin(), DisableSystemsDuringFTUE.end(), EnumName(system)) != DisableSystemsDuringFTUE.end();
  }
  void Describe(Fields& f) override {
    f(NAMED(AutoStartInFirstGame))(NAMED(FirstStages))(NAMED(StartBigGamesCount))(NAMED(DisableSystemsDuringFTUE));
    f(NAMED(ShowFSOnLoseFromLevel));
  }
};

struct LocalizationRemoteConfig : RemoteConfig {
  std::vector<std::string> EnabledLanguages{"English"};
  void Describe(Fields& f) override { f(NAMED(EnabledLanguages)); }
};

}  // namespace game
