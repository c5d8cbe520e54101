#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Heard whenever its object comes in, as a screen does: in its first frame, for while a screen is made it is there for a moment.
class ScreenSound : public Component {
public:
  void Describe(Fields& fields) override { fields(NAMED(key))(NAMED(volume)); }

private:
  void OnEnabled() override { m_isDue = true; }
  void OnFrame() override;
  std::string key = "Whoosh";
  float volume = 0.5f;
  bool m_isDue = false;
};

}  // namespace game
