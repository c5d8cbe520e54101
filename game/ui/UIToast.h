#pragma once
#include "engine/ui/Text.h"
#include "game/ui/UIAnimator.h"

namespace game {
using namespace engine;

// A short message that comes and goes. Whoever touches anything or presses a key has seen it.
class UIToast : public UIComponent {
public:
  Task<> ShowAsync(std::string text, float duration, bool skipAnimation = false, Token token = {});
  void Hide(bool skipAnimation = false) { m_showHideAnimator->Hide(skipAnimation); }
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  Ref<Text> m_text;
  Ref<UIAnimator> m_showHideAnimator;
  int m_shownAt = 0;  // the frame: the key that closes a screen can also bring a message
};

}  // namespace game
