/*
 * Keeps resources that refill over time, such as lives and energy. RefillableResource stores only
 * the second at which the current period began and works out from the clock how many units are
 * due, so time spent with the game closed counts as well. The service ticks each resource on
 * update, passes inventory changes to it, saves the record whenever its timer event fires, and
 * forwards the events. The last part finds which resource is empty and opens the matching popup.
 * Records from the old keys should be moved before a resource is registered, because it keeps the
 * handler it was given.
 */
#include "game/economy/RefillableResourceService.h"

#include <cmath>

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyType.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTracking.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/MissingRefillableCurrencyPopupParams.h"
#include "game/player/GameData.h"
#include "game/system/EngineEventsService.h"
#include "game/ui/UIService.h"

namespace game {

class MissingEnergyPopup;
class MissingLivesPopup;
class MissingRefillableCurrencyPopup;

static const int64_t TicksPerSecond = Duration::FromSeconds(1).ticks;
static const DateTime UnixStart(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc);

void RefillableResourcePersistentData::Describe(Fields& f) { f(NAMED(HasData))(NAMED(TimeRechargeStartedUnix)); }

std::optional<DateTime> RefillableResourcePersistentData::TimeRechargeStarted() const {
  if (!TimeRechargeStartedUnix) return {};
  return UnixStart + Duration{TimeRechargeStartedUnix * TicksPerSecond};
}

// ---- One resource

RefillableResource::RefillableResource(Ptr<InventoryService> inventory, Ptr<ITimeService> time, Ptr<RefillableResourceConfig> config,
                                       Ptr<RefillablePersistentValue> data, ResourceType type)
    : Config(std::move(config)),
      Type(type),
      m_inventoryService(std::move(inventory)),
      m_timeService(std::move(time)),
      m_data(std::move(data)),
      m_secondsToRecharge(int64_t(Config->TimeRechargeMinutes) * 60) {
  // With 0 minutes IsRecharging stays false, so no unit is ever given by time; 30 minutes make a
  // period of 1800 seconds.
  if (m_secondsToRecharge < 1) LogChannels::RemoteConfig.LogError(EnumName(type) + " doesn't come back: it takes less than a minute");
  // If the clock can't be trusted yet, m_isOfflineRefillDue stays true and Tick catches up later.
  if (m_timeService->IsTimeValidEnough()) ApplyOfflineRefill();
}

int RefillableResource::Quantity() const { return m_inventoryService->GetResourceAmount(Type); }
void RefillableResource::StartPeriod() { Data().TimeRechargeStartedUnix = m_timeService->CurrentUnixTimeSeconds(); }

// Negative when the clock now stands before the stored start.
double RefillableResource::ElapsedSeconds() const {
  const Duration sinceUnixStart = m_timeService->CurrentDateTimeUtc() - UnixStart;
  return sinceUnixStart.Seconds() - double(Data().TimeRechargeStartedUnix);
}

// Brings the record in line with the present amount and cap. A full resource loses its start time,
// and one below the cap without a start begins a period now. So if the cap was raised from 5 to 8
// while 5 units were held, the wait starts today and nothing is given for the past.
void RefillableResource::ApplyOfflineRefill() {
  m_isOfflineRefillDue = false;
  if (IsRecharging()) return CheckElapsedSeconds(true);
  const bool isFull = Quantity() >= MaxCap();
  if (isFull && !Data().TimeRechargeStartedUnix) return;
  if (isFull)
    Data().TimeRechargeStartedUnix = 0;
  else
    StartPeriod();
  OnTimerUpdated.Raise(Type, GetTimeToNextRefill());
}

void RefillableResource::Tick() {
  if (!m_timeService->IsTimeValidEnough()) return;
  if (m_isOfflineRefillDue) ApplyOfflineRefill();
  if (IsRecharging()) CheckElapsedSeconds(false);
}

// Gives all units due at once and keeps the rest of the time. With a period of 1800 s, a cap of 5,
// 1 unit held and 4000 s elapsed, 2 periods have passed: 2 units are added, the start moves on by
// 3600 s, and 400 s already count towards the next. With 4 units held only 1 is added and the
// start becomes 0.
void RefillableResource::CheckElapsedSeconds(bool fromOffline) {
  // A start in the future would hold back the refill until the clock caught up, so the period
  // begins anew. Up to one second of difference is tolerated.
  if (ElapsedSeconds() < -1) {  // the clock ran ahead when it began, by years perhaps
    StartPeriod();
    return OnTimerUpdated.Raise(Type, GetTimeToNextRefill());
  }
  const double elapsed = ElapsedSeconds(), period = double(m_secondsToRecharge);
  if (elapsed < period) {
    if (fromOffline) OnTimerUpdated.Raise(Type, GetTimeToNextRefill());
    return;
  }
  // Read before the transaction, because the inventory change can come back through AmountChanged
  // and write this field.
  const int64_t start = Data().TimeRechargeStartedUnix;
  const double periods = std::floor(elapsed / period);
  // The minimum is taken in double, so a huge number of periods is cut down before the cast to
  // int. It is at least 1 here, as IsRecharging requires an amount below the cap.
  const int gained = int(std::min(periods, double(MaxCap() - Quantity())));
  AddTimeInventoryTransaction(gained, period * gained);
  Data().TimeRechargeStartedUnix = Quantity() < MaxCap() ? start + int64_t(periods) * m_secondsToRecharge : 0;
  OnAmountChanged.Raise(Quantity());
  OnTimerUpdated.Raise(Type, GetTimeToNextRefill());
  // Raised for a unit that came back during play, not for those made up from the time away.
  if (!fromOffline) OnRefillTimeOut.Raise(Type);
}

void RefillableResource::AddTimeInventoryTransaction(int amount, double elapsedSecondsAddingResources) {
  m_inventoryService
      ->StartTransaction(InventoryTransactionPlacement::time, InventoryTransactionSubPlacement::TIME, InventoryTransactionPlacementId::TIME,
                         {{"elapsed_time", elapsedSecondsAddingResources}})
      ->AddResource(Type, amount)
      .FinishTransaction();
}

// A running period isn't disturbed by further spending. With a cap of 5, going from 5 to 4 starts
// the period, 4 to 3 leaves it running, and 4 to 5 ends it.
void RefillableResource::AmountChanged(int startAmount, int newAmount) {
  if (newAmount >= MaxCap())
    Data().TimeRechargeStartedUnix = 0;
  else if (startAmount >= MaxCap() || !Data().TimeRechargeStartedUnix)
    StartPeriod();
  OnAmountChanged.Raise(newAmount);
  OnTimerUpdated.Raise(Type, GetTimeToNextRefill());
}

std::optional<Duration> RefillableResource::GetTimeToNextRefill() const {
  if (!IsRecharging()) return {};
  // A period can be over before the next Tick sees it, so the remaining time stops at zero.
  return Duration::FromSeconds(std::max(0., double(m_secondsToRecharge) - ElapsedSeconds()));
}

std::optional<Duration> RefillableResource::GetTimeToFullRefill() const {
  const std::optional<Duration> next = GetTimeToNextRefill();
  if (!next) return {};
  // The next unit is already covered by the first term. With a cap of 5, 2 units held, a period of
  // 1800 s and 600 s to go, this gives 600 + 2 * 1800 = 4200 s.
  return *next + Duration::FromSeconds(double(m_secondsToRecharge) * (MaxCap() - Quantity() - 1));
}

// ---- All of them

RefillableResourceService::RefillableResourceService(Ptr<EngineEventsService> events, Ptr<InventoryService> inventory,
                                                     Ptr<ITimeService> time)
    : m_engineEventsService(std::move(events)), m_inventoryService(std::move(inventory)), m_timeService(std::move(time)) {
  m_engineEventsService->OnUpdate.Add(this, &RefillableResourceService::OnUpdate);
  m_inventoryService->InventoryChanged.Add(this, &RefillableResourceService::OnInventoryChanged);
  GameData::OnEraseAllData().Add(this, &RefillableResourceService::ResetPersistedData);
}

void RefillableResourceService::Dispose() {
  // Unregistering doesn't erase the entry, so the map can be walked meanwhile.
  for (auto [type, resource] : m_refillableResources) UnregisterRefillableCurrency(type);
  m_engineEventsService->OnUpdate.RemoveAll(this);
  m_inventoryService->InventoryChanged.RemoveAll(this);
  GameData::OnEraseAllData().RemoveAll(this);
  m_refillableResources.Clear();
}

void RefillableResourceService::RegisterRefillableCurrency(Ptr<RefillableResourceConfig> config, ResourceType type) {
  UnregisterRefillableCurrency(type);
  const auto resource =
      Make<RefillableResource>(m_inventoryService, m_timeService, std::move(config), GetPersistentDataHandler(type), type);
  m_refillableResources[type] = resource;
  // Hooked up only after the constructor has applied the offline refill, so the timer event raised
  // in there reaches nobody and doesn't save the record.
  resource->OnTimerUpdated.Add(this, &RefillableResourceService::OnRefillableResourceTimerUpdated);
  resource->OnRefillTimeOut.Add(this, &RefillableResourceService::OnTimeOut);
  SavePersistedData(type);  // or the next start would give the same units again
}

void RefillableResourceService::UnregisterRefillableCurrency(ResourceType type) {
  const Ptr<RefillableResource> resource = GetResource(type);
  if (!resource) return;
  resource->OnTimerUpdated.RemoveAll(this);
  resource->OnRefillTimeOut.RemoveAll(this);
}

Ptr<RefillableResource> RefillableResourceService::GetResource(ResourceType type) const {
  const Ptr<RefillableResource>* resource = m_refillableResources.Find(type);
  return resource ? *resource : nullptr;
}

std::optional<Duration> RefillableResourceService::GetTimeToNextRefill(ResourceType type) const {
  const Ptr<RefillableResource> resource = GetResource(type);
  return resource ? resource->GetTimeToNextRefill() : std::nullopt;
}

std::optional<Duration> RefillableResourceService::GetTimeToFullRefill(ResourceType type) const {
  const Ptr<RefillableResource> resource = GetResource(type);
  return resource ? resource->GetTimeToFullRefill() : std::nullopt;
}

// ---- What is stored

static Ptr<RefillablePersistentValue> OpenRecord(const std::string& key) {
  using Record = std::shared_ptr<RefillableResourcePersistentData>;
  const ConflictRule<Record> latest = ConflictResolution::Latest;
  const auto value = Make<RefillablePersistentValue>(key, std::make_shared<RefillableResourcePersistentData>(), latest);
  // Callers dereference Value() without a test, so a record that reads as null is reset here.
  if (!value->Value()) value->Reset();
  return value;
}

Ptr<RefillablePersistentValue> RefillableResourceService::GetPersistentDataHandler(ResourceType type) {
  Ptr<RefillablePersistentValue>& handler = m_persistenceHandlers[type];
  if (!handler) handler = OpenRecord(GetSaveKey(type));
  return handler;
}

// A resource registered earlier goes on using the handler it was built with, so this belongs
// before RegisterRefillableCurrency.
void RefillableResourceService::SetPersistentDataHandler(ResourceType type, Ptr<RefillablePersistentValue> handler) {
  Ptr<RefillablePersistentValue>& own = m_persistenceHandlers[type];
  if (own)
    Log::Write(LogType::Warning, Format("[RefillableResourceService] Overriding existing persistence handler for {0}", EnumName(type)));
  own = std::move(handler);
}

void RefillableResourceService::SavePersistedData(ResourceType type) {
  const Ptr<RefillablePersistentValue> handler = GetPersistentDataHandler(type);
  // The fields are edited in place behind a shared pointer, so the value passed is the very
  // pointer already held; hence the forced set.
  handler->SetValueForced(handler->Value());
}

void RefillableResourceService::InitializeData(ResourceType type) {
  if (!GetResource(type)) return;
  GetPersistedData(type).HasData = true;
  SavePersistedData(type);
}

void RefillableResourceService::ResetPersistedData() {
  // Goes through registered resources only. They fetch Value() anew at each access, so they see
  // the reset record.
  for (auto [type, resource] : m_refillableResources) GetPersistentDataHandler(type)->Reset();
}

// Moves a record from its old key, named after the currency type, to the one named after the
// resource type. Records without HasData are skipped, so those never used don't replace anything.
// The new record is written before the old one is reset.
void RefillableResourcesPreprocessor::Process() {
  for (const CurrencyType type : {CurrencyType::Lives, CurrencyType::EnergyGameplay}) {
    const Ptr<RefillablePersistentValue> old = OpenRecord("refill_currency_" + EnumName(type));
    if (!old->Value()->HasData) continue;
    const ResourceType resource = CurrencyTypeExtensions::ToResourceType(type);
    const Ptr<RefillablePersistentValue> handler = OpenRecord(RefillableResourceService::GetSaveKey(resource));
    handler->SetValueForced(old->Value());
    m_service->SetPersistentDataHandler(resource, handler);
    old->Reset();
  }
}

// ---- Events

void RefillableResourceService::OnUpdate() {
  for (auto [type, resource] : m_refillableResources) resource->Tick();
}

void RefillableResourceService::OnInventoryChanged(ResourceType type, int before, int change, const InventoryTransactionTrackingData&) {
  const Ptr<RefillableResource> resource = GetResource(type);
  if (!resource) return;
  // Comes first, so that the timer is up to date before the listeners below hear of the change.
  resource->AmountChanged(before, before + change);
  if (change > 0) OnResourceAdded.Raise(type);
  if (change < 0) OnResourceRemoved.Raise(type);
}

void RefillableResourceService::OnRefillableResourceTimerUpdated(ResourceType type, std::optional<Duration> timeToNext) {
  SavePersistedData(type);
  OnResourceTimerUpdated.Raise(type, timeToNext);
}

// ---- When one has run out

Ptr<IRefillableData> RefillableResourceService::TryGetEmptyRefillableCurrency() const {
  // Lives go before energy: if both are active and empty, the player is asked about lives.
  if (const auto lives = LivesSystemService::FindActive(); lives && !lives->HasLives()) return lives;
  if (const auto energy = EnergySystemService::FindActive(); energy && !energy->HasEnergy()) return energy;
  return nullptr;
}

void RefillableResourceService::OpenMissingRefillablePopupAsync(std::function<void(bool)> onPurchaseResult) {
  const Ptr<IRefillableData> currency = TryGetEmptyRefillableCurrency();
  if (!currency) return Log::Write(LogType::Error, "[RefillableCurrencyService] no refillable found");
  const Type& screen = currency.As<LivesSystemService>()    ? TypeOf<MissingLivesPopup>()
                       : currency.As<EnergySystemService>() ? TypeOf<MissingEnergyPopup>()
                                                            : TypeOf<MissingRefillableCurrencyPopup>();
  // Captures nothing and takes the params by value, so the coroutine still owns them after this
  // method has returned.
  const auto open = [](const Type& type, MissingRefillableCurrencyPopupParams params) -> Task<> {
    const auto ui = ServiceLocator::FindGlobal<UIService>();
    if (ui) co_await ui->OpenScreenAsync(type, UIService::With(std::move(params)), UILayer::Popups);
  };
  Start(open(screen, {{}, currency->RefillCost(), currency->HasRVCost(), currency->RefillReward(), std::move(onPurchaseResult)}));
}

void RefillableResourceService::DEBUG_RemoveSecondsToNextRefill(ResourceType type, int seconds) {
  const Ptr<RefillableResource> resource = GetResource(type);
  if (!resource || !resource->Data().TimeRechargeStartedUnix) return;
  // An earlier start means more time has passed: with 600 s left, removing 200 leaves 400. Units
  // that fall due are given by the next Tick.
  resource->Data().TimeRechargeStartedUnix -= seconds;
  SavePersistedData(type);
  OnResourceTimerUpdated.Raise(type, GetTimeToNextRefill(type));
}

// The callback is passed on only when the result is false; on true it is never called, and the
// caller simply goes ahead.
bool RefillableResourcePrecondition::CheckConditionsMet(std::function<void(bool)> purchaseCallback) {
  const auto service = ServiceLocator::FindGlobal<RefillableResourceService>();
  if (!service || !service->TryGetEmptyRefillableCurrency()) return true;
  service->OpenMissingRefillablePopupAsync(std::move(purchaseCallback));
  return false;
}

void RefillableResourceConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(RefillCost))(NAMED(HasRVCost))(NAMED(TimeRechargeMinutes))(NAMED(MaxCap));
}

}  // namespace game
