#include "game/ui/Ui.h"

#include "game/ui/UIAnimations.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIAutoHideAnimator.h"

namespace game {

void RegisterUi() {
  Register<UIAnimator>("Quenzo.UI.Animation.UIAnimator");
  Register<UIMoveAnimation>("Quenzo.UI.Animation.UIMoveAnimation");
  Register<UIRotateAnimation>("Quenzo.UI.Animation.UIRotateAnimation");
  Register<UIScaleAnimation>("Quenzo.UI.Animation.UIScaleAnimation");
  Register<UISizeAnimation>("Quenzo.UI.Animation.UISizeAnimation");
  Register<UIFadeAnimation>("Quenzo.UI.Animation.UIFadeAnimation");
  Register<UIIdleAnimation>("Quenzo.UI.Animation.UIIdleAnimation");
  Register<UIAutoHideAnimator>("Quenzo.UI.Animation.UIAutoHideAnimator");
}

}  // namespace game
