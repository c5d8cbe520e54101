#pragma once
#include <cstddef>
#include <cstdlib>
#include <memory>
#include <string>

namespace engine {

// What a picture's file holds: four bytes a pixel, rows from the bottom up, already multiplied by their alpha.
struct PictureFile {
  struct Free {
    void operator()(std::byte* texels) const { std::free(texels); }
  };
  int width = 0, height = 0;
  std::unique_ptr<std::byte[], Free> texels;

  static PictureFile Read(const std::string& path);
  // Another thread can decode it meanwhile, and Read takes it then: a large one takes as long as several frames.
  static void ReadAhead(const std::string& path);
  static bool IsReady(const std::string& path);  // false also: nobody decodes it
};

}  // namespace engine
