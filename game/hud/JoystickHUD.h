#pragma once
#include "engine/ui/Joystick.h"
#include "game/hud/BaseGameHud.h"

namespace game {

// The joystick under the player's thumb, as remote configuration shapes it.
class JoystickHUD : public Component, public IHudElement {
public:
  void EnableJoystickInstance(bool enable) { object->SetActive(enable); }
  Ref<Joystick> GetJoystickInstance();
  void Show() override;
  void Hide() override;
  void ApplyVisuals(float transparency);
  void OnStarted() override;

private:
  Ref<Joystick> m_sensitiveJoystick;
};

}  // namespace game
