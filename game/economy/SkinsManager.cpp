#include "game/economy/SkinsManager.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/device/Preferences.h"
#include "game/core/BinaryPrefs.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/EconomyConfigs.h"
#include "game/economy/StarRoadConfig.h"
#include "game/player/PlayerData.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/HomeConfigs.h"

namespace game {

static constexpr const char* RandomUnlocksKey = "Quenzo.Opti.StarRoad.randomUnlocks";

template <class F> static Ref<SkinParameters> FindSkin(const SkinsManager::List& skins, F fits) {
  for (const Ref<SkinParameters>& skin : skins)
    if (skin && fits(*skin)) return skin;
  return nullptr;
}

static bool Contains(const SkinsManager::List& skins, const Ref<SkinParameters>& skin) {
  return std::find(skins.begin(), skins.end(), skin) != skins.end();
}

void SkinsManager::Describe(Fields& fields) { fields(NAMED(m_skins))(NAMED(m_initialSkins)); }
void SkinsManager::OnInitialize() { currentSkinIndex = PlayerData::Instance()->Skin; }
StarRoadConfig& SkinsManager::Config() const { return *ABTestLoader::GetRemoteConfig<StarRoadConfig>(); }
int SkinsManager::RandomUnlocks() const { return Preferences::GetInt(RandomUnlocksKey); }
void SkinsManager::SetRandomUnlocks(int count) { Preferences::Set(RandomUnlocksKey, count); }

// ---- Start

void SkinsManager::InitBrindle() {
  if (m_skins.empty()) return LogChannels::Default.LogError("There are no skins");
  HandleInitialSkin();
  if (ABTestLoader::GetRemoteConfig<SagaMapConfig>()->EnableSkinRewards)
    for (const Ptr<SkinUnlockConfig>& config : ABTestLoader::GetRemoteMultiInstanceConfig<SkinUnlockConfig>())
      if (!config->SkinId.empty() && config->UnlockLevel >= 1) m_skinUnlockConfigsById[config->SkinId] = config;
  RetrieveUnlockableSkins();
}

Ref<SkinParameters> SkinsManager::GetInitialSkinParams() const {
  const size_t index = ABTestLoader::GetRemoteConfig<InitialHoleSkinConfig>()->InitialSkin;
  if (index < m_initialSkins.size()) return m_initialSkins[index];
  if (!m_initialSkins.empty()) LogChannels::RemoteConfig.LogError("There is no initial skin " + std::to_string(index));
  return m_initialSkins.empty() ? m_skins.front() : m_initialSkins.front();
}

void SkinsManager::HandleInitialSkin() {
  const Ref<SkinParameters> initial = GetInitialSkinParams();
  std::vector<CharacterV2Data>& characters = Config().Characters().value;
  if (!characters.empty()) characters.erase(characters.begin());
  std::erase_if(characters, [&](const CharacterV2Data& character) { return character.characterId == initial->id; });
  characters.insert(characters.begin(), {initial->id, SkinCategory::Classic});

  m_skins.erase(m_skins.begin());
  std::erase(m_skins, initial);
  m_skins.insert(m_skins.begin(), initial);

  const Ref<PlayerData> player = PlayerData::Instance();
  player->SetCharacterUnlocked(initial->id);
  const std::string selected = GetCurrentSelectedSkin()->id;
  if (std::any_of(characters.begin(), characters.end(), [&](const CharacterV2Data& one) { return one.characterId == selected; })) return;
  player->Character = m_skins.front()->id;
  player->SaveData();
}

void SkinsManager::RetrieveUnlockableSkins() {
  auto add = [this](const List& skins) {
    for (const Ref<SkinParameters>& skin : skins)
      if (!Contains(m_unlockableSkins, skin)) m_unlockableSkins.push_back(skin);
  };
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<RequestUnlockableSkinsSignal>(add);
  for (auto [id, config] : m_skinUnlockConfigsById) {
    const Ref<SkinParameters> skin = GetSkin(id);
    if (!skin || Contains(m_unlockableSkins, skin)) continue;
    const bool isFirst = m_unlockableSkinsByLevel.emplace(config->UnlockLevel - 1, skin).second;
    if (isFirst) m_unlockableSkins.push_back(skin);  // a level hands out one; others stay in the shop
  }
  for (CharacterV2Data& character : Config().Characters().value)  // each stands under one tab
    if (Contains(m_unlockableSkins, GetSkin(character.characterId))) character.category = SkinCategory::Unlockable;
}

// ---- Which there are

Ref<SkinParameters> SkinsManager::GetSkin(const std::string& id) const {
  return FindSkin(m_skins, [&](const SkinParameters& skin) { return skin.id == id; });
}

std::string SkinsManager::GetSkinIdFromIndex(int index) const {
  const Ref<SkinParameters> skin = FindSkin(m_skins, [&](const SkinParameters& one) { return one.skinIndex == index; });
  return skin ? skin->id : "";
}

Ref<SkinParameters> SkinsManager::GetRandomSkin() const {
  return m_skins.empty() ? nullptr : m_skins[Random::Range(0, int(m_skins.size()))];
}

SkinCategory SkinsManager::GetSkinCategory(const std::string& id) const {
  for (const CharacterV2Data& character : Config().Characters().value)
    if (character.characterId == id) return character.category;
  return SkinCategory::Unlockable;
}

SkinsManager::List SkinsManager::GetSkinsByCategory(SkinCategory category) const {
  if (category == SkinCategory::Unlockable) return m_unlockableSkins;
  List skins;
  for (const CharacterV2Data& character : Config().Characters().value)
    if (character.category == category) skins.push_back(GetSkin(character.characterId));
  return skins;
}

std::map<SkinCategory, SkinsManager::List> SkinsManager::GetSkinsByCategory() const {
  std::map<SkinCategory, List> skins;
  for (const CharacterV2Data& character : Config().Characters().value) skins[character.category].push_back(GetSkin(character.characterId));
  skins[SkinCategory::Unlockable] = m_unlockableSkins;
  return skins;
}

Ptr<RewardSkin> SkinsManager::GetSkinUnlockedAtLevel(int levelIndex) const {
  const auto reward = Make<RewardSkin>();
  const auto found = m_unlockableSkinsByLevel.find(levelIndex);
  if (found == m_unlockableSkinsByLevel.end()) return reward;
  reward->Skin = found->second;
  const SkinUnlockConfig& config = *m_skinUnlockConfigsById.At(reward->Skin->id);
  reward->AlternativeReward = Make<RewardCurrency>(CurrencyTypeExtensions::ToResourceType(config.AlternativeRewardCurrencyType()),
                                                   config.AlternativeRewardAmount, "");
  return reward;
}

int SkinsManager::GetUnlockLevel(const std::string& id) const {
  for (const auto& [levelIndex, unlocked] : m_unlockableSkinsByLevel)
    if (unlocked->id == id) return levelIndex + 1;
  return 0;
}

std::vector<Ptr<RewardSkin>> SkinsManager::GetSkinsUnlockedUpTo(int levelIndex) const {
  std::vector<Ptr<RewardSkin>> rewards;
  for (auto next = m_unlockableSkinsByLevel.upper_bound(levelIndex); next != m_unlockableSkinsByLevel.begin();)
    rewards.push_back(GetSkinUnlockedAtLevel((--next)->first));
  return rewards;
}

// ---- Which the player has

bool SkinsManager::IsSkinUnlocked(const std::string& id) const {
  static const OrderedMap<std::string, int> VintageSkins = {
      {"blackhole", 14}, {"bunny", 15},   {"cat", 16},        {"galaxy", 20},       {"frog", 21},     {"pizza", 22},
      {"heart", 23},     {"mouse", 24},   {"pig", 25},        {"rainbow", 26},      {"sandworm", 27}, {"shark", 28},
      {"whale", 29},     {"spinner", 31}, {"ringoffire", 32}, {"swampmonster", 34}, {"mummy", 36},
  };
  if (id == "default") return true;
  const int* number = VintageSkins.Find(id);
  if (number && SkinManager::IsSkinUnlocked(*number)) return true;
  if (PlayerData::Instance()->IsCharacterUnlocked(id)) return true;
  const Ref<SkinManager> old = SkinManager::Instance();
  const Ref<SkinParameters> skin = old ? old->GetSkinById(id) : nullptr;
  return skin && SkinManager::IsSkinUnlocked(skin->skinIndex);
}

void SkinsManager::UnlockSkin(const std::string& id, const std::string& source, bool notify) {
  if (IsSkinUnlocked(id)) return;
  PlayerData::Instance()->SetCharacterUnlocked(id);
  if (notify) SkinUnlocked.Raise(GetSkin(id));
  OptimizationCustomEventTrackerWrapper::TrackNewItem(id, "character", source);
}

bool SkinsManager::HasSkinToUnlock(SkinCategory category) const {
  return bool(
      FindSkin(m_skins, [&](const SkinParameters& skin) { return GetSkinCategory(skin.id) == category && !IsSkinUnlocked(skin.id); }));
}

Ref<SkinParameters> SkinsManager::UnlockRandomSkin() {
  List locked;
  for (const Ref<SkinParameters>& skin : m_skins)
    if (GetSkinCategory(skin->id) == SkinCategory::Classic && !IsSkinUnlocked(skin->id)) locked.push_back(skin);
  if (locked.empty()) return nullptr;
  const Ref<SkinParameters> skin = locked[Random::Range(0, int(locked.size()))];
  UnlockSkin(skin->id, "random", false);  // the screen that asks shows its card
  return skin;
}

Ref<SkinParameters> SkinsManager::GetCurrentSelectedSkin() const {
  const Ref<SkinParameters> skin = GetSkin(PlayerData::Instance()->Character);
  return skin || m_skins.empty() ? skin : m_skins.front();
}

void SkinsManager::SelectSkin(const std::string& id) {
  const Ref<SkinParameters> skin = GetSkin(id);
  if (!skin) return;
  const Ref<PlayerData> player = PlayerData::Instance();
  player->Character = id;
  player->Skin = currentSkinIndex;
  player->SaveData();
}

void SkinsManager::UnlockAllSkins() {
  for (const Ref<SkinParameters>& skin : m_skins) PlayerData::Instance()->SetCharacterUnlocked(skin->id);
}

void SkinsManager::LockAllSkins() {
  for (const Ref<SkinParameters>& skin : m_skins) PlayerData::Instance()->SetCharacterLocked(skin->id);
}

// ---- The older catalogue

static constexpr const char* CurrentSkinKey = "Curent_Skin_Index_Unlocked";

void SkinManager::Describe(Fields& fields) { fields(NAMED(Skins)); }

Ref<SkinParameters> SkinManager::GetSkinWithIndex(int index) const {
  return FindSkin(Skins, [&](const SkinParameters& skin) { return skin.skinIndex == index; });
}
Ref<SkinParameters> SkinManager::GetSkinById(const std::string& id) const {
  return FindSkin(Skins, [&](const SkinParameters& skin) { return skin.id == id; });
}
bool SkinManager::IsSkinUnlocked(int index) { return PlayerData::Instance()->IsSkinUnlocked(index); }

void SkinManager::UnlockAllSkins() {
  BinaryPrefs::SetInt(CurrentSkinKey, 0);
  for (const Ref<SkinParameters>& skin : Skins)
    if (!IsSkinUnlocked(skin->skinIndex)) PlayerData::Instance()->SetSkinUnlocked(skin->skinIndex);
}

void SkinManager::LockAllSkins() {
  BinaryPrefs::SetInt(CurrentSkinKey, 0);
  for (const Ref<SkinParameters>& skin : Skins)
    if (!skin->isDefaultSkin && IsSkinUnlocked(skin->skinIndex)) PlayerData::Instance()->SetSkinLocked(skin->skinIndex);
}

void SkinManager::RegisterSkinUse(int index) { PlayerData::Instance()->RegisterSkinUse(index); }

}  // namespace game
