#pragma once

namespace engine {

void NameAnimatedProperties();  // for the frame loop: what clips and templates may move on a canvas

}  // namespace engine
