/*
 * Looks up avatars by name and lists the fields of the assets that define pictures, frame colors
 * and bots.
 */
#include "game/player/PlayerProfileFactory.h"

namespace game {

// The first avatar with that name wins. An empty id finds nothing, even if a sprite has no name.
Ref<Sprite> ProfilePictureData::GetProfileAvatarByName(const std::string& avatarId) const {
  for (const Ref<Sprite>& avatar : m_profileAvatars)
    if (avatar && avatar->name == avatarId && !avatarId.empty()) return avatar;
  return nullptr;
}

void ProfilePictureData::Describe(Fields& f) {
  f(NAMED(m_DefaultPlayerPP))(NAMED(m_ProfilePictures))(NAMED(m_profileAvatars))(NAMED(m_frameColors))(NAMED(m_defaultFrameColor));
}

void PlayerProfileFactory::Describe(Fields& f) { f(NAMED(m_PseudoPool))(NAMED(m_Flags))(NAMED(m_ProfilePictureData))(NAMED(m_Profiles)); }

void PlayerProfileFactoryBotItem::Describe(Fields& f) { f(NAMED(m_Name))(NAMED(m_ProfilePicture))(NAMED(m_Flag))(NAMED(m_FrameColor)); }

}  // namespace game
