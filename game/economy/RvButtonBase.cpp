/*
 * Starts rewarded videos with haptic feedback, and shows by an icon whether a ticket or a video is
 * next. The indicator reads the ticket count when it is enabled and then follows the inventory's
 * change event until it is disabled.
 */
#include "game/economy/RvButtonBase.h"

#include "game/core/ServiceLocator.h"
#include "game/feel/HapticFeedback.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/ui/UiConfigs.h"

namespace game {

Routine RvButtonBase::HandleRvClick(std::function<void(bool)> onComplete, std::string rewardedType) {
  HapticFeedback::OnButtonPressed();
  // A call that arrives while another is still inside ends here, and its onComplete is not called.
  if (std::exchange(_handleInProgress, true)) co_return;
  Guard("a rewarded video", [&] {
    Brindle::ShowRewardedVideo(
        [onComplete](bool success) {
          if (success) HapticFeedback::OnButtonPressedSuccess();
          if (onComplete) onComplete(success);
        },
        rewardedType);
  });
  _handleInProgress = false;
  co_await NextFrame();
}

void RvIndicationElement::OnCreated() { m_inventoryService = ServiceLocator::FindGlobal<InventoryService>(); }

void RvIndicationElement::OnEnabled() {
  // Read anew each time, since changes are not heard while disabled. Without an inventory the
  // count is 0, which shows the video icon.
  UpdateState(CurrentTicketsAmount());
  if (m_inventoryService) m_inventoryService->InventoryChanged.Add(this, &RvIndicationElement::OnInventoryChanged);
}

void RvIndicationElement::OnDisabled() {
  if (m_inventoryService) m_inventoryService->InventoryChanged.RemoveAll(this);
}

int RvIndicationElement::CurrentTicketsAmount() const {
  return m_inventoryService ? m_inventoryService->GetResourceAmount(ResourceType::SkipIts) : 0;
}

void RvIndicationElement::UpdateState(int ticketsAmount) {
  // One of the two icons is active at a time: 3 tickets show the ticket if the config allows their
  // use, and the video if it doesn't.
  const bool isTicket = ABTestLoader::GetRemoteConfig<TicketsConfig>()->UsageAllowed() && ticketsAmount > 0;
  ticketIcon->SetActive(isTicket);
  videoIcon->SetActive(!isTicket);
}

void RvIndicationElement::OnInventoryChanged(ResourceType type, int, int, const InventoryTransactionTrackingData&) {
  if (type == ResourceType::SkipIts) UpdateState(CurrentTicketsAmount());
}

}  // namespace game
