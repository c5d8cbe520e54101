#pragma once
#include <cstdint>
#include <filesystem>
#include <vector>

namespace engine {

// Red, green, blue and opacity in each pixel, the lowest row first.
void SavePng(const std::filesystem::path& file, const std::vector<uint32_t>& pixels, int width);

}  // namespace engine
