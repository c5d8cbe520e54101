#include "engine/render/PictureFile.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <chrono>
#include <cstdint>
#include <cstring>
#include <future>
#include <new>

#include "engine/base/Log.h"

namespace engine {

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

static void MultiplyByAlpha(uint8_t* pixel) {
  for (int i = 0; i < 3; ++i) pixel[i] = uint8_t((pixel[i] * pixel[3] + 127) / 255);
}

static PictureFile Decode(const std::string& path) {
  const Surface file(IMG_Load(path.c_str()), SDL_FreeSurface);
  const Surface surface(file ? SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
  if (!surface) throw Error(path + ": " + SDL_GetError());
  const size_t rowSize = size_t(surface->w) * 4;
  PictureFile picture;
  picture.width = surface->w;
  picture.height = surface->h;
  picture.texels.reset(static_cast<std::byte*>(std::malloc(rowSize * surface->h)));
  if (!picture.texels) throw std::bad_alloc();
  for (int y = 0; y < surface->h; ++y)  // the file's first row is the highest
    std::memcpy(&picture.texels[rowSize * (surface->h - 1 - y)], static_cast<uint8_t*>(surface->pixels) + y * surface->pitch, rowSize);
  for (size_t i = 0; i < rowSize * surface->h; i += 4) MultiplyByAlpha(reinterpret_cast<uint8_t*>(&picture.texels[i]));
  return picture;
}

static std::string s_path;  // what another thread decodes
static std::future<PictureFile> s_ahead;

void PictureFile::ReadAhead(const std::string& path) {
  if (s_path == path) return;
  IMG_Init(IMG_INIT_PNG);  // here, since it isn't made for two threads
  s_path = path;
  s_ahead = std::async(std::launch::async, Decode, path);
}

bool PictureFile::IsReady(const std::string& path) {
  return s_path == path && s_ahead.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

PictureFile PictureFile::Read(const std::string& path) {
  if (s_path != path) return Decode(path);
  s_path.clear();
  return s_ahead.get();
}

}  // namespace engine
