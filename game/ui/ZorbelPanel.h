#pragma once
#include "engine/motion/Sequence.h"

namespace game {
using namespace engine;

// Pops in with a fading bounce whenever it is enabled.
class ZorbelPanel : public Component {
public:
  void TweenToScale();
  void OnEnabled() override { TweenToScale(); }
  void OnDisabled() override;

private:
  Ptr<Sequence> m_sizeTweenChain;
};

}  // namespace game
