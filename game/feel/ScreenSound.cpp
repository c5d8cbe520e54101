/*
 * Plays its key once, in the first frame after being enabled.
 */
#include "game/feel/ScreenSound.h"

#include "game/feel/SoundManager.h"

namespace game {

void ScreenSound::OnFrame() {
  if (std::exchange(m_isDue, false)) SoundManager::PlaySound(key, volume);
}

}  // namespace game
