/*
 * Decides which boosters the player can use, gives out the first ones, and spends the chosen ones
 * when a match starts. Two sources are combined throughout: the persisted state tells locked, free
 * and unlocked apart, and the inventory tells how many are owned. Choices made before a match sit
 * in SelectedPreGameBoosters, which the shop events also fill, until OnGameStart spends them and
 * clears the map. The popup methods pick a screen by the kind of level and bonus, and go straight
 * on to the match when it can't be shown.
 */
#include "game/meta/BoostersService.h"

#include "game/core/Forced.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTracking.h"
#include "game/hole/PowerupsService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/StageProgression.h"
#include "game/meta/BoostersIAPService.h"
#include "game/meta/PlayerAttackService.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UIScreensDatabase.h"
#include "game/ui/UIService.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

// The index counts from 0, so index 0 gives level 1, which is compared directly with the unlock
// stages of the config.
static int LevelNumber() { return GameData::CurrentLevelIndex() + 1; }  // of the next match

BoostersService::BoostersService(Ptr<InventoryService> inventory, Ref<BoostersServiceSettings> settings, Ptr<BoostersIAPService> shop,
                                 Ptr<SignalService> signals)
    : m_inventoryService(std::move(inventory)),
      m_settings(std::move(settings)),
      m_shop(std::move(shop)),
      m_signalService(std::move(signals)) {
  // A booster that was just bought or granted is selected at once for the next match.
  m_shop->BoosterPurchasedEvent.Add(this, &BoostersService::OnBoosterGot);
  m_shop->FreeBoosterGrantedEvent.Add(this, &BoostersService::OnBoosterGot);
  m_signalService->ObserveSignal<ClearAllPersistentDataSignal>(this, &BoostersService::OnClearAllPersistentData);
}

// Mirrors the constructor: an observer added there has to be removed here too.
void BoostersService::Dispose() {
  m_shop->BoosterPurchasedEvent.RemoveAll(this);
  m_shop->FreeBoosterGrantedEvent.RemoveAll(this);
  m_signalService->RemoveSignalObserver<ClearAllPersistentDataSignal>(this, &BoostersService::OnClearAllPersistentData);
}

Ptr<BoostersConfig> BoostersService::Config() { return ABTestLoader::GetRemoteConfig<BoostersConfig>(); }
bool BoostersService::BuyMoreInProgress() const { return m_shop->CurrentBuyMoreType != BoosterType::None; }

const BoostersData& BoostersService::BoostersData() const {
  // The method returns a reference, so the fallback for absent settings has to outlive the call.
  static const game::BoostersData None;
  return m_settings ? m_settings->BoostersData : None;
}

int BoostersService::GetBoosterQuantity(BoosterType type) const {
  return m_inventoryService->GetResourceAmount(BoosterTypeExtensions::ToResourceType(type));
}

// ---- Unlocking

void BoostersService::Process() {
  if (!PreGameActive()) return;
  for (const BoosterType type : Config()->PregameBoosterTypes()) {
    // Only levels already passed count here. With an unlock stage of 5, nothing happens while
    // level 5 is next, because the tutorial can still offer the booster there; from level 6 on it
    // is unlocked without one.
    if (!IsLocked(type) || IsFree(type) || LevelNumber() <= Config()->PregameBoosterUnlockStage(type)) continue;
    // The order matters: giving sets TutorialStarted, and the call after it moves on to
    // TutorialFinished. The other way round, the booster would stay free. Stock is added only when
    // the player owns none.
    if (IsBuyMore(type)) GiveFreePreGameBooster(type);
    m_persistence.ConsumeFreeBooster(type);
  }
}

void BoostersService::UpdateFreeBoostersInventory(BoosterType type, int amount) {
  m_persistence.GiveFreeBooster(type);
  // The state has changed by now, so an amount of 0 still grants the free use but opens no
  // transaction.
  if (amount < 1) return;
  using SubPlacement = InventoryTransactionSubPlacement;
  m_inventoryService
      ->StartTransaction(InventoryTransactionPlacement::initial_resources, SubPlacement::FEATURE_UNLOCKED, SubPlacement::FEATURE_UNLOCKED)
      ->AddResource(BoosterTypeExtensions::ToResourceType(type), amount)
      .FinishTransaction();
}

// Serves both the pregame and the in-game list, with unlockStage naming the config method that
// holds the levels of that list. The walk ends at the first booster that is free or ready to
// unlock, so the order of the list decides.
BoosterType BoostersService::GetUnlockedBoosterFromList(const std::vector<BoosterType>& types,
                                                        int (BoostersConfig::*unlockStage)(BoosterType) const) {
  for (const BoosterType type : types) {
    if (IsFree(type)) return BoosterType::None;  // one at a time
    if (IsLocked(type) && (*Config().*unlockStage)(type) <= LevelNumber()) return type;
  }
  return BoosterType::None;
}

BoosterType BoostersService::PregameBoosterTutorialToBeShown() {
  if (!PreGameActive()) return BoosterType::None;
  // A forced tutorial skips the checks of level and state, though not the one that pregame
  // boosters are active.
  if (const BoosterType forced = ForcedTutorials::ForceBoosterTutorial; forced != BoosterType::None) return forced;
  return GetUnlockedBoosterFromList(Config()->PregameBoosterTypes(), &BoostersConfig::PregameBoosterUnlockStage);
}

