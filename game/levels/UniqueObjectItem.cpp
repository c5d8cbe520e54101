#include "game/levels/UniqueObjectItem.h"

namespace game {

void UniqueObjectItem::Describe(Fields& f) { f(NAMED(m_sprite))(NAMED(m_overrideParticleSprite))(NAMED(m_particleSprite)); }

}  // namespace game
