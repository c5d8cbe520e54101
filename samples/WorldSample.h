#pragma once
#include "engine/scene/Component.h"

namespace samples {
using namespace engine;

// A real match, as its world can look: each on a button.
class WorldSample : public Component {
public:
  void ShowBend(), ShowPlain(), ShowWarm(), ShowOld(), ShowPoster();
  void ShowVeryLow(), ShowLow(), ShowMedium(), ShowHigh();  // qualities
  void Describe(Fields&) override;
};

}  // namespace samples
