#pragma once
#include <set>

#include "engine/base/OrderedMap.h"
#include "engine/base/Task.h"
#include "game/core/IService.h"
#include "game/core/PersistentValue.h"
#include "game/meta/RevengeData.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

class PlayerProfilesProviderService;
class RevengeLoadingAttackOverlay;
class SignalService;
struct GameFinishedSignal;
struct ITimeService;
struct IUITransitionService;
enum class TransitionReason;

class RevengeVisualSettings : public Asset {
public:
  std::string LoadingAnimationPrefab;  // its address
  void Describe(Fields&) override;
};

// Made-up players raid the player's city, also while the game is closed. He can pay them back in the next attack level.
class RevengeService : public Object, public virtual IService {
public:
  using Attacks = std::vector<Ptr<RevengeAttackData>>;
  RevengeService(Ptr<RevengeConfig>, Ptr<PlayerProfilesProviderService>, Ptr<SignalService>, Ptr<ITimeService>, Ptr<IUITransitionService>,
                 Ref<RevengeVisualSettings>);
  void Dispose() override;

  bool IsActive() const { return m_config && m_config->IsActive; }
  bool IsUnlocked() const { return IsActive() && PersistedData().IsUnlocked; }
  const RevengeConfig& Config() const { return *m_config; }
  RevengeAttackPersistentData& PersistedData() const { return *m_data.Value(); }
  OrderedMap<std::string, Ptr<RevengeAttackData>> LastAttacks;  // by the attacker's name
  Event<RevengeAttackData&> NewAttackReceived, ExistingAttackReceived;
  Event<> ClearAllAttacksEvent;

  bool HasInfoPopupBeenShownByHomeLobby() const { return m_infoPopupShownByHomeLobby; }
  bool HasInfoPopupBeenShownBySession() const { return m_infoPopupShownBySession; }
  void SetInfoPopupShownByHomeLobby() { m_infoPopupShownByHomeLobby = true; }
  void SetInfoPopupShownBySession() { m_infoPopupShownBySession = true; }
  void TryRevengePlayer(const std::string& playerId);  // a match against him begins
  void OnGameStart();                                  // with the first touch
  Attacks GetSortedAttacksForAttackInfoPopup() const;  // the latest first
  Attacks GetSortedAttacksForSwitchPopup(const std::string& excludePlayerId) const;
  bool HasAnyAttackNotSeenInPopupInfo() const;
  bool TryUnlockRevengeSystem();
  void SavePersistedData();
  void DEBUG_AddPlayerAttackWithRevenge(int amount);
  void DEBUG_ClearAllAttacks() { ClearAllAttacks(); }
  void DEBUG_ForceScheduleAttackPopup(bool force);

private:
  static constexpr int OFFSET_MIN_MINUTES_FIRST_ATTACK = 1, OFFSET_MAX_MINUTES_FIRST_ATTACK = 5;
  static constexpr int OFFSET_MIN_SECONDS_FIRST_ATTACK = 0, OFFSET_MAX_SECONDS_FIRST_ATTACK = 60;
  DateTime Now() const;
  void LoadAttacks();
  std::vector<PlayerProfile> DrawProfiles(int amount, std::set<std::string> excluded) const;
  Attacks MakeNewAttackers(int amount, const Attacks& current) const;
  Attacks Everybody() const;
  Attacks Sorted(const std::string& excludePlayerId) const;
  void AddNewPlayerAttack(Ptr<RevengeAttackData>);
  void ClearAllAttacks();
  void AddNewOrRepeatedAttack(DateTime);
  void CheckOfflineAttacks();
  void MakeDueAttacks();
  Task<> RunTimer(Token);
  void OnGameFinished(const GameFinishedSignal&);
  void OnTransitionStarted(TransitionReason), OnTransitionHidden(TransitionReason);
  Task<> ShowLoadingAttack(Token);
  Ptr<RevengeConfig> m_config;
  Ptr<PlayerProfilesProviderService> m_players;
  Ptr<SignalService> m_signals;
  Ptr<ITimeService> m_time;
  Ptr<IUITransitionService> m_transition;
  Ref<RevengeVisualSettings> m_visualSettings;
  PersistentValue<std::shared_ptr<RevengeAttackPersistentData>> m_data;
  bool m_infoPopupShownByHomeLobby = false, m_infoPopupShownBySession = false;
  int64_t m_interval = 0;  // seconds between two attacks
  CancelSource m_timer, m_overlayLoad;
  Ref<RevengeLoadingAttackOverlay> m_loadingAttack;
};

struct RevengeAttackedPopupStrategy : IConditionalTriggerStrategy {  // tells at home who has come
  std::string TriggerId() const override { return "RevengeAttackedPopupStrategy"; }
  bool CanBePostponed() const override { return true; }
  bool ShouldTrigger() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;
};

}  // namespace game
