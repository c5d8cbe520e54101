#pragma once
#include <map>

#include "game/player/PlayerProfileFactory.h"
#include "game/system/AddressablesService.h"

namespace game {

// Gives the made-up players their faces: by chance, by name, or by the index that a record keeps.
class PlayerProfilesProviderService : public Object, public virtual IService {
public:
  PlayerProfilesProviderService(Ptr<AddressablesService>, AssetReference factoryAssetReference);
  void Dispose() override;

  PlayerProfile GetLocalPlayerProfile() const;
  PlayerProfile GetProfileByName(const std::string& name);  // throws without one
  bool TryGetProfileByName(const std::string& name, PlayerProfile&);
  PlayerProfile GetProfileByIndex(int index) const;  // negative: the local player
  int GetProfileIndex(const PlayerProfile&) const;   // -1: he is no bot
  PlayerProfile GetRandomProfile();                  // none comes twice before all have come
  PlayerProfile GetRandomProfile(int& index, const std::vector<int>& excludeIndexes = {}) const;
  std::vector<PlayerProfile> GetRandomProfiles(int count, std::vector<int>& selectedIndexes,
                                               const std::vector<int>& excludeIndexes = {}) const;
  std::vector<PlayerProfile> GetAllProfiles() const;
  Ref<Sprite> GetDefaultProfilePicture() const;
  std::vector<Ref<Sprite>> GetAllProfileAvatars() const;
  Ref<Sprite> GetProfileAvatarByName(const std::string& avatarId) const;
  Ref<PlayerProfileFactory> Factory() const { return m_factory; }

private:
  std::vector<int> IndexesWithout(const std::vector<int>& excludeIndexes) const;  // all when none would be left
  // Takes one out, by chance: with a face that neither the player nor any of the others wears, while there is one.
  int Draw(std::vector<int>& indexes, const std::vector<int>& others) const;
  Ptr<AddressablesService> m_addressablesService;
  AssetReference m_factoryAssetReference;
  Ref<PlayerProfileFactory> m_factory;
  std::vector<int> m_profilePool;               // not drawn yet
  std::map<std::string, int> m_profileIndexes;  // by name, once asked for
};

}  // namespace game
