/*
 * Declares the service that ties attack levels to other players, and the small record it saves for
 * each. Two structs share the name AttackedPlayerData: the saved one holds a profile index, the
 * service's own holds the whole profile and is built from the first. Callers get references into
 * the cache.
 */
#pragma once
#include <map>

#include "game/core/IService.h"
#include "game/core/PersistentValue.h"
#include "game/player/PlayerProfile.h"

namespace game {

class LevelsService;
class PlayerProfilesProviderService;

struct PlayerAttackPersistedData {
  static constexpr int MaxAttackedPlayersCount = 5;  // the latest levels' remain
  struct AttackedPlayerData {
    // -1 stands for no profile and no level chosen.
    int PlayerProfileId = -1, SelectedAtLevel = -1;
    float MapUnlockProgress = 0;
    bool operator==(const AttackedPlayerData&) const = default;
    void Describe(Fields&);
  };
  bool IsTutorialCompleted = false;
  std::vector<AttackedPlayerData> AttackedPlayers;  // one a level
  void ForgetOldLevels();
  bool operator==(const PlayerAttackPersistedData&) const = default;
  void Describe(Fields&);
};

// Some levels lie in another player's city: says which ones, and whose. He stays the same until somebody else is chosen.
class PlayerAttackService : public Object, public virtual IService {
public:
  struct AttackedPlayerData {
    game::PlayerProfile PlayerProfile;
    int Level = -1;
    float MapUnlockProgress = 0;
  };
  struct DebugModule {
    bool ForcePlayerAttackLevels = false;  // all are
  } DEBUG;

  PlayerAttackService(Ptr<LevelsService>, Ptr<PlayerProfilesProviderService>);
  void Dispose() override;
  bool IsAttackLevel(int level) const;
  bool IsCurrentLevelAttackLevel() const;
  // The reference stays valid while other levels are added to the map, but not after a reset, a
  // reroll or Dispose. A new choice for the same level overwrites the object it refers to.
  const AttackedPlayerData& GetAttackedPlayerDataForLevel(int level);
  const AttackedPlayerData& GetAttackedPlayerDataForCurrentLevel();
  const AttackedPlayerData& SelectNewTargetFromSwitch(const std::string& playerId);  // for the current level
  bool IsTutorialCompleted() const { return PersistedData().IsTutorialCompleted; }
  void SetTutorialCompleted(bool completed);
  void DEBUG_RerollAttackedPlayers();
  // Changes made through this reference are kept in memory until SavePersistedData is called.
  PlayerAttackPersistedData& PersistedData() const { return *m_data.Value(); }
  void SavePersistedData(), ResetPersistedData();

private:
  const AttackedPlayerData& Choose(int level, int profileId, float mapUnlockProgress);
  const AttackedPlayerData& Load(const PlayerAttackPersistedData::AttackedPlayerData&);
  Ptr<LevelsService> m_levelsService;
  Ptr<PlayerProfilesProviderService> m_players;
  PersistentValue<std::shared_ptr<PlayerAttackPersistedData>> m_data;
  // Must be emptied whenever the saved list is, since it is asked first.
  std::map<int, AttackedPlayerData> m_cache;  // by level
};

}  // namespace game
