#pragma once
#include "engine/ui/Slider.h"
#include "game/core/TweenAnimationCollection.h"
#include "game/hud/MatchDecoration.h"
#include "game/meta/UISkinNotification.h"
#include "game/ui/MultiText.h"

namespace samples {
using namespace engine;

// Cards that come in row by row; whichever is tapped gives the page its name. A slider fills the road.
class SignsSample : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void Enter() { m_entrance->PlayTweensWithDelay(0.3f, 0.06f); }
  void Choose(const Ref<SceneObject>& card);
  Ref<game::MultiText> m_names;
  Ref<game::UISkinNotification> m_banner;
  Ref<game::TweenAnimationSequence> m_entrance;
  Ref<Slider> m_share;
  Ref<game::UIRawImageTextureOffsetAnim> m_road;
};

}  // namespace samples
