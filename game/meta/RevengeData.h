/*
 * Holds the settings and the saved state of attacks by other players on this one, and of the
 * revenge for them. The saved list points to one record per attacker, and the outer
 * RevengeAttackData joins such a record with a profile for use at run time.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "game/player/PlayerProfile.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct RevengeConfig : RemoteConfig {
  bool IsActive = false;
  int TriggerRevengePopupLobbyViews = 2, TriggerRevengePopupSessions = 2;  // from which on the popup may show
  float MinHoursToBeAttacked = 1, MaxHoursToBeAttacked = 2.5f;
  int MinRevengeSlots = 3, MaxRevengeSlots = 5, MaxNonRevengeAttacks = 1;
  std::vector<int> DaysLocalNotifications{1, 3, 7};
  bool AutoOpenSwitchPopup = false;
  void Describe(Fields&) override;
};

struct RevengeAttackPersistentData {
  struct RevengeAttackData {
    std::string PlayerId;  // his name
    int AttackCount = 0;
    bool IsNew = false, SeenInPopupInfo = false, HasRevenged = false;
    int64_t LastAttackTimeUnix = 0;  // 0: he hasn't attacked yet
    DateTime LastAttackTime() const;
    void SetLastAttackTime(DateTime);
    // True from the first attack until HasRevenged is set; an attacker still without an attack
    // time doesn't count.
    bool WaitingRevenge() const { return !HasRevenged && LastAttackTimeUnix != 0; }
    // Identity, not content: the counters and flags are left out.
    bool operator==(const RevengeAttackData& other) const { return PlayerId == other.PlayerId; }
    void Describe(Fields&);
  };
  std::vector<std::shared_ptr<RevengeAttackData>> AttackedPlayers;
  bool IsUnlocked = false;
  int64_t LastAttackTimeUnix = 0;
  bool ForceScheduleAttackInfoPopup = false;  // developers': at the next chance
  DateTime LastAttackTime() const;
  void SetLastAttackTime(DateTime);
  bool operator==(const RevengeAttackPersistentData&) const;
  void Describe(Fields&);
};

struct RevengeAttackData : Object {  // an attacker with his face
  // Shared with whoever passed it, not copied, so changes made here are seen there too.
  std::shared_ptr<RevengeAttackPersistentData::RevengeAttackData> Data;
  PlayerProfile ProfileData;
  RevengeAttackData(std::shared_ptr<RevengeAttackPersistentData::RevengeAttackData> data, PlayerProfile profile)
      : Data(std::move(data)), ProfileData(std::move(profile)) {}
};

}  // namespace game
