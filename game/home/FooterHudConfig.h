#pragma once
#include "game/publisher/RemoteConfig.h"

namespace game {

struct FooterHudConfig : RemoteConfig {
  bool ThreeButtonLayoutActive = false;
  int UnlockHolesLevel = 0, UnlockStoreLevel = 0;  // the first level with the tab, counted from 1; in the layout of three only
  void Describe(Fields& f) override { f(NAMED(ThreeButtonLayoutActive))(NAMED(UnlockHolesLevel))(NAMED(UnlockStoreLevel)); }
};

}  // namespace game
