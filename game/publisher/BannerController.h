#pragma once
#include "game/system/GameStateController.h"

namespace game {

// Has a banner stand below matches, and none at home.
class BannerController : public SingletonMBNotDestroyable<BannerController> {
public:
  static Event<bool>& OnBannerShown();  // and false when it goes, whoever hides it
  bool IsBannerActive() const { return m_isBannerActive; }

private:
  void OnEnabled() override { GameStateController::onGameStateChanged().Add(this, &BannerController::Check); }
  void OnDisabled() override { GameStateController::onGameStateChanged().Remove(this, &BannerController::Check); }
  void Check(Ref<GameStateController> sender, GameStateLegacy previousState);
  bool m_isBannerActive = false;
};

}  // namespace game