bool BoostersService::TryGetUnlockableInGameBooster(BoosterType& type) {
  type = GetUnlockedBoosterFromList(Config()->InGameBoosterTypes(), &BoostersConfig::InGameBoosterUnlockStage);
  return type != BoosterType::None;
}

// ---- Before a match

PregameBoosterState BoostersService::ResolvePregameBoosterState(BoosterType type) {
  // This has to come before the locked test, because IsLocked is also true for a free booster: it
  // only asks whether the tutorial is finished.
  if (IsFree(type)) return PregameBoosterState::Free;
  if (IsLocked(type)) return PregameBoosterState::Locked;
  // An empty stock outranks a selection, so a chosen booster with a quantity of 0 shows Plus.
  if (IsBuyMore(type)) return PregameBoosterState::Plus;
  const bool* selected = SelectedPreGameBoosters.Find(type);
  return selected && *selected ? PregameBoosterState::Selected : PregameBoosterState::Unselected;
}

void BoostersService::ShowBuyMorePreGameBoosterPopup(BoosterType type, std::function<void()> onFinish) {
  m_shop->ShowBuyMorePopup(BoostersData(), type, std::move(onFinish));
}

static bool IsAttackLevel() {
  const auto attacks = ServiceLocator::FindGlobal<PlayerAttackService>();
  return attacks && attacks->IsCurrentLevelAttackLevel();
}

// The streak ending is kept in both attempts. On an attack level with an active streak it looks
// for PregamePopup_PlayerAttack_WinStreakBonus, then for PregamePopup_WinStreakBonus, and throws
// if neither type exists.
const Type& BoostersService::ResolvePregamePopupType() const {
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  const std::string ending = streak && streak->IsActive() ? "_WinStreakBonus" : "";
  const Type* attack = IsAttackLevel() ? FindType("PregamePopup_PlayerAttack" + ending) : nullptr;
  const Type* type = attack ? attack : FindType("PregamePopup" + ending);
  if (!type) throw Error("There is no popup to show before a match");
  return *type;
}

bool BoostersService::CanShowPregamePopup() const {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  // An attack level shows its popup however low the level number is.
  const bool isTooEarly = !IsAttackLevel() && LevelNumber() < ABTestLoader::GetRemoteConfig<PregameConfig>()->PregamePopupShowFromLevel;
  // The cheap conditions come first, since resolving the type can throw and ui may be null.
  return ui && PreGameActive() && !isTooEarly && ui->ScreensDatabase()->IsScreenRegistered(ResolvePregamePopupType()) &&
         !ui->IsScreenOpen(ResolvePregamePopupType());
}

Task<> BoostersService::TryShowPregamePopupAsync(std::function<void()> onContinue) {
  if (!CanShowPregamePopup()) {  // or nobody could play
    if (onContinue) onContinue();
    co_return;
  }
  co_await ServiceLocator::Global()->Get<UIService>()->OpenScreenAndWaitForCloseAsync(
      ResolvePregamePopupType(), UIService::With(PregamePopupParams{{}, std::move(onContinue)}), UILayer::Popups);
}

// ---- In the match

PowerUpType BoostersService::GetPowerUpByBoosterType(BoosterType type) {
  // OnGameStart names the same two boosters in hasEffect, so a new one with a power-up has to be
  // added in both places.
  if (type == BoosterType::Bigger) return PowerUpType::Bigger;
  if (type == BoosterType::Sandglass) return PowerUpType::MoreTime;
  Log::Write(LogType::Error, Format("[BoostersController] Booster type {0} does not have a corresponding power-up.", type));
  return PowerUpType::None;
}

// Tells whether the booster may take effect, and pays for it. A free use only finishes the
// tutorial and leaves the stock alone; otherwise one piece is removed, and with none left nothing
// changes.
bool BoostersService::TryUse(BoosterType type) {
  if (IsFree(type)) {
    m_persistence.ConsumeFreeBooster(type);
    return true;
  }
  if (IsBuyMore(type)) return false;
  using SubPlacement = InventoryTransactionSubPlacement;
  m_inventoryService
      ->StartTransaction(InventoryTransactionPlacement::pregame_booster_used,
                         StageProgression::Enabled() ? SubPlacement::PROGRESSION_GAME : SubPlacement::SPECIAL_MODE_GAME,
                         sdk::AnalyticsStorageHelper::GetGameRoundId())
      ->RemoveResource(BoosterTypeExtensions::ToResourceType(type), 1)
      .FinishTransaction();
  return true;
}

void BoostersService::OnGameStart() {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  if (!PreGameActive() || (modes && !modes->IsTimerMode())) return;
  for (const BoosterType type : Config()->PregameBoosterTypes()) {
    const bool* selected = SelectedPreGameBoosters.Find(type);
    const bool hasEffect = type == BoosterType::Bigger || type == BoosterType::Sandglass;  // the others are kept
    // TryUse must stay last in this condition because it spends the booster; the tests before it
    // keep unselected ones and those without an effect from being paid for.
    if (!selected || !*selected || !hasEffect || !TryUse(type)) continue;
    if (Ptr<PowerupsService> powerups; ServiceLocator::TryGetSceneService(powerups))
      powerups->TriggerPowerUp(GetPowerUpByBoosterType(type));
  }
  // Runs only after the early return above, so a match in another mode leaves the selection in
  // place.
  for (const BoosterType type : Config()->PregameBoosterTypes()) SelectPregameBooster(type, false);
}

}  // namespace game
