/*
 * A popup that answers the back button with None and uses its opening and closing hooks to handle
 * the banner.
 */
#pragma once
#include "game/ui/UIScreen.h"

namespace game {

// What TakeABreakService shows.
class TakeABreakScreen : public UIPopup {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::None; }

private:
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  bool m_restoreBannerOnClose = false;
};

}  // namespace game
