#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Heard whenever its object comes in, as a screen does.
class ScreenSound : public Component {
public:
  void Describe(Fields& fields) override { fields(NAMED(key))(NAMED(volume)); }

private:
  void OnEnabled() override;
  std::string key = "Whoosh";
  float volume = 0.5f;
};

}  // namespace game
