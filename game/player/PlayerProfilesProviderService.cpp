/*
 * Supplies the profiles of the local player and of the bots listed in a factory asset, which the
 * constructor loads and Dispose releases. Bots are found by name or index, or drawn by chance
 * through Draw, which prefers pictures that aren't in use yet. The methods of PlayerProfile are
 * here too, because a profile that was stored with its name alone gets its picture, flag and color
 * from this service on first use.
 */
#include "game/player/PlayerProfilesProviderService.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/player/ImprovedFakeMultiplayerController.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProfileService.h"

namespace game {

using Service = PlayerProfilesProviderService;

// ---- A profile that knows only its name

static PlayerProfile BotOf(const PlayerProfile& profile) {
  // Stays empty when there is no service or no bot of that name. Callers read the plain fields of
  // the result; its methods would come back here and, for an unknown name, never end.
  PlayerProfile bot;
  if (const auto provider = ServiceLocator::FindGlobal<Service>()) provider->TryGetProfileByName(profile.m_Name, bot);
  return bot;
}

Ref<Sprite> PlayerProfile::m_ProfilePicture() const {
  // Only a result that was found is kept, so a profile asked too early finds its picture on a
  // later call.
  if (!m_profilePicture) m_profilePicture = BotOf(*this).m_profilePicture;
  return m_profilePicture;
}

Ref<Sprite> PlayerProfile::m_Flag() const {
  if (!m_flag) m_flag = BotOf(*this).m_flag;
  return m_flag;
}

Color PlayerProfile::m_FrameColor() const {
  if (!m_frameColor) m_frameColor = BotOf(*this).m_frameColor;
  // White until a color is known.
  return m_frameColor.value_or(Color(1, 1, 1, 1));
}

// ---- The provider

Service::PlayerProfilesProviderService(Ptr<AddressablesService> addressablesService, AssetReference factoryAssetReference)
    : m_addressablesService(std::move(addressablesService)), m_factoryAssetReference(std::move(factoryAssetReference)) {
  // Loaded at once, as the other methods use m_factory without checking it.
  m_factory = m_addressablesService->LoadAssetSync<PlayerProfileFactory>(m_factoryAssetReference);
}

void Service::Dispose() {
  // Released only if it was loaded; with m_factory cleared, a second call does nothing.
  if (m_factory) m_addressablesService->UnloadAsset(m_factoryAssetReference);
  m_factory = nullptr;
}

PlayerProfile Service::GetLocalPlayerProfile() const {
  const Ptr<MainPlayerProfileService> player = ServiceLocator::Global()->Get<MainPlayerProfileService>();
  const std::string avatarId = player->Avatar();
  Ref<Sprite> picture = GetDefaultProfilePicture();
  // The default picture stays for an unknown avatar. A warning is logged only if the player had
  // chosen one, not for an empty id or the default's name.
  if (const Ref<Sprite> avatar = GetProfileAvatarByName(avatarId))
    picture = avatar;
  else if (!avatarId.empty() && avatarId != PlayerData::DEFAULT_AVATAR)
    LogChannels::PlayerProfile.LogWarning("PlayerProfileFactory: Avatar " + avatarId + " not found, using default profile picture.");
  // Without the controller the player has no flag.
  const Ref<ImprovedFakeMultiplayerController> country = ImprovedFakeMultiplayerController::Instance();
  return {player->ShownName(), picture, country ? country->PlayerFlag() : Ref<Sprite>(),
          m_factory->m_ProfilePictureData->m_defaultFrameColor};
}

// The index by name is built on the first call. Of several bots with one name the first is kept
// and the others are logged. When nothing is found, profile stays untouched, which BotOf relies
// on.
bool Service::TryGetProfileByName(const std::string& name, PlayerProfile& profile) {
  const std::vector<PlayerProfileFactoryBotItem>& bots = m_factory->m_Profiles;
  if (m_profileIndexes.empty())
    for (int i = 0; i < int(bots.size()); ++i)
      if (!m_profileIndexes.emplace(bots[i].m_Name, i).second)
        LogChannels::PlayerProfile.LogError("Duplicate profile name found: " + bots[i].m_Name +
                                            ". Please ensure all profile names are unique.");
  const auto found = m_profileIndexes.find(name);
  if (found == m_profileIndexes.end()) return false;
  profile = bots[found->second].Profile();
  return true;
}

PlayerProfile Service::GetProfileByName(const std::string& name) {
  PlayerProfile profile;
  if (!TryGetProfileByName(name, profile)) throw Error("Player Profile not found: " + name);
  return profile;
}

// A negative index stands for the local player, which fits the -1 that GetProfileIndex gives for a
// name that isn't a bot's. An index that is too high is logged and gives the first bot.
PlayerProfile Service::GetProfileByIndex(int index) const {
  if (index < 0) return GetLocalPlayerProfile();
  if (index < int(m_factory->m_Profiles.size())) return m_factory->m_Profiles[index].Profile();
  LogChannels::PlayerProfile.LogError(Format("Invalid index {0}!", index));
  return m_factory->m_Profiles.at(0).Profile();
}

int Service::GetProfileIndex(const PlayerProfile& profile) const {
  const std::vector<PlayerProfileFactoryBotItem>& bots = m_factory->m_Profiles;
  const auto found = std::find_if(bots.begin(), bots.end(), [&](const auto& bot) { return bot.m_Name == profile.m_Name; });
  return found == bots.end() ? -1 : int(found - bots.begin());
}

std::vector<PlayerProfile> Service::GetAllProfiles() const {
  std::vector<PlayerProfile> profiles;
  for (const PlayerProfileFactoryBotItem& bot : m_factory->m_Profiles) profiles.push_back(bot.Profile());
  return profiles;
}

// ---- By chance

std::vector<int> Service::IndexesWithout(const std::vector<int>& excludeIndexes) const {
  std::vector<int> indexes;
  for (int i = 0; i < int(m_factory->m_Profiles.size()); ++i)
    if (std::find(excludeIndexes.begin(), excludeIndexes.end(), i) == excludeIndexes.end()) indexes.push_back(i);
  // If everyone is excluded, the exclusions are dropped: of three bots without 0, 1 and 2, all
  // three come back. The inner call excludes nothing, so it can't repeat itself.
  return indexes.empty() && !excludeIndexes.empty() ? IndexesWithout({}) : indexes;
}

// Picks one of indexes and removes it there, so the caller's list shrinks until it is refilled.
// indexes must not be empty.
int Service::Draw(std::vector<int>& indexes, const std::vector<int>& others) const {
  const std::vector<PlayerProfileFactoryBotItem>& bots = m_factory->m_Profiles;
  const bool hasPlayer = bool(ServiceLocator::FindGlobal<MainPlayerProfileService>());
  // Pictures that are taken: the local player's, then those of the others. If bots 2 and 7 share a
  // picture and 2 is among the others, 7 is passed over while another choice remains.
  std::vector<Ref<Sprite>> worn{hasPlayer ? GetLocalPlayerProfile().m_profilePicture : Ref<Sprite>()};
  for (const int other : others) worn.push_back(bots.at(other).m_ProfilePicture);
  std::vector<int> choice;
  for (const int index : indexes)
    if (std::find(worn.begin(), worn.end(), bots.at(index).m_ProfilePicture) == worn.end()) choice.push_back(index);
  // Better a repeated picture than none at all.
  if (choice.empty()) choice = indexes;
  const int index = choice.at(Random::Range(0, int(choice.size())));
  std::erase(indexes, index);
  return index;
}

PlayerProfile Service::GetRandomProfile() {
  // The pool lasts between calls, so each bot comes up once before any returns.
  if (m_profilePool.empty()) m_profilePool = IndexesWithout({});
  return m_factory->m_Profiles[Draw(m_profilePool, {})].Profile();
}

PlayerProfile Service::GetRandomProfile(int& index, const std::vector<int>& excludeIndexes) const {
  std::vector<int> indexes = IndexesWithout(excludeIndexes);
  index = Draw(indexes, excludeIndexes);
  return m_factory->m_Profiles[index].Profile();
}

std::vector<PlayerProfile> Service::GetRandomProfiles(int count, std::vector<int>& selectedIndexes,
                                                      const std::vector<int>& excludeIndexes) const {
  // With 10 bots, 4 excluded and 8 wanted, 6 are available: the first six draws all differ, then
  // the list is refilled and two of them appear again.
  const int available = int(m_factory->m_Profiles.size()) - int(excludeIndexes.size());
  if (available < count)
    LogChannels::PlayerProfile.LogWarning(
        Format("Not enough profiles to choose from. Requested: {0}, Available: {1}.\n"
               "The remaining profiles will be filled with duplicates.",
               count, available));
  std::vector<PlayerProfile> profiles;
  std::vector<int> indexes, others = excludeIndexes;
  for (int i = 0; i < count; ++i) {
    if (indexes.empty()) indexes = IndexesWithout(excludeIndexes);
    // Each drawn bot joins the others, so the next draw also avoids its picture. The caller's
    // selectedIndexes is added to, not cleared first.
    others.push_back(Draw(indexes, others));
    selectedIndexes.push_back(others.back());
    profiles.push_back(m_factory->m_Profiles[selectedIndexes.back()].Profile());
  }
  return profiles;
}

// ---- Pictures

Ref<Sprite> Service::GetDefaultProfilePicture() const { return m_factory->m_ProfilePictureData->m_DefaultPlayerPP; }
std::vector<Ref<Sprite>> Service::GetAllProfileAvatars() const { return m_factory->m_ProfilePictureData->m_profileAvatars; }
Ref<Sprite> Service::GetProfileAvatarByName(const std::string& avatarId) const {
  return m_factory->m_ProfilePictureData->GetProfileAvatarByName(avatarId);
}

}  // namespace game
