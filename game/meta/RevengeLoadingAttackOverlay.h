#pragma once
#include <functional>

#include "engine/motion/TweenAnimation.h"
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

class PlayerProfileView;

class RevengeLoadingAttackOverlay : public UIComponent {  // on the curtain before an attack level
public:
  void FadeOut(std::function<void()> onComplete);
  void Describe(Fields&) override;

private:
  void OnCreated() override;  // its first picture names him already
  Ref<TweenAnimation> m_fadeOutAnimation;
  Ref<PlayerProfileView> m_opponentProfileView;
};

}  // namespace game
