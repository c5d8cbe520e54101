#pragma once
#include "engine/render/Sprite.h"
#include "game/levels/Registry.h"

namespace game {

class UniqueObjectRegistry;

// A kind of object that goals count, such as all cars of the police.
class UniqueObjectItem : public RegistryItem<UniqueObjectRegistry> {
public:
  Ref<engine::Sprite> m_sprite, m_particleSprite;
  bool m_overrideParticleSprite = false;
  Ref<engine::Sprite> Sprite() const { return m_sprite; }
  Ref<engine::Sprite> ParticleSprite() const { return m_overrideParticleSprite ? m_particleSprite : m_sprite; }
  std::string ToString() const;  // its id: "City-CarPolice"
  bool operator==(const UniqueObjectItem& other) const { return ToString() == other.ToString(); }
  void Describe(Fields&) override;
};

// Whether two references mean the same kind; so do two to none.
bool IsSameKind(const Ref<UniqueObjectItem>&, const Ref<UniqueObjectItem>&);

class UniqueObjectRegistry : public Registry<UniqueObjectItem> {
public:
  static Ref<UniqueObjectItem> Find(const std::string& id);  // in all registries below UniqueObjects/
};

}  // namespace game
