#include "engine/render/GlassMap.h"

#include <epoxy/gl.h>

namespace engine {

void GlassMap::Make(glm::ivec2 size) {
  if (m_texture) glDeleteTextures(1, &m_texture);
  if (!m_frame) glGenFramebuffers(1, &m_frame);
  m_size = size;
  glGenTextures(1, &m_texture);
  glBindTexture(GL_TEXTURE_2D, m_texture);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, size.x, size.y);
  for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_texture, 0);
  const unsigned none = GL_NONE;
  glDrawBuffers(1, &none);
}

void GlassMap::Begin(Rect area) {
  const glm::ivec2 size(area.x + area.width, area.y + area.height);  // its pixels lie where the picture's do
  if (m_size != size) Make(size);
  glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
  glViewport(int(area.x), int(area.y), int(area.width), int(area.height));
  glClear(GL_DEPTH_BUFFER_BIT);
}

void GlassMap::Bind() const {
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, m_texture);
  glActiveTexture(GL_TEXTURE0);
}

}  // namespace engine
