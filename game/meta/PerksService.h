/*
 * Declares timed perks, their remote configs, their saved state and the two services that run and
 * report them. A Perk holds no time of its own: it asks PerksService, which finds the matching
 * PerkData by type and compares its expiry with the clock. PerksService owns the state and raises
 * events; PerksAnalyticsService is built on top of it and writes its own fields into the same
 * records through Data and Save.
 */
#pragma once
#include <map>

#include "engine/base/Event.h"
#include "engine/base/Task.h"
#include "game/core/PersistentValue.h"
#include "game/economy/InventoryTransaction.h"
#include "game/system/ITimeService.h"
#include "game/system/RemoteConfig.h"

namespace game {

class InventoryService;
class PerksService;
class SignalService;
struct ClearAllPersistentDataSignal;
struct GameFinishedSignal;

enum class PerkType { TimedNoAds = 1 };
enum class ActivationMode { Automatic, Manual };  // what is given starts at once, or waits in the inventory

// The switch for the whole feature: when it is off, IsEnabled is false for every perk, whatever
// its own config says.
struct PerksConfig : RemoteConfig {
  bool IsActive = true;
  void Describe(Fields&) override;
};

// ActivationMode matters when time is gained and when a manual start is asked for. A perk already
// running goes on either way.
struct PerkConfig : RemoteConfig {
  bool Enabled = true;
  game::ActivationMode ActivationMode = game::ActivationMode::Automatic;
  virtual game::PerkType PerkType() const = 0;
  void Describe(Fields&) override;
};

struct TimedNoAdsPerkConfig : PerkConfig {
  game::PerkType PerkType() const override { return game::PerkType::TimedNoAds; }
};

// Type is the key of the record. Expiry decides whether the perk runs; the activation and
// analytics fields serve the report alone.
struct PerkData {  // times in seconds since 1970; 0: none
  struct LevelPlayEntry {
    std::string LevelId;
    int TimesPlayed = 0;
    bool operator==(const LevelPlayEntry&) const = default;
    void Describe(Fields&);
  };
  PerkType Type = PerkType::TimedNoAds;
  int64_t ExpiryTimestampUtc = 0;
  bool TutorialCompleted = false;
  int64_t ActivationTimestampUtc = 0;  // until it is reported, as the next three
  int ActivationSessionCount = 0;
  // Follows the expiry at each start or extension, but isn't cleared with it.
  int64_t AnalyticsExpiryTimestampUtc = 0;
  std::vector<LevelPlayEntry> LevelsPlayed;
  void ClearActivityTracking();
  bool operator==(const PerkData&) const = default;
  void Describe(Fields&);
};

// Holds at most one record per type as long as entries are added through GetData.
struct PerksPersistentData {
  std::vector<PerkData> Perks;
  PerkData& GetData(PerkType);  // a new one when there is none
  bool operator==(const PerksPersistentData&) const = default;
  void Describe(Fields&);
};

// An advantage for some time of the player's own. Its time comes as a resource that counts seconds.
class Perk : public Object {
public:
  virtual game::PerkType PerkType() const = 0;
  virtual game::ResourceType ResourceType() const = 0;
  virtual std::string PerkId() const = 0;
  // Hooks for a perk with an effect of its own. Activate is also called when a perk resumes at
  // launch, so it must not assume a fresh start.
  virtual void Activate() {}
  virtual void Deactivate() {}
  Ptr<PerkConfig> Config;
  // Raised just before the service's event of the same meaning, which carries the perk as an
  // argument.
  Event<> Activated, Expired;
  Event<Duration> TimeExtended;
  bool IsActive() const;
  Duration RemainingTime() const, UnactivatedTime() const;  // the latter waits in the inventory

private:
  friend class PerksService;
  // Set by the constructor of PerksService. Until then the time queries can't be used, as they go
  // through it unchecked.
  Ref<PerksService> m_service;
};

// Overrides neither Activate nor Deactivate: its whole effect is the answer to IsPerkActive.
class TimedNoAdsPerk : public Perk {  // whoever shows adverts asks for it
public:
  game::PerkType PerkType() const override { return game::PerkType::TimedNoAds; }
  game::ResourceType ResourceType() const override { return game::ResourceType::PerkTimedNoAds; }
  std::string PerkId() const override { return "timed_no_ads"; }
};

// To add a perk, give it a PerkType, a config and a class, and list it in CreateAllPerks.
struct PerkFactory {
  static std::vector<Ptr<Perk>> CreateAllPerks();
};

class PerksService : public Object, public virtual IService {
public:
  PerksService(Ptr<PerksConfig>, Ptr<InventoryService>, Ptr<ITimeService>, Ptr<EngineEventsService>, Ptr<SignalService>);
  void Dispose() override;
  Event<Perk&> PerkActivated, PerkExpired;
  Event<Perk&, Duration> PerkTimeExtended;

