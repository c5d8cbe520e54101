/*
 * Shapes the on-screen joystick from remote configuration, then shows or hides it through image
 * alpha and the object's active flag. OnStarted copies the settings and ends in Show; Show and
 * Hide both reset the stick's state, though Show leaves a joystick that is already active alone.
 */
#include "game/hud/JoystickHUD.h"

#include "engine/ui/Image.h"
#include "game/hud/HudConfigs.h"
#include "game/system/ABTestLoader.h"

namespace game {

Ref<Joystick> JoystickHUD::GetJoystickInstance() {
  if (!m_sensitiveJoystick) m_sensitiveJoystick = Get<Joystick>();
  return m_sensitiveJoystick;
}

void JoystickHUD::OnStarted() {
  const Ptr<JoystickConfig> config = ABTestLoader::GetRemoteConfig<JoystickConfig>();
  Joystick& joystick = *GetJoystickInstance();
  joystick.moveBase = config->moveBase;
  joystick.snapToFinger = config->snapToFinger;
  joystick.hideOnRelease = config->hideOnRelease;
  joystick.movementRange = float(config->MovementRange());
  RectTransform& base = joystick.base->Rectangle();
  const Vec2 place(config->xPosition, config->yPosition);
  base.SetAnchorMin(place);
  base.SetAnchorMax(place);
  base.SetAnchoredPosition(Vec2(0));
  base.SetSizeDelta(Vec2(config->BaseSize()));
  joystick.stick->Rectangle().SetSizeDelta(Vec2(config->StickSize()));
  joystick.Recalculate();
  Show();
}

void JoystickHUD::Show() {
  if (!object->IsActiveSelf()) GetJoystickInstance()->ResetState();  // else a finger may steer already
  ApplyVisuals(ABTestLoader::GetRemoteConfig<JoystickConfig>()->joystickTransparency);
  object->SetActive(true);
}

void JoystickHUD::Hide() {
  ApplyVisuals(0);
  GetJoystickInstance()->ResetState();
  object->SetActive(false);
}

// The value is written as alpha, so 0 is invisible and 1 opaque. Show calls this before it
// activates the object, so the search must take in inactive images too.
void JoystickHUD::ApplyVisuals(float transparency) {
  for (const Ref<Image>& image : object->GetAllBelow<Image>(true)) image->color.a = transparency;
}

}  // namespace game
