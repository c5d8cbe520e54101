#pragma once
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

class UIAnimator;

// Shows its animator for a moment, however often it is asked meanwhile.
class UIAutoHideAnimator : public Component {
public:
  void Show();
  void Hide();
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnFrame() override;
  Ref<UIAnimator> m_animator;
  float m_minimumDuration = 0.15f;  // of the game's time
  double m_lastShowTime = 0;
  bool m_visible = false;
};

}  // namespace game
