#pragma once
#include <glm/glm.hpp>

namespace engine {

// What a mask lets through, as an OpenGL texture: one for each depth of masks in masks.
struct MaskPicture {
  static void Begin(int depth, glm::ivec2 size);  // what follows is drawn into its lower left part
  static unsigned Handle(int depth);
  static glm::ivec2 Size(int depth);  // of the whole texture
};

}  // namespace engine
