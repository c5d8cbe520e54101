#pragma once
#include "game/core/Singleton.h"

namespace game {

// Puts a banner under the match.
class BannerController : public SingletonMBNotDestroyable<BannerController> {
public:
  Event<bool> OnBannerShown;  // false: hidden
  bool IsBannerActive() const { return false; }

private:
  void OnInitialize() override {}
};

}  // namespace game
