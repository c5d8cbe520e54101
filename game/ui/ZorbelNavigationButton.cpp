/*
 * Switches a tab between its two looks. Either way the pictures are shown or hidden first, then
 * any tween still scaling the icon is stopped, so that it can't write over the new size. Without
 * an icon the scaling is left out.
 */
#include "game/ui/ZorbelNavigationButton.h"

#include "engine/motion/Tween.h"

namespace game {

void ZorbelNavigationButton::ShowPictures(bool shown) {
  for (const Ref<Image>& picture : {icon, activeState})
    if (picture) picture->SetEnabled(shown);
}

void ZorbelNavigationButton::ShowActive(bool animated) {
  ShowPictures(true);
  if (icon) {
    Tween::KillAll(*icon->transform);
    const Vec3 scale(activeIconScale, activeIconScale, 1);
    // On the unscaled clock the icon grows even while the game is paused.
    if (animated)
      Tween::To(ScaleOf(*icon->transform), scale, scaleDuration, {.clock = Clock::Unscaled});
    else
      icon->transform->SetLocalScale(scale);
  }
  if (const Ref<LayoutElement> element = Get<LayoutElement>()) element->width.flexible = activeIconScale;
}

void ZorbelNavigationButton::ShowInactive() {
  ShowPictures(false);
  if (!icon) return;
  Tween::KillAll(*icon->transform);
  // Set although the icon is hidden: the next animated showing grows from here, from 0.8 to 1 with
  // the defaults.
  icon->transform->SetLocalScale({inactiveIconScale, inactiveIconScale, 1});
}

void ZorbelNavigationButton::Describe(Fields& fields) {
  fields(NAMED(icon))(NAMED(activeState))(NAMED(activeIconScale))(NAMED(inactiveIconScale))(NAMED(scaleDuration));
}

}  // namespace game
