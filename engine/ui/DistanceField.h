#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// How far each pixel is from the edge of a drawn shape: 128 on it, 255 at spread pixels inside, 0 at as many outside.
// The result has so many pixels more on each side.
std::vector<uint8_t> DistanceField(const std::vector<uint8_t>& coverage, glm::ivec2 size, int spread);

}  // namespace engine
