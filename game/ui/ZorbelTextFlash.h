#pragma once
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// Lets the text beside it breathe.
class ZorbelTextFlash : public UIComponent {
public:
  float alphaChangePerFrame = 0.01f, startAlpha = 0;
  bool startFadingIn = true;
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  Ref<Text> m_text;
  bool m_fadeIn = true;
  float m_textAlpha = 0;
};

}  // namespace game
