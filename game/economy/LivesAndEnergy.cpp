/*
 * Runs the two balances that refill over time, lives and energy, on top of the inventory and the
 * refill service. Process has to run before the rest is of use: it registers the resource, gives
 * the first units, reads the price and adds the listeners. Every change of a balance then goes
 * through an inventory transaction. Lives are also taken by signals for lost or abandoned levels,
 * while energy is taken only when RemoveEnergy is called.
 */
#include "game/economy/LivesAndEnergy.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/BoostersConfig.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTracking.h"
#include "game/economy/RVButton.h"
#include "game/economy/Reward.h"
#include "game/publisher/LocalNotificationManager.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UiConfigs.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using SubPlacement = InventoryTransactionSubPlacement;

bool IsInPlay(ResourceType type) {
  switch (type) {
    case ResourceType::Lives:
      return ABTestLoader::GetRemoteConfig<LivesSystemConfig>()->IsActive;
    case ResourceType::EnergyGameplay:
      return ABTestLoader::GetRemoteConfig<EnergySystemConfig>()->IsActive;
    case ResourceType::SkipIts:
      return ABTestLoader::GetRemoteConfig<SkipItConfig>()->Active;
    default: {
      // A resource that is no booster has no switch of its own and counts as in play.
      const BoosterType booster = BoosterTypeExtensions::FromResourceType(type);
      return booster == BoosterType::None || ABTestLoader::GetRemoteConfig<BoostersConfig>()->IsOffered(booster);
    }
  }
}

RefillableSystem::RefillableSystem(ResourceType type, int extraFirst, Ptr<RefillableResourceConfig> config, Ptr<InventoryService> inventory,
                                   Ptr<RefillableResourceService> refillables)
    : m_type(type),
      m_extraFirst(extraFirst),
      m_config(std::move(config)),
      m_inventoryService(std::move(inventory)),
      m_refillableResourceService(std::move(refillables)) {}

int RefillableSystem::Balance() const { return m_inventoryService->GetResourceAmount(m_type); }
bool RefillableSystem::HasRVCost() const { return m_config->HasRVCost && RVButton::IsInUse(); }
Ptr<IReward> RefillableSystem::RefillCost() const { return m_refillCost; }
// The reward is a whole cap, not the missing part: with a cap of 5 it is 5, whatever the balance.
Ptr<IReward> RefillableSystem::RefillReward() const { return Make<RewardCurrency>(m_type, m_config->MaxCap, ""); }

void RefillableSystem::Process() {
  if (!IsActive()) return;
  // Registration comes first and on every run, as it hands over the config; the calls after it
  // name only the type.
  m_refillableResourceService->RegisterRefillableCurrency(m_config, m_type);
  if (!m_refillableResourceService->HasSavedData(m_type)) {
    m_refillableResourceService->InitializeData(m_type);
    // First units are given only when no refill data was saved and the player holds none. A cap of
    // 5 with 2 extra starts the player at 7.
    if (const int first = AddInRange(m_config->MaxCap, m_extraFirst); first > 0 && !m_inventoryService->HasResource(m_type))
      m_inventoryService
          ->StartTransaction(InventoryTransactionPlacement::initial_resources, SubPlacement::FEATURE_UNLOCKED,
                             SubPlacement::FEATURE_UNLOCKED)
          ->AddResource(m_type, first)
          .FinishTransaction();
  }
  // RefillCost returns this stored price, so it is null until Process has run.
  m_refillCost = GetRefillCost();
  // A repeated Process renews the price but stops here while the listeners are in place, so they
  // are not added twice.
  if (std::exchange(m_listenersAdded, true)) return;
  m_refillableResourceService->OnResourceRemoved.Add(this, &RefillableSystem::OnResourceRemoved);
  AddListeners();
}

void RefillableSystem::OnResourceRemoved(ResourceType type) {
  const Ptr<LocalNotificationScheduler> reminders = LocalNotificationManager::FindScheduler();
  // Lives and energy both listen to this event, so each must ignore the other's type.
  if (type != m_type || !reminders) return;
  type == ResourceType::Lives ? reminders->ScheduleLivesNotifications() : reminders->ScheduleEnergiesNotifications();
}

Ptr<IReward> RefillableSystem::GetRefillCost() const {
  const std::vector<Ptr<IReward>> costs = GetConfigRefillCosts();
  // Only the first configured price counts; null means that the refill can't be bought.
  return costs.empty() ? nullptr : costs.front();
}

// Expects a JSON array of objects. Each pair of name and amount becomes an entry of its own, so
// one object with two names gives two prices. Text that can't be parsed, or an amount that is no
// number, is logged and leaves no price at all instead of stopping the start.
std::vector<Ptr<IReward>> RefillableSystem::GetConfigRefillCosts() const {
  if (m_config->RefillCost.empty()) return {};
  try {
    std::vector<OrderedMap<std::string, int>> costs;
    for (const Json& item : ParseJson(m_config->RefillCost))
      for (const auto& [name, amount] : item.items()) costs.emplace_back()[name] = amount.get<int>();
    return RewardsListParser::RewardsFromDictionary(costs, "");
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError("The price of " + EnumName(m_type) + " can't be read: " + error.what());
    return {};
  }
}

