/*
 * Sells boosters for gems and grants them after a video. ShowBuyMorePopup gathers price, quantity
 * and texts and gives the popup callbacks that lead back to Purchase or OnRVCompleted. Both ways
 * book the change in one inventory transaction, raise an event and close the popup.
 * CurrentBuyMoreType marks a popup that is opening or open; it must go back to None on closing or
 * failure, or the next request is turned away.
 */
#include "game/meta/BoostersIAPService.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryService.h"
#include "game/economy/RVButton.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/StorePayment.h"
#include "game/meta/BoosterPopups.h"
#include "game/meta/BoostersService.h"
#include "game/system/LocalizationService.h"
#include "game/ui/LoadingOverlay.h"
#include "game/ui/UIService.h"

namespace game {

Ptr<BoostersConfig> BoostersIAPService::Config() { return BoostersService::Config(); }
bool BoostersIAPService::PreGameActive() { return Config()->PreGameActive; }
bool BoostersIAPService::InGameActive() { return Config()->Active; }

void BoostersIAPService::ShowBuyMorePopup(const BoostersData& data, BoosterType type, std::function<void()> onFinishCallback) {
  const Ptr<BoostersConfig> config = Config();
  const bool isPregame = config->IsPregameBooster(type);
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  const auto ui = services->Get<UIService>();
  // Turned away here, a caller doesn't get its onFinishCallback: that one runs when a popup
  // closes.
  if (!(isPregame ? PreGameActive() : InGameActive()) || !ui || CurrentBuyMoreType != BoosterType::None) return;
  const int price = isPregame ? config->PregameBoosterPrice(type) : config->InGameBoosterPrice(type);
  // A negative quantity is raised to 0, as Valid would reject it and no popup would open.
  const int quantity = std::max(isPregame ? config->PregameBoosterPurchaseQuantity(type) : config->InGameBoosterPurchaseQuantity(type), 0);
  const int duration = isPregame ? config->PreGameBoosterDuration(type) : config->InGameBoosterDuration(type);
  BoosterBuyMorePopupParams params;
  params.title = services->Get<LocalizationService>()->GetTranslation(data.BuyMoreTitle(type), duration);
  const BoostersData::BoosterInfo* info = data.GetBoosterInfo(type);
  if (info && info->ResourceViewData())
    params.name = services->Get<LocalizationService>()->GetTranslation(info->ResourceViewData()->localizationKey);
  params.icon = data.Icon(type);
  // With nothing to sell the price becomes -1, which hides the buy button; a video may still be
  // offered.
  params.price = quantity > 0 ? price : BoosterBuyMorePopupParams::UndefinedQuantity;
  params.quantity = quantity;
  params.preGameBoosterPurchase = isPregame;
  const Ref<BoostersIAPService> self = this;
  params.onPurchase = [=] { self->Purchase(type, price, quantity); };
  params.onRVCompleted = [=](BoosterBuyMorePopup& popup) { self->OnRVCompleted(type, popup); };
  params.onClose = [=] {
    // Cleared before the callback runs, so the callback can ask for another popup.
    if (self) self->CurrentBuyMoreType = BoosterType::None;
    if (onFinishCallback) onFinishCallback();
  };
  if (!params.Valid()) return;
  // Marked before the opening starts, so a second request made while the screen loads is turned
  // away.
  CurrentBuyMoreType = type;
  // The lambda captures nothing and takes its data by value: parameters are kept in the coroutine,
  // while captures would be gone with the lambda once this method returns.
  const auto open = [](Ptr<UIService> screens, Ref<BoostersIAPService> shop, BoosterBuyMorePopupParams what) -> Task<> {
    const auto popup = co_await Quietly(screens->OpenScreenAsync<BoosterBuyMorePopup>(std::move(what), UILayer::Popups));
    if ((!popup || !*popup) && shop) shop->CurrentBuyMoreType = BoosterType::None;  // or a match would wait for it
  };
  Start(open(ui, self, std::move(params)));
}

void BoostersIAPService::Purchase(BoosterType type, int price, int quantity) {
  if (CanPayOrTell(m_inventoryService, {ResourceType::Gems, price})) return BuyBoosters(type, price, quantity);
  const auto ui = ServiceLocator::Global()->Get<UIService>();
  // The popup stays open when the gems don't suffice, so the overlay raised by its OnPurchase has
  // to go.
  if (const auto popup = ui->GetScreen<BoosterBuyMorePopup>()) popup->LoadingOverlay()->Hide();
}

void BoostersIAPService::BuyBoosters(BoosterType type, int price, int quantity) {
  const Ptr<InventoryTransaction> transaction =
      m_inventoryService->StartTransaction(InventoryTransactionPlacement::pregame_boosters_refill, EnumName(type), EnumName(type));
  // At a price of 0 the boosters are added without a gem entry in the transaction.
  if (price > 0) transaction->RemoveResource(ResourceType::Gems, price);
  transaction->AddResource(BoosterTypeExtensions::ToResourceType(type), quantity).FinishTransaction();
  BoosterPurchasedEvent.Raise(type);
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  // The boosters are booked by now; without an open popup there is just nothing to close.
  if (!ui || !ui->IsScreenOpen<BoosterBuyMorePopup>()) return;
  ui->GetScreen<BoosterBuyMorePopup>()->LoadingOverlay()->Hide();
  ui->CloseScreen<BoosterBuyMorePopup>();
}

void BoostersIAPService::OnRVCompleted(BoosterType type, BoosterBuyMorePopup& popup) {
  const RVButton& button = *popup.RV();
  const Ptr<InventoryTransaction> transaction =
      m_inventoryService->StartTransaction(InventoryTransactionPlacement::RV, button.RVTrackingId, button.ImpressionId);
  // A payment still due on the button is taken in the same transaction that adds the boosters.
  if (const auto ticket = button.SkipItPaymentToProcess()) transaction->RemoveResource(*ticket);
  // A finished video gives at least one: a configured 0 becomes 1.
  transaction->AddResource(BoosterTypeExtensions::ToResourceType(type), std::max(Config()->InGameOrPreGameRVQuantity(type), 1))
      .FinishTransaction();
  FreeBoosterGrantedEvent.Raise(type);
  popup.Close();
}

}  // namespace game
