#pragma once
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// Writes the smoothed frame time across the top of the screen.
class FPSDisplay : public Component {
public:
  void Describe(Fields& fields) override { fields(NAMED(m_text)); }

private:
  void OnFrame() override;
  Ref<Text> m_text;
  float deltaTime = 0;
};

}  // namespace game
