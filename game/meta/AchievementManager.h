#pragma once
#include <map>

#include "game/core/Singleton.h"
#include "game/levels/UniqueObject.h"
#include "game/meta/AchievementKeys.h"

namespace game {

class Achievement;
class ListedAchievement;

// The counters behind the achievements: those of a match, and those that stay.
class AchievementManager : public SingletonMBNotDestroyable<AchievementManager> {
public:
  struct References {
    std::vector<Ref<Achievement>> achievements;
    void Describe(Fields&);
  } references;
  std::vector<Ref<ListedAchievement>> newAchievements;  // the panel's, in its order
  Event<AchievementKeys, int> OnKeyUpdated;             // with the match's count
  Event<UniqueObject, int> OnUniqueObjEaten;

  void SetTemporaryData(AchievementKeys, int value), IncrementTemporaryData(AchievementKeys, int increment = 1);
  void DeleteTemporaryData(AchievementKeys);
  void ResetTemporaryData();  // a match begins: what the last one counted goes into the totals
  void SetPersistentData(AchievementKeys, int value), IncrementPersistentData(AchievementKeys, int increment = 1);
  void DeletePersistentData(AchievementKeys);
  int GetData(AchievementKeys) const;        // of this match, or what stays where it has counted none
  int GetGlobalData(AchievementKeys) const;  // over all matches, as stored
  int GetTotal(AchievementKeys) const;       // the same, with what is still to be stored
  int GetAmountCollected(AchievementKeys) const, GetAmountCollected(UniqueObject) const;  // in this match
  void SaveTotals();                                                                      // each count goes in once, however often

  void StartListening(AchievementKeys, Ref<Achievement>), StopListening(AchievementKeys, Ref<Achievement>);
  void SetUniqueObjMission(UniqueObject);
  void OnGameDestroy() { _uniqueObjDictionary.clear(); }
  Ref<Achievement> GetAchievementForSkin(int skinId) const;
  void Describe(Fields&) override;

private:
  struct Count {
    int value = 0, saved = 0;  // saved: this much of it is in the total
  };
  void OnInitialize() override;
  void OnDisabled() override { SaveTotals(); }
  void TriggerEvent(AchievementKeys);
  std::map<AchievementKeys, Count> _temporaryDataStore;
  std::map<AchievementKeys, std::vector<Ref<Achievement>>> _eventDictionary;
  std::map<UniqueObject, int> _uniqueObjDictionary;
};

}  // namespace game