void RefillableSystem::Add(InventoryTransaction& transaction, int amount, bool aboveMaxCap) {
  // With a cap of 5 and a balance of 4, an amount of 3 shrinks to 1. A balance of 7 makes it -2,
  // and the check below then adds nothing, so units above the cap are not taken away.
  if (!aboveMaxCap) amount = std::min(amount, m_config->MaxCap - Balance());
  if (amount > 0) transaction.AddResource(m_type, amount);
}

bool RefillableSystem::Remove(InventoryTransactionPlacement placement, const std::string& subplacement, const std::string& placementId,
                              int amount) {
  // Only an empty balance is refused, before any transaction starts; amount itself is not compared
  // with the balance.
  if (Balance() < 1) return false;
  m_inventoryService->StartTransaction(placement, subplacement, placementId)->RemoveResource(m_type, amount).FinishTransaction();
  return true;
}

void RefillableSystem::DEBUG_REFILL() {
  const int missing = m_config->MaxCap - Balance();
  // The difference is negative when the balance is above the cap.
  if (missing < 1) return;
  m_inventoryService->StartTransaction(InventoryTransactionPlacement::cheats)->AddResource(m_type, missing).FinishTransaction();
}

// A service that is absent and one that is switched off both give null, so callers need a single
// check.
template <class System> static Ptr<System> FindActiveSystem() {
  const auto system = ServiceLocator::FindGlobal<System>();
  return system && system->IsActive() ? system : nullptr;
}

// ---- Lives

Ptr<LivesSystemService> LivesSystemService::FindActive() { return FindActiveSystem<LivesSystemService>(); }

LivesSystemService::LivesSystemService(Ptr<InventoryService> inventory, Ptr<RefillableResourceService> refillables,
                                       Ptr<SignalService> signals, Ptr<LivesSystemConfig> config)
    : RefillableSystem(Type, config->ExtraLivesFirstSession, config, std::move(inventory), std::move(refillables)),
      m_signalService(std::move(signals)) {}

void LivesSystemService::AddListeners() {
  m_signalService->ObserveSignal<AppExitWhilePlayingSagaMapSignal>(this, &LivesSystemService::OnAppExit);
  m_signalService->ObserveSignal<GameFinishedSignal>(this, &LivesSystemService::OnGameFinished);
}

void LivesSystemService::Dispose() {
  // The flag stays unset if Process found the system switched off, and then there is nothing to
  // remove.
  if (!std::exchange(m_listenersAdded, false)) return;
  m_signalService->RemoveSignalObserver<AppExitWhilePlayingSagaMapSignal>(this, &LivesSystemService::OnAppExit);
  m_signalService->RemoveSignalObserver<GameFinishedSignal>(this, &LivesSystemService::OnGameFinished);
}

void LivesSystemService::OnGameFinished(const GameFinishedSignal& signal) {
  // A win costs nothing, and neither does a loss in a special mode.
  if (!signal.DidWin() && !signal.SpecialMode) RemoveLiveOfLevel();
}

void LivesSystemService::RemoveLiveOfLevel() {
  // The round's id goes along as the placement id, which ties the lost life to its level in
  // reports.
  RemoveLive(InventoryTransactionPlacement::game_finish, SubPlacement::PROGRESSION_GAME, sdk::AnalyticsStorageHelper::GetGameRoundId(), 1);
}

void LivesSystemService::RemoveLive(InventoryTransactionPlacement placement, const std::string& subplacement,
                                    const std::string& placementId, int amount) {
  if (!Remove(placement, subplacement, placementId, amount)) LogChannels::LivesSystem.LogError("Can't remove lives when are already 0");
}

// ---- Energy

Ptr<EnergySystemService> EnergySystemService::FindActive() { return FindActiveSystem<EnergySystemService>(); }

EnergySystemService::EnergySystemService(Ptr<InventoryService> inventory, Ptr<RefillableResourceService> refillables,
                                         Ptr<EnergySystemConfig> config)
    : RefillableSystem(Type, config->ExtraInFirstSession, config, std::move(inventory), std::move(refillables)) {}

void EnergySystemService::RemoveEnergy(InventoryTransactionPlacement placement, const std::string& subplacement,
                                       const std::string& placementId, int amount) {
  if (!Remove(placement, subplacement, placementId, amount)) LogChannels::EnergySystem.LogError("Can't remove energy when are already 0");
}

// The base adds its own fields first; without that call they would be missing from the
// description.
void LivesSystemConfig::Describe(Fields& f) { RefillableResourceConfig::Describe(f), f(NAMED(ExtraLivesFirstSession)); }

void EnergySystemConfig::Describe(Fields& f) { RefillableResourceConfig::Describe(f), f(NAMED(ExtraInFirstSession)); }

}  // namespace game
