#pragma once
#include <functional>

#include "engine/base/Event.h"
#include "game/core/IService.h"
#include "game/economy/BoosterType.h"

namespace game {

class BoosterBuyMorePopup;
class InventoryService;
struct BoostersConfig;
struct BoostersData;

// Sells boosters for gems or a video.
class BoostersIAPService : public Object, public virtual IService {
public:
  explicit BoostersIAPService(Ptr<InventoryService> inventory) : m_inventoryService(std::move(inventory)) {}
  void Dispose() override {}
  Event<BoosterType> BoosterPurchasedEvent, FreeBoosterGrantedEvent;
  BoosterType CurrentBuyMoreType = BoosterType::None;  // while its popup is there

  static Ptr<BoostersConfig> Config();
  static bool PreGameActive(), InGameActive();
  void ShowBuyMorePopup(const BoostersData&, BoosterType, std::function<void()> onFinishCallback);  // nothing when that kind is off
  void BuyBoosters(BoosterType, int price, int quantity);

private:
  void Purchase(BoosterType, int price, int quantity);
  void OnRVCompleted(BoosterType, BoosterBuyMorePopup&);
  Ptr<InventoryService> m_inventoryService;
};

}  // namespace game
