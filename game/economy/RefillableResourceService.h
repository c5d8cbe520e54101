#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/base/Event.h"
#include "game/core/PersistentValue.h"
#include "game/economy/InventoryTransaction.h"
#include "game/system/ITimeService.h"
#include "game/system/RemoteConfig.h"

namespace game {

class InventoryService;
struct IReward;

// What comes back by itself: a unit each period, up to a cap, also while the game is closed.
struct RefillableResourceConfig : RemoteConfig {
  bool IsActive = false;
  std::string RefillCost;  // of a full refill, as JSON: [{"Gems": 40}]; empty: not for sale
  bool HasRVCost = false;  // a video brings one
  int TimeRechargeMinutes = 0, MaxCap = 0;
  void Describe(Fields&) override;
};

struct RefillableResourcePersistentData {
  bool HasData = false;                 // the player got his first units
  int64_t TimeRechargeStartedUnix = 0;  // seconds; 0: it doesn't recharge
  std::optional<DateTime> TimeRechargeStarted() const;
  bool operator==(const RefillableResourcePersistentData&) const = default;
  void Describe(Fields&);
};
using RefillablePersistentValue = PersistentValue<std::shared_ptr<RefillableResourcePersistentData>>;

struct IRefillableData {  // what a player can do when it has run out
  virtual ~IRefillableData() = default;
  virtual Ptr<IReward> RefillCost() const = 0;  // none: not for sale
  virtual bool HasRVCost() const = 0;
  virtual Ptr<IReward> RefillReward() const = 0;
};

class RefillableResource : public Object {
public:
  RefillableResource(Ptr<InventoryService>, Ptr<ITimeService>, Ptr<RefillableResourceConfig>, Ptr<RefillablePersistentValue>, ResourceType);
  const Ptr<RefillableResourceConfig> Config;
  const ResourceType Type;
  Event<int> OnAmountChanged;
  Event<ResourceType, std::optional<Duration>> OnTimerUpdated;  // until the next unit; none: it is full
  Event<ResourceType> OnRefillTimeOut;                          // a unit came back

  RefillableResourcePersistentData& Data() const { return *m_data->Value(); }
  int Quantity() const;
  int MaxCap() const { return Config->MaxCap; }
  void Tick();
  void AmountChanged(int startAmount, int newAmount);
  std::optional<Duration> GetTimeToNextRefill() const, GetTimeToFullRefill() const;

private:
  bool IsRecharging() const { return m_secondsToRecharge > 0 && Data().TimeRechargeStartedUnix && Quantity() < MaxCap(); }
  double ElapsedSeconds() const;
  void StartPeriod();
  void ApplyOfflineRefill();
  void CheckElapsedSeconds(bool fromOffline);
  void AddTimeInventoryTransaction(int amount, double elapsedSecondsAddingResources);
  Ptr<InventoryService> m_inventoryService;
  Ptr<ITimeService> m_timeService;
  Ptr<RefillablePersistentValue> m_data;
  int64_t m_secondsToRecharge;
  bool m_isOfflineRefillDue = true;  // until the clock can be trusted
};

class RefillableResourceService : public Object, public virtual IService {
public:
  static constexpr const char* SavePrefix = "refill_resource_";
  RefillableResourceService(Ptr<EngineEventsService>, Ptr<InventoryService>, Ptr<ITimeService>);
  void Dispose() override;
  Event<ResourceType, std::optional<Duration>> OnResourceTimerUpdated;
  Event<ResourceType> OnResourceRefillTimeOut, OnResourceAdded, OnResourceRemoved;

  void RegisterRefillableCurrency(Ptr<RefillableResourceConfig>, ResourceType);  // gives at once what came back meanwhile
  void UnregisterRefillableCurrency(ResourceType);
  Ptr<RefillableResource> GetResource(ResourceType) const;  // or none
  std::optional<Duration> GetTimeToNextRefill(ResourceType) const, GetTimeToFullRefill(ResourceType) const;

  bool HasSavedData(ResourceType type) { return GetPersistedData(type).HasData; }
  RefillableResourcePersistentData& GetPersistedData(ResourceType type) { return *GetPersistentDataHandler(type)->Value(); }
  static std::string GetSaveKey(ResourceType type) { return SavePrefix + EnumName(type); }
  Ptr<RefillablePersistentValue> GetPersistentDataHandler(ResourceType);
  void SetPersistentDataHandler(ResourceType, Ptr<RefillablePersistentValue>);
  void SavePersistedData(ResourceType);
  void InitializeData(ResourceType);
  void ResetPersistedData();

  Ptr<IRefillableData> TryGetEmptyRefillableCurrency() const;  // what keeps the player from a match; none: nothing
  void OpenMissingRefillablePopupAsync(std::function<void(bool)> onPurchaseResult);
  void DEBUG_RemoveSecondsToNextRefill(ResourceType, int seconds);

private:
  void OnUpdate();
  void OnInventoryChanged(ResourceType, int before, int change, const InventoryTransactionTrackingData&);
  void OnRefillableResourceTimerUpdated(ResourceType, std::optional<Duration>);
  void OnTimeOut(ResourceType type) { OnResourceRefillTimeOut.Raise(type); }

  OrderedMap<ResourceType, Ptr<RefillablePersistentValue>> m_persistenceHandlers;
  OrderedMap<ResourceType, Ptr<RefillableResource>> m_refillableResources;
  Ptr<EngineEventsService> m_engineEventsService;
  Ptr<InventoryService> m_inventoryService;
  Ptr<ITimeService> m_timeService;
};

// Moves records that an older version kept under another key.
class RefillableResourcesPreprocessor {
public:
  explicit RefillableResourcesPreprocessor(Ptr<RefillableResourceService> service) : m_service(std::move(service)) {}
  void Process();

private:
  Ptr<RefillableResourceService> m_service;
};

struct RefillableResourcePrecondition {  // false: the player is asked to refill first
  static bool CheckConditionsMet(std::function<void(bool)> purchaseCallback);
};

}  // namespace game