  const std::vector<Ptr<Perk>>& AllPerks() const { return m_perks; }
  std::vector<Ptr<Perk>> ActivePerks() const;
  Ref<Perk> GetPerk(PerkType) const;  // or none
  // Sets perk in either case, to none when the type isn't registered.
  bool TryGetPerk(PerkType type, Ref<Perk>& perk) const { return bool(perk = GetPerk(type)); }
  bool IsPerkEnabled(PerkType) const, IsPerkActive(PerkType) const;
  bool IsTutorialCompletedForPerk(PerkType type) { return Data(type).TutorialCompleted; }
  void SetTutorialCompletedForPerk(PerkType, bool completed);
  void ActivateManualPerk(PerkType);

  // Gives the stored record itself, even from a const service, and may add one. Call Save after
  // changing it.
  PerkData& Data(PerkType type) const { return m_persistentData.Value()->GetData(type); }
  // Changes are made in place, so the value passed is the very object already held and a
  // comparison would show no difference; hence the forced setter.
  void Save() { m_persistentData.SetValueForced(m_persistentData.Value()); }
  void DEBUG_AddTime(PerkType, Duration), DEBUG_ExpirePerk(PerkType), DEBUG_ResetAllPerks();

private:
  friend class Perk;
  // The perk's Config must be set.
  bool IsEnabled(const Perk& perk) const { return m_config->IsActive && perk.Config->Enabled; }
  void OnInventoryChanged(ResourceType, int before, int change, const InventoryTransactionTrackingData&);
  int ConsumeResourceFromInventory(const Perk&, bool isCheat = false);  // all of it
  void ActivateOrExtendPerk(Perk&, int secondsToAdd);
  void ScheduleExpiryTask(Perk&);
  Task<> ExpireLater(double seconds, Token);
  void CheckAllPerksExpiry();
  void OnApplicationPause(bool paused);
  void OnClearAllPersistentData(const ClearAllPersistentDataSignal&);

  Ptr<PerksConfig> m_config;
  Ptr<InventoryService> m_inventoryService;
  Ptr<ITimeService> m_timeService;
  Ptr<EngineEventsService> m_engineEventsService;
  Ptr<SignalService> m_signalService;
  std::vector<Ptr<Perk>> m_perks;
  // By perk type, the means to stop its pending expiry wait.
  std::map<PerkType, CancelSource> m_expiryTaskTokens;
  PersistentValue<std::shared_ptr<PerksPersistentData>> m_persistentData;
  // True while the service empties a balance, so that its own inventory changes aren't taken for
  // new time.
  bool m_isConsumingResource = false;
};

// Reports each perk once, when it is over: how long it was, and what was played meanwhile.
class PerksAnalyticsService : public Object, public virtual IService {
public:
  PerksAnalyticsService(Ptr<PerksService>, Ptr<SignalService>, Ptr<ITimeService>);
  void Dispose() override;

private:
  void OnPerkActivated(Perk&);
  void OnPerkExpired(Perk&);
  void OnGameFinished(const GameFinishedSignal&);
  Ptr<PerksService> m_perksService;
  Ptr<SignalService> m_signalService;
  Ptr<ITimeService> m_timeService;
};

}  // namespace game
