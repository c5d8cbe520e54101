#include "game/feel/ScreenSound.h"

#include "game/feel/SoundManager.h"

namespace game {

void ScreenSound::OnEnabled() { SoundManager::PlaySound(key, volume); }

}  // namespace game
