#pragma once
#include "engine/render/Sprite.h"

namespace game {
using namespace engine;

// A kind of object that goals count, such as all cars of the police. Its file's name is its id: "goals/City-CarPolice".
class UniqueObjectItem : public Asset {
public:
  Ref<engine::Sprite> m_sprite, m_particleSprite;
  bool m_overrideParticleSprite = false;
  Ref<engine::Sprite> Sprite() const { return m_sprite; }
  Ref<engine::Sprite> ParticleSprite() const { return m_overrideParticleSprite ? m_particleSprite : m_sprite; }
  std::string ToString() const { return name; }
  void Describe(Fields&) override;

  static Ref<UniqueObjectItem> Find(const std::string& id);  // none: there is no such kind
};

}  // namespace game
