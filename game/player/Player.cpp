/*
 * Registers the player classes under fixed text names. Content refers to them by these names, so a
 * renamed class must keep its old text here.
 */
#include "game/player/Player.h"

#include "engine/scene/Type.h"
#include "game/player/CountryCodeProvider.h"
#include "game/player/ImprovedFakeMultiplayerController.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProfileFactory.h"
#include "game/player/PlayerProfileService.h"
#include "game/player/PlayerProfileView.h"
#include "game/player/PlayerProfilesProviderService.h"

namespace game {

// Has to run before content that names one of these classes is loaded; a new class of this kind
// needs its own line.
void RegisterPlayer() {
  Register<CountryCodeProvider>("CountryCodeProvider");
  Register<MainPlayerProfileService>("MainPlayerProfileService");
  Register<PlayerData>("PlayerData");
  Register<PlayerProfileFactory>("PlayerProfileFactory");
  Register<PlayerProfilesProviderService>("PlayerProfilesProviderService");
  Register<PlayerProfileView>("PlayerProfileView");
  Register<ProfilePictureData>("ProfilePictureData");
  Register<ImprovedSenseOfMultiplayerConfig>("ImprovedSenseOfMultiplayerConfig");
  Register<ImprovedFakeMultiplayerController>("ImprovedFakeMultiplayerController");
}

}  // namespace game
