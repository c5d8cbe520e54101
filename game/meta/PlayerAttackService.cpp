/*
 * Decides whose city an attack level shows and keeps that choice stable. A request looks in the
 * cache first, then in the saved list, and draws a random profile when both have nothing for the
 * level. Every new choice passes through Choose, which replaces the level's old entry, saves, and
 * lets Load fill the cache with the full profile. Saved entries hold just a profile index, so the
 * profile is looked up again after a restart.
 */
#include "game/meta/PlayerAttackService.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerProfilesProviderService.h"

namespace game {

void PlayerAttackPersistedData::Describe(Fields& f) { f(NAMED(IsTutorialCompleted))(NAMED(AttackedPlayers)); }

void PlayerAttackPersistedData::AttackedPlayerData::Describe(Fields& f) {
  f(NAMED(PlayerProfileId))(NAMED(SelectedAtLevel))(NAMED(MapUnlockProgress));
}

// Sorts the highest levels to the front and cuts the rest: with levels 3 to 8 stored, level 3 is
// dropped. Lists of up to five keep their order.
void PlayerAttackPersistedData::ForgetOldLevels() {
  if (AttackedPlayers.size() <= MaxAttackedPlayersCount) return;
  std::stable_sort(AttackedPlayers.begin(), AttackedPlayers.end(),
                   [](const auto& a, const auto& b) { return a.SelectedAtLevel > b.SelectedAtLevel; });
  AttackedPlayers.resize(MaxAttackedPlayersCount);
}

PlayerAttackService::PlayerAttackService(Ptr<LevelsService> levels, Ptr<PlayerProfilesProviderService> players)
    : m_levelsService(std::move(levels)),
      m_players(std::move(players)),
      m_data("pv_player_attack_data", std::make_shared<PlayerAttackPersistedData>(), ConflictResolution::Latest) {
  if (!m_data.Value()) m_data.Reset();
  GameData::OnEraseAllData().Add(this, &PlayerAttackService::ResetPersistedData);
}

void PlayerAttackService::Dispose() {
  GameData::OnEraseAllData().RemoveAll(this);
  SavePersistedData();
  m_cache.clear();
}

void PlayerAttackService::SavePersistedData() {
  PersistedData().ForgetOldLevels();
  m_data.SetValueForced(m_data.Value());
}

// The cache must go too, or it would still answer with the players chosen before.
void PlayerAttackService::ResetPersistedData() {
  m_data.Reset();
  m_cache.clear();
}

void PlayerAttackService::SetTutorialCompleted(bool completed) {
  PersistedData().IsTutorialCompleted = completed;
  SavePersistedData();
}

// ---- Which levels

bool PlayerAttackService::IsAttackLevel(int level) const {
  if (DEBUG.ForcePlayerAttackLevels) return true;
  // A negative index isn't passed to the levels service; it simply counts as no attack level.
  const Ref<LevelConfig> config = level >= 0 ? m_levelsService->GetLevelData(level) : Ref<LevelConfig>();
  return config && config->IsAttackLevel();
}
bool PlayerAttackService::IsCurrentLevelAttackLevel() const { return IsAttackLevel(m_levelsService->CurrentLevelIndex()); }

// ---- Whose

const PlayerAttackService::AttackedPlayerData& PlayerAttackService::GetAttackedPlayerDataForLevel(int level) {
  if (const auto known = m_cache.find(level); known != m_cache.end()) return known->second;
  // A choice from an earlier session: it is loaded as it was, with no new draw and no save.
  for (const auto& stored : PersistedData().AttackedPlayers)
    if (stored.SelectedAtLevel == level) return Load(stored);
  int profileId = 0;
  m_players->GetRandomProfile(profileId);
  return Choose(level, profileId, Random::Range(0.33f, 1.f));
}

const PlayerAttackService::AttackedPlayerData& PlayerAttackService::GetAttackedPlayerDataForCurrentLevel() {
  return GetAttackedPlayerDataForLevel(m_levelsService->CurrentLevelIndex());
}

const PlayerAttackService::AttackedPlayerData& PlayerAttackService::SelectNewTargetFromSwitch(const std::string& playerId) {
  return Choose(m_levelsService->CurrentLevelIndex(), m_players->GetProfileIndex(m_players->GetProfileByName(playerId)), 0);
}

const PlayerAttackService::AttackedPlayerData& PlayerAttackService::Choose(int level, int profileId, float mapUnlockProgress) {
  // Removing the old entry first keeps one per level, so the search by level can't find an
  // outdated player.
  std::erase_if(PersistedData().AttackedPlayers, [&](const auto& one) { return one.SelectedAtLevel == level; });
  const PlayerAttackPersistedData::AttackedPlayerData chosen{profileId, level, mapUnlockProgress};
  PersistedData().AttackedPlayers.push_back(chosen);
  SavePersistedData();
  // Loads from the local copy, because saving may have reordered the list or cut the new entry
  // when five higher levels are stored.
  return Load(chosen);
}

const PlayerAttackService::AttackedPlayerData& PlayerAttackService::Load(const PlayerAttackPersistedData::AttackedPlayerData& stored) {
  return m_cache[stored.SelectedAtLevel] = {m_players->GetProfileByIndex(stored.PlayerProfileId), stored.SelectedAtLevel,
                                            stored.MapUnlockProgress};
}

void PlayerAttackService::DEBUG_RerollAttackedPlayers() {
  m_cache.clear();
  PersistedData().AttackedPlayers.clear();
  SavePersistedData();
}

}  // namespace game
