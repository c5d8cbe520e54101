#pragma once
#include <map>
#include <vector>

#include "game/core/Singleton.h"
#include "game/economy/Reward.h"
#include "game/economy/SkinParameters.h"

namespace game {

struct SkinUnlockConfig;
struct StarRoadConfig;

// The holes to wear: which there are, which the player has, which he wears, and which level hands one out.
class SkinsManager : public SingletonMBNotDestroyable<SkinsManager> {
public:
  using List = std::vector<Ref<SkinParameters>>;
  void InitBrindle();  // once, when remote configuration is there

  const List& Skins() const { return m_skins; }
  const List& UnlockableSkins() const { return m_unlockableSkins; }
  Ref<SkinParameters> GetSkin(const std::string& id) const;
  std::string GetSkinIdFromIndex(int index) const;
  Ref<SkinParameters> GetRandomSkin() const;
  SkinCategory GetSkinCategory(const std::string& id) const;
  List GetSkinsByCategory(SkinCategory) const;  // in the order of the screen
  std::map<SkinCategory, List> GetSkinsByCategory() const;
  Ref<SkinParameters> GetInitialSkinParams() const;
  Ptr<RewardSkin> GetSkinUnlockedAtLevel(int levelIndex) const;             // without a skin when the level hands out none
  int GetUnlockLevel(const std::string& id) const;                          // as its number; 0: no level hands it out
  std::vector<Ptr<RewardSkin>> GetSkinsUnlockedUpTo(int levelIndex) const;  // the newest first

  bool HasSkinToUnlock(SkinCategory) const;
  bool IsSkinUnlocked(const std::string& id) const;
  void UnlockSkin(const std::string& id, const std::string& source, bool notify);
  Ref<SkinParameters> UnlockRandomSkin();  // of the classic ones, before it is paid; none: he has them all
  Ref<SkinParameters> GetCurrentSelectedSkin() const;
  void SelectSkin(const std::string& id);
  int RandomUnlocks() const;  // they set the price of the next one
  void SetRandomUnlocks(int);
  void UnlockAllSkins(), LockAllSkins();  // for developers

  Event<Ref<SkinParameters>> SkinUnlocked;  // to be shown to the player
  void Describe(Fields&) override;

private:
  StarRoadConfig& Config() const;
  void HandleInitialSkin();
  void RetrieveUnlockableSkins();
  void OnInitialize() override;
  List m_skins;         // the first is worn at the start
  List m_initialSkins;  // one of them takes its place
  List m_unlockableSkins;
  std::map<int, Ref<SkinParameters>> m_unlockableSkinsByLevel;
  OrderedMap<std::string, Ptr<SkinUnlockConfig>> m_skinUnlockConfigsById;
  int currentSkinIndex = 0;
};

// The older catalogue, by number: old saves keep what they had.
class SkinManager : public SingletonMBNotDestroyable<SkinManager> {
public:
  SkinsManager::List Skins;
  Ref<SkinParameters> GetSkinWithIndex(int index) const, GetSkinById(const std::string& id) const;
  static bool IsSkinUnlocked(int index);
  void UnlockAllSkins(), LockAllSkins();
  void RegisterSkinUse(int index);  // a match ended in it
  void Describe(Fields&) override;
};

}  // namespace game
