#pragma once
#include "engine/ui/Graphic.h"

namespace game {
using namespace engine;

// Nothing to see, but every touch in its rectangle ends here.
class EmptyGraphic : public Graphic {};

}  // namespace game
