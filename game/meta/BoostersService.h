#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/base/Task.h"
#include "game/economy/BoostersConfig.h"
#include "game/meta/BoostersData.h"
#include "game/meta/BoostersPersistedData.h"
#include "game/meta/PregamePopupParams.h"

namespace game {

class BoostersIAPService;
class InventoryService;
class SignalService;
struct ClearAllPersistentDataSignal;

// Boosters help in a match. Those chosen before it work from its start; each unlocks at a level, and its first use is free.
class BoostersService : public Object, public virtual IService {
public:
  BoostersService(Ptr<InventoryService>, Ref<BoostersServiceSettings>, Ptr<BoostersIAPService>, Ptr<SignalService>);
  void Dispose() override;
  void Process();  // at the start of the run: whoever is past a booster's level has it

  static Ptr<BoostersConfig> Config();
  bool InGameActive() const { return Config()->Active; }
  bool PreGameActive() const { return Config()->PreGameActive; }
  bool HideStartBig() const { return Config()->Active && Config()->HideStartBig; }
  int SandglassTime() const { return Config()->PreGameBoosterDuration(BoosterType::Sandglass); }  // seconds
  bool BuyMoreInProgress() const;
  OrderedMap<BoosterType, bool> SelectedPreGameBoosters;  // for the next match
  const game::BoostersData& BoostersData() const;

  bool IsFree(BoosterType type) { return m_persistence.Data().TutorialStarted(type); }
  bool IsLocked(BoosterType type) { return !m_persistence.Data().TutorialFinished(type); }
  int GetBoosterQuantity(BoosterType) const;
  bool IsAvailable(BoosterType type) const { return GetBoosterQuantity(type) > 0; }
  bool IsBuyMore(BoosterType type) const { return !IsAvailable(type); }
  void SelectPregameBooster(BoosterType type, bool selected) { SelectedPreGameBoosters[type] = selected; }
  PregameBoosterState ResolvePregameBoosterState(BoosterType);
  void OnGameStart();  // uses what is selected; only in the default mode

  void GiveFreePreGameBooster(BoosterType type) { UpdateFreeBoostersInventory(type, Config()->PregameBoosterInitialQuantity(type)); }
  void UpdateFreeBoostersInventory(BoosterType, int amount);
  void CompleteTutorialAndGiveBooster(BoosterType type, int amount) { UpdateFreeBoostersInventory(type, amount); }
  BoosterType PregameBoosterTutorialToBeShown();  // or None
  bool TryGetUnlockableInGameBooster(BoosterType&);
  int GetInGameBoosterDuration(BoosterType type) const { return Config()->InGameBoosterDuration(type); }
  int GetInGameBoosterInitialQuantity(BoosterType type) const { return Config()->InGameBoosterInitialQuantity(type); }

  void ShowBuyMorePreGameBoosterPopup(BoosterType, std::function<void()> onFinish);
  const Type& ResolvePregamePopupType() const;
  bool CanShowPregamePopup() const;
  Task<> TryShowPregamePopupAsync(std::function<void()> onContinue);  // until it closes; without one it continues at once
  Ref<Sprite> GetBoosterIcon(BoosterType type) const { return BoostersData().Icon(type); }
  Ref<Sprite> GetBoosterLockedIcon(BoosterType type) const { return BoostersData().LockedIcon(type); }
  static PowerUpType GetPowerUpByBoosterType(BoosterType);  // None, with an error line: it has none

private:
  BoosterType GetUnlockedBoosterFromList(const std::vector<BoosterType>&, int (BoostersConfig::*unlockStage)(BoosterType) const);
  bool TryUse(BoosterType);
  void OnBoosterGot(BoosterType type) { SelectPregameBooster(type, true); }
  void OnClearAllPersistentData(const ClearAllPersistentDataSignal&) { m_persistence.Reset(); }

  Ptr<InventoryService> m_inventoryService;
  Ref<BoostersServiceSettings> m_settings;
  Ptr<BoostersIAPService> m_shop;
  Ptr<SignalService> m_signalService;
  BoostersPersistence m_persistence;
};

}  // namespace game
