#include "engine/ui/MaskPicture.h"

#include <epoxy/gl.h>

#include <vector>

namespace engine {

namespace {
struct Picture {
  unsigned texture = 0, frame = 0;
  glm::ivec2 size{0};
};
}  // namespace

static Picture& At(int depth) {  // for as long as the window is open
  static std::vector<Picture> s_pictures;
  if (s_pictures.size() <= size_t(depth)) s_pictures.resize(depth + 1);
  return s_pictures[depth];
}

unsigned MaskPicture::Handle(int depth) { return At(depth).texture; }
glm::ivec2 MaskPicture::Size(int depth) { return At(depth).size; }

void MaskPicture::Begin(int depth, glm::ivec2 size) {
  Picture& picture = At(depth);
  if (!picture.texture) {
    glGenTextures(1, &picture.texture);
    glGenFramebuffers(1, &picture.frame);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, picture.frame);
  if (size.x > picture.size.x || size.y > picture.size.y) {
    picture.size = glm::max(picture.size, size);
    glBindTexture(GL_TEXTURE_2D, picture.texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, picture.size.x, picture.size.y, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
    for (const unsigned filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const unsigned axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
  }
  glViewport(0, 0, size.x, size.y);
  glEnable(GL_SCISSOR_TEST);
  glScissor(0, 0, size.x, size.y);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
}

}  // namespace engine
