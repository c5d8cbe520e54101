#pragma once
#include "engine/render/VirtualCamera.h"

namespace samples {
using namespace engine;

// Shows the views of the virtual cameras below it, one after another.
class CameraTour : public Component {
public:
  float seconds = 8;  // for each
  void OnFrame() override;
  void Describe(Fields& fields) override { fields(NAMED(seconds)); }
};

}  // namespace samples
