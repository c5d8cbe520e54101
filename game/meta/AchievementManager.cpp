/*
 * Counts what happens in a match and over all matches, and tells the achievements about it. A
 * match's count sits in memory together with the part of it that is already in the stored total,
 * so saving can happen at any moment without adding anything twice. Persistent values are stored
 * apart from the totals, under the key's name. A change made through the set and increment methods
 * first lets the registered achievements check themselves, then raises OnKeyUpdated.
 */
#include "game/meta/AchievementManager.h"

#include <algorithm>

#include "engine/device/Preferences.h"
#include "game/core/ResourceType.h"
#include "game/meta/Achievement.h"
#include "game/player/GameData.h"

namespace game {

// Built from the enum's number, so Score, the third entry, is kept under a+2.
static std::string TotalKey(AchievementKeys key) { return "a+" + std::to_string(int(key)); }

void AchievementManager::References::Describe(Fields& f) { f(NAMED(achievements)); }
void AchievementManager::Describe(Fields& f) { f(NAMED(references))(NAMED(newAchievements)); }

void AchievementManager::OnInitialize() {
  // Clears directly, since ResetTemporaryData would first write the counts into the totals.
  GameData::OnEraseAllData().Add(this, [this] { _temporaryDataStore.clear(); });  // nor does any of it come back on leaving
}

// ---- Of a match

void AchievementManager::SetTemporaryData(AchievementKeys key, int value) {
  // Leaves saved as it is, so the next SaveTotals adds just the difference.
  _temporaryDataStore[key].value = value;
  TriggerEvent(key);
}
void AchievementManager::IncrementTemporaryData(AchievementKeys key, int increment) {
  SetTemporaryData(key, AddInRange(GetAmountCollected(key), increment));
}
// Forgets value and saved together: what wasn't in the total yet is lost, and no listener is told.
void AchievementManager::DeleteTemporaryData(AchievementKeys key) { _temporaryDataStore.erase(key); }

void AchievementManager::ResetTemporaryData() {
  SaveTotals();
  _temporaryDataStore.clear();
}

void AchievementManager::SaveTotals() {
  for (auto& [key, count] : _temporaryDataStore) {
    if (count.value == count.saved) continue;
    // Has to come before saved is moved up, as GetTotal adds value minus saved. With 100 stored, a
    // value of 8 and 5 saved, it writes 103. A count set lower than what was saved takes the
    // difference off again.
    Preferences::Set(TotalKey(key), GetTotal(key));
    count.saved = count.value;
  }
}

int AchievementManager::GetAmountCollected(AchievementKeys key) const {
  const auto found = _temporaryDataStore.find(key);
  return found == _temporaryDataStore.end() ? 0 : found->second.value;
}

int AchievementManager::GetGlobalData(AchievementKeys key) const { return Preferences::GetInt(TotalKey(key)); }
int AchievementManager::GetTotal(AchievementKeys key) const {
  const auto found = _temporaryDataStore.find(key);
  return found == _temporaryDataStore.end() ? GetGlobalData(key)
                                            : AddInRange(GetGlobalData(key), found->second.value - found->second.saved);
}

// ---- For ever

void AchievementManager::SetPersistentData(AchievementKeys key, int value) {
  Preferences::Set(EnumName(key), value);
  TriggerEvent(key);
}
void AchievementManager::IncrementPersistentData(AchievementKeys key, int increment) {
  SetPersistentData(key, AddInRange(Preferences::GetInt(EnumName(key)), increment));
}
void AchievementManager::DeletePersistentData(AchievementKeys key) { Preferences::Delete(EnumName(key)); }

int AchievementManager::GetData(AchievementKeys key) const {
  const auto found = _temporaryDataStore.find(key);
  // A match entry wins even when its value is 0; the persistent value shows only where the match
  // has no entry.
  return found == _temporaryDataStore.end() ? Preferences::GetInt(EnumName(key)) : found->second.value;
}

// ---- Who wants to know

void AchievementManager::StartListening(AchievementKeys key, Ref<Achievement> achievement) {
  std::vector<Ref<Achievement>>& listeners = _eventDictionary[key];
  // Registering twice has no effect, so a goal that is enabled again is still checked once per
  // change.
  if (std::find(listeners.begin(), listeners.end(), achievement) == listeners.end()) listeners.push_back(achievement);
}
void AchievementManager::StopListening(AchievementKeys key, Ref<Achievement> achievement) {
  std::erase(_eventDictionary[key], achievement);
}

void AchievementManager::TriggerEvent(AchievementKeys key) {
  // Goes through a copy, because a check may validate a goal, and what follows may change the
  // list. References that have become empty are skipped.
  for (const Ref<Achievement>& achievement : std::vector(_eventDictionary[key]))
    if (achievement) achievement->CheckValidation();
  OnKeyUpdated.Raise(key, GetAmountCollected(key));
}

// Counts up before raising, so the first one eaten arrives as 1. These counts are cleared by
// OnGameDestroy, not by ResetTemporaryData.
void AchievementManager::SetUniqueObjMission(UniqueObject tag) { OnUniqueObjEaten.Raise(tag, ++_uniqueObjDictionary[tag]); }
int AchievementManager::GetAmountCollected(UniqueObject tag) const {
  const auto found = _uniqueObjDictionary.find(tag);
  return found == _uniqueObjDictionary.end() ? 0 : found->second;
}

// Gives the first active match in list order, or an empty reference if there is none.
Ref<Achievement> AchievementManager::GetAchievementForSkin(int skinId) const {
  for (const Ref<Achievement>& achievement : references.achievements)
    if (achievement && achievement->object->IsActive() && achievement->unlockableSkinId == skinId) return achievement;
  return {};
}

}  // namespace game
