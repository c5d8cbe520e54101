/*
 * Names the one field of a profile that is stored.
 */
#include "game/player/PlayerProfile.h"

namespace game {

void PlayerProfile::Describe(Fields& f) { f(NAMED(m_Name)); }

}  // namespace game
