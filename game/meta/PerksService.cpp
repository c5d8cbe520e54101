/*
 * Turns seconds held as an inventory resource into a saved expiry time, and switches perks on and
 * off by it. A gain reaches OnInventoryChanged, which empties the balance and hands the seconds to
 * ActivateOrExtendPerk; a manual perk waits for ActivateManualPerk instead. A timer, the return
 * from a pause or a new start of the service leads to CheckAllPerksExpiry, which ends what has run
 * out. PerksAnalyticsService listens to the service's events, keeps its counts in the same
 * PerkData and sends a report when a perk ends.
 */
#include "game/meta/PerksService.h"

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/InventoryService.h"
#include "game/levels/StageProgression.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/system/EngineEventsService.h"

namespace game {

void PerkData::LevelPlayEntry::Describe(Fields& f) { f(NAMED(LevelId))(NAMED(TimesPlayed)); }

void PerkData::Describe(Fields& f) {
  f(NAMED(Type))(NAMED(ExpiryTimestampUtc))(NAMED(TutorialCompleted))(NAMED(ActivationTimestampUtc))(NAMED(ActivationSessionCount));
  f(NAMED(AnalyticsExpiryTimestampUtc))(NAMED(LevelsPlayed));
}

// The zero in ActivationTimestampUtc also marks that nothing is left to report. The real expiry
// and the tutorial flag stay as they are.
void PerkData::ClearActivityTracking() {
  ActivationTimestampUtc = AnalyticsExpiryTimestampUtc = ActivationSessionCount = 0;
  LevelsPlayed.clear();
}

void PerksPersistentData::Describe(Fields& f) { f(NAMED(Perks)); }

// Adding an entry can move the whole vector, so don't keep a reference for one type while asking
// for another that may have no entry yet.
PerkData& PerksPersistentData::GetData(PerkType type) {
  for (PerkData& data : Perks)
    if (data.Type == type) return data;
  Perks.emplace_back().Type = type;
  return Perks.back();
}

// ---- One perk

bool Perk::IsActive() const { return RemainingTime().ticks > 0; }

// With an expiry of 1300 this gives 50 seconds at 1250 and 0 at 1300 or later. IsActive rests on
// it, so a perk ends by the clock even before anything has cleared its expiry.
Duration Perk::RemainingTime() const {
  const int64_t expiry = m_service->Data(PerkType()).ExpiryTimestampUtc;
  return Duration::FromSeconds(double(expiry < 1 ? 0 : std::max<int64_t>(0, expiry - m_service->m_timeService->CurrentUnixTimeSeconds())));
}

// One unit of the resource is one second: a balance of 600 is ten minutes.
Duration Perk::UnactivatedTime() const {
  return Duration::FromSeconds(std::max(0, m_service->m_inventoryService->GetResourceAmount(ResourceType())));
}

// A perk must be in this list for the service to know it. It needs its Config from the start,
// because the enabled check and the activation mode read it without a null check.
std::vector<Ptr<Perk>> PerkFactory::CreateAllPerks() {
  const auto noAds = Make<TimedNoAdsPerk>();
  noAds->Config = ABTestLoader::GetRemoteConfig<TimedNoAdsPerkConfig>();
  return {noAds};
}

// ---- The service

PerksService::PerksService(Ptr<PerksConfig> config, Ptr<InventoryService> inventory, Ptr<ITimeService> time,
                           Ptr<EngineEventsService> events, Ptr<SignalService> signals)
    : m_config(std::move(config)),
      m_inventoryService(std::move(inventory)),
      m_timeService(std::move(time)),
      m_engineEventsService(std::move(events)),
      m_signalService(std::move(signals)),
      m_perks(PerkFactory::CreateAllPerks()),
      m_persistentData("pv_perks_persistent_data", std::make_shared<PerksPersistentData>(), ConflictResolution::Latest) {
  // Data() dereferences the value unchecked, so a null one has to be replaced before the first use
  // below.
  if (!m_persistentData.Value()) m_persistentData.Reset();
  // Must come before the expiry check: a perk reads its data and the clock through m_service.
  for (const Ptr<Perk>& perk : m_perks) perk->m_service = this;
  m_inventoryService->InventoryChanged.Add(this, &PerksService::OnInventoryChanged);
  m_engineEventsService->OnApplicationPause.Add(this, &PerksService::OnApplicationPause);
  m_signalService->ObserveSignal<ClearAllPersistentDataSignal>(this, &PerksService::OnClearAllPersistentData);
  // Nobody can have subscribed to PerkExpired yet. A perk that ran out while the game was closed
  // ends here unheard, and the constructor of PerksAnalyticsService reports it afterwards.
  CheckAllPerksExpiry();
  // These perks go on from an earlier run, so no Activated event is raised; it would make the
  // analytics start their counts afresh.
  for (const Ptr<Perk>& perk : ActivePerks()) {
    if (!IsEnabled(*perk)) continue;
    perk->Activate();
    ScheduleExpiryTask(*perk);
  }
}

void PerksService::Dispose() {
  m_inventoryService->InventoryChanged.RemoveAll(this);
  m_engineEventsService->OnApplicationPause.RemoveAll(this);
  m_signalService->RemoveSignalObserver<ClearAllPersistentDataSignal>(this, &PerksService::OnClearAllPersistentData);
  for (auto& [type, expiry] : m_expiryTaskTokens) expiry.Cancel();
  m_expiryTaskTokens.clear();
  // The saved expiry isn't touched, so the next service to be constructed picks the perk up again.
  for (const Ptr<Perk>& perk : ActivePerks()) perk->Deactivate();
}

std::vector<Ptr<Perk>> PerksService::ActivePerks() const {
  std::vector<Ptr<Perk>> active;
  for (const Ptr<Perk>& perk : m_perks)
    if (perk->IsActive()) active.push_back(perk);
  return active;
}

Ref<Perk> PerksService::GetPerk(PerkType type) const {
  for (const Ptr<Perk>& perk : m_perks)
    if (perk->PerkType() == type) return perk;
  return {};
}

// Looks at the configs alone, while IsPerkActive looks at the time left alone. A perk can be
// disabled and still have time running.
bool PerksService::IsPerkEnabled(PerkType type) const {
  const Ref<Perk> perk = GetPerk(type);
  return perk && IsEnabled(*perk);
}

bool PerksService::IsPerkActive(PerkType type) const {
  const Ref<Perk> perk = GetPerk(type);
  return perk && perk->IsActive();
}

void PerksService::SetTutorialCompletedForPerk(PerkType type, bool completed) {
  Data(type).TutorialCompleted = completed;
  Save();
}

// ---- Time that comes

void PerksService::OnInventoryChanged(ResourceType type, int, int change, const InventoryTransactionTrackingData&) {
  // Spending adds no time, and changes made while the service itself empties a balance must not
  // start it again.
  if (change < 1 || m_isConsumingResource) return;
  for (const Ptr<Perk>& perk : m_perks) {
    if (perk->ResourceType() != type) continue;
    // The seconds of a disabled perk are taken out and dropped, so they don't pile up for the day
    // it is enabled.
    if (!IsEnabled(*perk))
      ConsumeResourceFromInventory(*perk);
    else if (perk->Config->ActivationMode == ActivationMode::Automatic)
      ActivateOrExtendPerk(*perk, ConsumeResourceFromInventory(*perk));  // with what waited there since the mode was another
  }
}

// Returns the seconds taken, 0 when there were none. The caller must pass them on, since they are
// gone from the inventory by then.
int PerksService::ConsumeResourceFromInventory(const Perk& perk, bool isCheat) {
  const int balance = m_inventoryService->GetResourceAmount(perk.ResourceType());
  if (balance < 1) return 0;
  // Raised before the transaction and lowered after it, so that OnInventoryChanged ignores
  // whatever the withdrawal sets off.
  m_isConsumingResource = true;
  const Ptr<InventoryTransaction> transaction =
      isCheat ? m_inventoryService->StartTransaction(InventoryTransactionPlacement::cheats)
              : m_inventoryService->StartTransaction(InventoryTransactionPlacement::perk_activation, perk.PerkId(),
                                                     ToLower(EnumName(perk.Config->ActivationMode)));
  transaction->RemoveResource(perk.ResourceType(), balance).FinishTransaction();
  m_isConsumingResource = false;
  return balance;
}

// A running perk grows from its old end, an idle one from now. With 600 seconds to add at time
// 1000, an expiry of 1300 becomes 1900; without time left it becomes 1600.
void PerksService::ActivateOrExtendPerk(Perk& perk, int secondsToAdd) {
  if (secondsToAdd < 1) return;
  PerkData& data = Data(perk.PerkType());
  // Has to be read before the expiry changes, as afterwards the perk would count as active in both
  // cases.
  const bool wasActive = perk.IsActive();
  data.ExpiryTimestampUtc = (wasActive ? data.ExpiryTimestampUtc : m_timeService->CurrentUnixTimeSeconds()) + secondsToAdd;
  // This copy outlives the expiry, which CheckAllPerksExpiry sets to zero before the report is
  // made.
  data.AnalyticsExpiryTimestampUtc = data.ExpiryTimestampUtc;
  Save();
  if (wasActive) {
    const Duration added = Duration::FromSeconds(secondsToAdd);
    perk.TimeExtended.Raise(added);
    PerkTimeExtended.Raise(perk, added);
  } else {
    perk.Activate();
    perk.Activated.Raise();
    PerkActivated.Raise(perk);
  }
  // Needed after an extension too: the old timer would wake at the former end.
  ScheduleExpiryTask(perk);
}

// The missing perk is ruled out first because the later checks dereference it. When a check fails,
// the inventory stays untouched and a warning is logged.
void PerksService::ActivateManualPerk(PerkType type) {
  const Ref<Perk> perk = GetPerk(type);
  std::string problem;
  if (!perk)
    problem = "perk type {0} is not registered.";
  else if (perk->Config->ActivationMode != ActivationMode::Manual)
    problem = "perk {0} is not a Manual perk (mode: {1}).";
  else if (!IsEnabled(*perk))
    problem = "perk {0} is disabled in config.";
  else if (perk->UnactivatedTime().Seconds() < 1)
    problem = "perk {0} has no pending time in inventory.";
  if (problem.empty()) return ActivateOrExtendPerk(*perk, ConsumeResourceFromInventory(*perk));
  const std::string mode = perk ? EnumName(perk->Config->ActivationMode) : "";
  Log::Write(LogType::Warning, Format("[PerksService] ActivateManualPerk: " + problem, type, mode));
}

// ---- Time that ends

void PerksService::ScheduleExpiryTask(Perk& perk) {
  // One wait per perk type: the previous one is cancelled, and a fresh source keeps the new wait
  // apart from it.
  CancelSource& expiry = m_expiryTaskTokens[perk.PerkType()];
  expiry.Cancel();
  expiry = CancelSource();
  if (perk.IsActive()) Start(ExpireLater(perk.RemainingTime().Seconds(), expiry));
}

Task<> PerksService::ExpireLater(double seconds, Token token) {
  // A cancelled wait stops here, so a replaced timer does nothing. Unscaled time keeps the wait
  // independent of a slowed or halted game.
  if (co_await Quietly(Delay(seconds, Clock::Unscaled, token))) co_return;
  CheckAllPerksExpiry();
  for (const Ptr<Perk>& perk : ActivePerks()) ScheduleExpiryTask(*perk);  // its clock was set back meanwhile
}

void PerksService::CheckAllPerksExpiry() {
  for (const Ptr<Perk>& perk : m_perks) {
    PerkData& data = Data(perk->PerkType());
    // An expiry of 0 means there is nothing to end, which keeps an idle perk from expiring again
    // on every check.
    if (data.ExpiryTimestampUtc < 1 || perk->IsActive()) continue;
    // Cleared and saved before the events, so a check started by a listener finds this perk
    // already done.
    data.ExpiryTimestampUtc = 0;
    Save();
    perk->Deactivate();
    perk->Expired.Raise();
    PerkExpired.Raise(*perk);
  }
}

void PerksService::OnApplicationPause(bool paused) {
  if (paused) return;
  CheckAllPerksExpiry();
  // The wait may not have kept pace with the real clock during the pause, so it is measured again
  // from the saved expiry.
  for (const Ptr<Perk>& perk : ActivePerks()) ScheduleExpiryTask(*perk);
}

void PerksService::OnClearAllPersistentData(const ClearAllPersistentDataSignal&) {
  // Listeners are told while the data still exists, because the report is built from it; the reset
  // below wipes it.
  for (const Ptr<Perk>& perk : ActivePerks()) {
    perk->Expired.Raise();
    PerkExpired.Raise(*perk);
  }
  DEBUG_ResetAllPerks();
}

// Raises no Expired events itself. Deactivation comes before the data reset, since without an
// expiry ActivePerks would no longer find these perks.
void PerksService::DEBUG_ResetAllPerks() {
  for (const Ptr<Perk>& perk : ActivePerks()) {
    m_expiryTaskTokens[perk->PerkType()].Cancel();
    perk->Deactivate();
  }
  for (const Ptr<Perk>& perk : m_perks) ConsumeResourceFromInventory(*perk, true);
  m_persistentData.Reset();
}

// Goes past both the inventory and the enabled check; fractions of a second are dropped.
void PerksService::DEBUG_AddTime(PerkType type, Duration duration) {
  if (const Ref<Perk> perk = GetPerk(type)) ActivateOrExtendPerk(*perk, int(duration.Seconds()));
}

void PerksService::DEBUG_ExpirePerk(PerkType type) {
  if (Data(type).ExpiryTimestampUtc < 1) return;
  // An expiry equal to now leaves 0 seconds, so the check below ends the perk along the usual
  // path, events included.
  Data(type).ExpiryTimestampUtc = m_timeService->CurrentUnixTimeSeconds();
  Save();
  CheckAllPerksExpiry();
}

// ---- Reports

PerksAnalyticsService::PerksAnalyticsService(Ptr<PerksService> perks, Ptr<SignalService> signals, Ptr<ITimeService> time)
    : m_perksService(std::move(perks)), m_signalService(std::move(signals)), m_timeService(std::move(time)) {
  m_perksService->PerkActivated.Add(this, &PerksAnalyticsService::OnPerkActivated);
  m_perksService->PerkExpired.Add(this, &PerksAnalyticsService::OnPerkExpired);
  m_signalService->ObserveSignal<GameFinishedSignal>(this, &PerksAnalyticsService::OnGameFinished);
  // Catches up on perks that ended before this object could listen. A start time still set on an
  // inactive perk means its report is outstanding.
  for (const Ptr<Perk>& perk : m_perksService->AllPerks())
    if (!perk->IsActive() && m_perksService->Data(perk->PerkType()).ActivationTimestampUtc > 0) OnPerkExpired(*perk);
}

void PerksAnalyticsService::Dispose() {
  m_perksService->PerkActivated.RemoveAll(this);
  m_perksService->PerkExpired.RemoveAll(this);
  m_signalService->RemoveSignalObserver<GameFinishedSignal>(this, &PerksAnalyticsService::OnGameFinished);
}

// An extension raises another event, so the start and the counts collected so far survive it.
void PerksAnalyticsService::OnPerkActivated(Perk& perk) {
  PerkData& data = m_perksService->Data(perk.PerkType());
  data.LevelsPlayed.clear();
  data.ActivationTimestampUtc = m_timeService->CurrentUnixTimeSeconds();
  data.ActivationSessionCount = GameData::SessionCount();
  m_perksService->Save();
}

void PerksAnalyticsService::OnGameFinished(const GameFinishedSignal&) {
  const auto stages = StageProgression::Instance();
  const std::string level = stages ? stages->CurrentStageName() : "";
  const std::vector<Ptr<Perk>> active = m_perksService->ActivePerks();
  for (const Ptr<Perk>& perk : active) {
    auto& levels = m_perksService->Data(perk->PerkType()).LevelsPlayed;
    auto entry = std::find_if(levels.begin(), levels.end(), [&](const auto& one) { return one.LevelId == level; });
    // A level's first game adds an entry with 0, which the next step makes 1; later games raise
    // the same entry.
    if (entry == levels.end()) entry = levels.insert(levels.end(), {level, 0});
    ++entry->TimesPlayed;
  }
  if (!active.empty()) m_perksService->Save();
}

// A perk started at 1000 that was to end at 1900 reports a duration of 900. Started in session 4,
// it reports 2 sessions when it ends in session 6, and 1 when it ends in session 4.
void PerksAnalyticsService::OnPerkExpired(Perk& perk) {
  PerkData& data = m_perksService->Data(perk.PerkType());
  int total = 0;
  Json levels = Json::object();
  for (const PerkData::LevelPlayEntry& entry : data.LevelsPlayed) {
    total += entry.TimesPlayed;
    levels[entry.LevelId] = entry.TimesPlayed;
  }
  Brindle::TrackCustomEventWithContext(perk.PerkId() + "_game_activity",
                                       {{"levels_played", JsonText({{"total_levels_played", total}, {"level_ids", levels}})},
                                        {"duration", int(data.AnalyticsExpiryTimestampUtc - data.ActivationTimestampUtc)},
                                        {"sessions_played", std::max(1, GameData::SessionCount() - data.ActivationSessionCount)}});
  // Must follow the report, which reads these fields. Clearing the start time stops the
  // constructor from reporting the same perk at the next launch.
  data.ClearActivityTracking();
  m_perksService->Save();
}

void PerksConfig::Describe(Fields& f) { f(NAMED(IsActive)); }

void PerkConfig::Describe(Fields& f) { f(NAMED(Enabled))(NAMED(ActivationMode)); }

}  // namespace game
