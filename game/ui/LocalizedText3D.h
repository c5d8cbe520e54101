#pragma once
#include "engine/ui/LocalizedText.h"

namespace game {
using namespace engine;

// Writes the text of models beside it.
class LocalizedText3D : public LocalizedText {
  void Write(std::string text) override;
};

}  // namespace game
