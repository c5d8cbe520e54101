#pragma once
#include "game/economy/CurrencyPin.h"
#include "game/economy/ResourceView.h"
#include "game/economy/RvButtonBase.h"
#include "game/publisher/NativeAdvController.h"
#include "game/ui/PushButton.h"
#include "game/ui/ToggleButton.h"

namespace samples {
using namespace engine;

// What a page of buttons does: the sky goes dark, a frog comes and goes, and coins are made by holding a button or watching a video.
class ButtonsSample : public UIComponent {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void Grow(), Pay(int coins);
  Ref<game::ToggleButton> m_night, m_frog;
  Ref<SceneObject> m_dark, m_frogFace;
  Ref<game::ButtonHold> m_hold;
  Ref<Slider> m_jar;
  Ref<game::CurrencyViewAnimated> m_coins;
  Ref<game::CurrencyPin> m_pin;
  Ref<game::RvButtonDecorator> m_video;
  Ref<Button> m_watch, m_offer;
  Ref<game::UISkinUnlock> m_hole;
};

}  // namespace samples
