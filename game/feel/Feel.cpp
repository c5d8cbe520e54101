#include "game/feel/Feel.h"

#include "game/feel/IQualityProfileSettingsService.h"
#include "game/feel/SoundManager.h"

namespace game {

void RegisterFeel() {
  Register<SoundManager>("SoundManager");
  Register<IQualityProfileSettingsService>("IQualityProfileSettingsService");
}

}  // namespace game
