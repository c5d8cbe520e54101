#pragma once
#include "engine/scene/Asset.h"
#include "game/core/PseudoPool.h"
#include "game/player/PlayerProfile.h"

namespace game {

class ProfilePictureData : public Asset {
public:
  Ref<Sprite> m_DefaultPlayerPP;
  std::vector<Ref<Sprite>> m_ProfilePictures, m_profileAvatars;  // all of them; those that a player may choose
  std::vector<Color> m_frameColors;
  Color m_defaultFrameColor{1, 1, 1, 1};
  Ref<Sprite> GetProfileAvatarByName(const std::string& avatarId) const;  // none: there is no such one
  void Describe(Fields&) override;
};

struct PlayerProfileFactoryBotItem {
  std::string m_Name;
  Ref<Sprite> m_ProfilePicture, m_Flag;
  Color m_FrameColor{1, 1, 1, 1};
  PlayerProfile Profile() const { return {m_Name, m_ProfilePicture, m_Flag, m_FrameColor}; }
  void Describe(Fields&);
};

// All players that the game makes up. A bot's index is stored, so new ones go to the end.
class PlayerProfileFactory : public Asset {
public:
  Ref<PseudoPool> m_PseudoPool;
  std::vector<Ref<Sprite>> m_Flags;
  Ref<ProfilePictureData> m_ProfilePictureData;
  std::vector<PlayerProfileFactoryBotItem> m_Profiles;
  std::string GetRandomName() const { return m_PseudoPool->GetRandomString(1, -1); }
  void Describe(Fields&) override;
};

}  // namespace game
