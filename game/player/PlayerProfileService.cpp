/*
 * Passes the local player's name and picture on to PlayerData and keeps no copy. The setters
 * change memory only; Save stores the change and tells the listeners.
 */
#include "game/player/PlayerProfileService.h"

#include "game/player/PlayerData.h"
#include "game/system/LocalizationService.h"

namespace game {

using Service = MainPlayerProfileService;

std::string Service::Name() const { return PlayerData::Instance()->Pseudo; }
// "Player" is translated only while NameChanged is false, so someone who deliberately chose that
// name sees it unchanged.
std::string Service::ShownName() const {
  return NameChanged() || Name() != PlayerData::DEFAULT_PLAYER_NAME ? Name() : LocalizationService::Text("TXT_PLAYER_NAME");
}
std::string Service::Avatar() const { return PlayerData::Instance()->Avatar; }
bool Service::NameChanged() const { return PlayerData::Instance()->NameChanged; }
bool Service::AvatarChanged() const { return PlayerData::Instance()->AvatarChanged; }
void Service::SetName(std::string name) { PlayerData::Instance()->Pseudo = std::move(name); }
void Service::SetAvatar(std::string avatar) { PlayerData::Instance()->Avatar = std::move(avatar); }
void Service::SetNameChanged(bool changed) { PlayerData::Instance()->NameChanged = changed; }
void Service::SetAvatarChanged(bool changed) { PlayerData::Instance()->AvatarChanged = changed; }

// Stored before the event is raised, so listeners run when the new values are already saved.
void Service::Save() {
  PlayerData::Instance()->SaveData();
  ProfileChanged.Raise();
}

}  // namespace game
