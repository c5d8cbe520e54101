#pragma once
#include <functional>
#include <optional>

#include "engine/base/Task.h"
#include "engine/ui/Button.h"
#include "game/core/ResourceType.h"
#include "game/economy/InventoryTransaction.h"

namespace sdk {
struct AdAnalyticsInfo;
}

namespace game {
using namespace engine;

class InventoryService;
class UIAnimator;

// Offers something for a ticket, or for watching a video where there are any and the player has no ticket; hides while both are switched
// off. Who owns it gives the reward in OnRVCompleted, and passes SkipItPaymentToProcess on as its price.
class RVButton : public UIComponent {
public:
  Event<RVButton&> OnRVButtonClicked;
  Event<RVButton&, bool /*success*/> OnRVCompleted;
  std::string RVTrackingId, ImpressionId;
  Ref<engine::Button> Button() const { return m_button; }
  bool IsLoadingAd() const { return m_isLoadingAd; }
  bool CanUseTicket() const;
  bool CostsTicket() const;  // whether the player has one or not
  bool IsActive() const { return m_isRVActive || CanUseTicket(); }
  static bool IsInUse();    // are tickets or videos switched on? What consists of such an offer asks before it is shown
  static bool IsPayable();  // does the player have a ticket, or is there a video? What opens by itself asks before it offers anything
  std::optional<ResourceData> SkipItPaymentToProcess() const;  // only while a ticket's OnRVCompleted is raised
  std::function<void()> GiveBackTicket() const;                // for what may come to nothing after all; then, too, and none for a video

  void Refresh();
  // Asked at each click, and again before a ticket is taken.
  void SetupConditions(std::function<bool()> condition) { m_conditionsToEnable = std::move(condition); }
  bool CheckPreconditionsMet() const { return !m_conditionsToEnable || m_conditionsToEnable(); }
  void ForceClickWithoutAd() { OnRVCompleted.Raise(*this, true); }
  void HandleSkipItInventoryTransactionBeforeRVCallback(bool handle) { m_handleSkipItTransaction = handle; }  // it pays by itself
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnButtonClicked() { Start(Click()); }
  Task<> Click();
  Task<> PlayTicket();
  Task<> UseTicket();
  void PayTicket(InventoryTransactionPlacement);
  void OnRewardedVideoLoadComplete(bool) { Refresh(); }
  void OnRewardedVideoCompleted(bool success);
  void OnInventoryChanged(ResourceType, int before, int change, const InventoryTransactionTrackingData&);
  void OnVideoReported(const sdk::AdAnalyticsInfo&);

  Ref<engine::Button> m_button;
  Ref<SceneObject> m_rvContentRoot, m_loadingContentRoot, m_skipItContentRoot;  // its three faces
  Ref<SceneObject> m_freeLabel;                                                 // may be none; a ticket is no gift
  Ref<UIAnimator> m_skipItUsedAnimation;
  Ptr<InventoryService> m_inventoryService;
  std::function<bool()> m_conditionsToEnable;
  bool m_isLoadingAd = false, m_ticketUsed = false, m_isPaid = false, m_isRVActive = false, m_handleSkipItTransaction = false;
};

}  // namespace game
