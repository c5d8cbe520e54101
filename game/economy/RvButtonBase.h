#pragma once
#include <functional>

#include "engine/base/Routine.h"
#include "engine/ui/UIComponent.h"
#include "game/economy/InventoryService.h"

namespace game {

// Shows a video by itself, without the faces and tickets of an RVButton.
class RvButtonBase : public UIComponent {
public:
  Routine HandleRvClick(std::function<void(bool success)> onComplete, std::string rewardedType);

private:
  bool _handleInProgress = false;
};

class RvButtonDecorator : public RvButtonBase {};

// Tells whether a tap will cost a ticket or show a video.
class RvIndicationElement : public UIComponent {
public:
  int CurrentTicketsAmount() const;
  void UpdateState(int ticketsAmount);
  void Describe(Fields& f) override { f(NAMED(videoIcon))(NAMED(ticketIcon)); }

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnInventoryChanged(ResourceType, int before, int change, const InventoryTransactionTrackingData&);
  Ref<SceneObject> videoIcon, ticketIcon;
  Ptr<InventoryService> m_inventoryService;
};

}  // namespace game
