/*
 * Runs a button that pays for an offer with a ticket or a rewarded video. Refresh picks the face
 * to show whenever the video state or the ticket count changes. A click checks the owner's
 * condition, then goes to UseTicket or to the video, and both end by raising OnRVCompleted.
 * m_isLoadingAd bars a second click meanwhile, and m_ticketUsed tells the owner during that event
 * that a ticket is the price.
 */
#include "game/economy/RVButton.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrenciesManager.h"
#include "game/economy/InventoryService.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/feel/HapticFeedback.h"
#include "game/system/Brindle.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIService.h"
#include "game/ui/UIToastService.h"
#include "sdk/AnalyticsManager.h"
#include "sdk/Settings.h"

namespace game {

static constexpr ResourceData Ticket{ResourceType::SkipIts, 1};

static bool HasTicket(const Ptr<InventoryService>& inventory) {
  return IsInPlay(Ticket.resourceType) && inventory && inventory->GetResourceAmount(Ticket.resourceType) > 0;
}

bool RVButton::CanUseTicket() const { return HasTicket(m_inventoryService); }

// Also true without a ticket when no video is ready: with 0 tickets and a video it is false, with
// 0 tickets and no video it is true as long as tickets are in play. The click then asks
// CurrenciesManager about the ticket.
bool RVButton::CostsTicket() const { return CanUseTicket() || (!m_isRVActive && m_inventoryService && IsInPlay(Ticket.resourceType)); }

bool RVButton::IsInUse() { return IsInPlay(Ticket.resourceType) || sdk::settings.rewardedVideos; }

bool RVButton::IsPayable() { return Brindle::IsRewardedVideoAvailable() || HasTicket(ServiceLocator::FindGlobal<InventoryService>()); }

std::optional<ResourceData> RVButton::SkipItPaymentToProcess() const { return m_ticketUsed ? std::optional(Ticket) : std::nullopt; }

// Has to be fetched while OnRVCompleted is raised, since m_ticketUsed is false afterwards. The
// returned function keeps its own copies of the inventory pointer and the id, so it doesn't need
// the button any more.
std::function<void()> RVButton::GiveBackTicket() const {
  if (!m_ticketUsed) return {};
  return [inventory = m_inventoryService, id = RVTrackingId] {
    inventory->StartTransaction(InventoryTransactionPlacement::RV, id)->AddResource(Ticket).FinishTransaction();
  };
}

void RVButton::Refresh() {
  // Must come first, because CostsTicket reads m_isRVActive.
  m_isRVActive = Brindle::IsRewardedVideoAvailable();
  const bool isTicket = CostsTicket();
  m_rvContentRoot->SetActive(m_isRVActive && !isTicket);
  if (m_loadingContentRoot) m_loadingContentRoot->SetActive(!m_isRVActive && !isTicket);
  if (m_skipItContentRoot) m_skipItContentRoot->SetActive(isTicket);
  if (m_freeLabel) m_freeLabel->SetActive(!isTicket);
}

// ---- Its life

void RVButton::OnCreated() {
  m_inventoryService = ServiceLocator::FindGlobal<InventoryService>();
  if (m_inventoryService) m_inventoryService->InventoryChanged.Add(this, &RVButton::OnInventoryChanged);  // also while a reward covers it
  m_button->clicked.Add(this, &RVButton::OnButtonClicked);
  sdk::AnalyticsManager::OnRewardedVideoButtonShownEvent.Add(this, &RVButton::OnVideoReported);
  Brindle::SubscribeOnRewardedVideoLoaded({this, &RVButton::OnRewardedVideoLoadComplete});
}

void RVButton::OnEnabled() {
  if (!IsInUse()) return object->SetActive(false);
  Refresh();
  if (m_skipItUsedAnimation) m_skipItUsedAnimation->ForceHide(true);
}

void RVButton::OnDestroyed() {
  if (m_button) m_button->clicked.RemoveAll(this);
  if (m_inventoryService) m_inventoryService->InventoryChanged.RemoveAll(this);
  Brindle::UnSubscribeOnRewardedVideoLoaded({this, &RVButton::OnRewardedVideoLoadComplete});
  sdk::AnalyticsManager::OnRewardedVideoButtonShownEvent.RemoveAll(this);
  // This one is added by Click, not by OnCreated.
  sdk::AnalyticsManager::OnRewardedVideoShownEvent.RemoveAll(this);
}

void RVButton::OnInventoryChanged(ResourceType type, int, int change, const InventoryTransactionTrackingData&) {
  if (type != Ticket.resourceType) return;
  m_isPaid |= change < 0;  // the reward may hold tickets too: only a removal is the payment
  Refresh();
}

void RVButton::OnVideoReported(const sdk::AdAnalyticsInfo& info) {
  // Both analytics events reach every button listening, so the tag picks out the reports meant for
  // this one. An empty id matches nothing.
  if (!RVTrackingId.empty() && RVTrackingId == info.AdTag) ImpressionId = info.ImpressionId;
}

// ---- A click

Task<> RVButton::Click() {
  if (m_isLoadingAd) co_return;
  if (RVTrackingId.empty()) LogChannels::UI.LogError(Format("The video button \"{0}\" has no RVTrackingId", object->name));
  m_ticketUsed = false;
  HapticFeedback::OnButtonPressed();
  OnRVButtonClicked.Raise(*this);
  // The condition is asked after OnRVButtonClicked, so a listener can still change its answer.
  if (!CheckPreconditionsMet() || (CostsTicket() && !CurrenciesManager::CanPayOrLeadToMore(Ticket))) co_return;
  m_isLoadingAd = true;
  // PlayTicket clears m_isLoadingAd on this path.
  if (CanUseTicket()) co_return co_await UseTicket();
  if (m_isRVActive) {
    auto& shown = sdk::AnalyticsManager::OnRewardedVideoShownEvent;
    // Removed first, so that repeated clicks leave a single subscription.
    shown.RemoveAll(this);
    shown.Add(this, &RVButton::OnVideoReported);
    // The video may end after the button is gone, so the callback tests self before using it.
    const Ref<RVButton> self = this;
    try {
      Brindle::ShowRewardedVideo(
          [self](bool success) {
            if (self) self->OnRewardedVideoCompleted(success);
          },
          RVTrackingId);
    } catch (...) {
      // Without this a failed start would leave the flag set, and each later click would return at
      // once.
      m_isLoadingAd = false;
      throw;
    }
    co_return;
  }
  m_isLoadingAd = false;
  if (const auto toasts = ServiceLocator::FindGlobal<UIToastService>()) toasts->Show("Video is currently loading...");
}

void RVButton::OnRewardedVideoCompleted(bool success) {
  m_isLoadingAd = false;
  OnRVCompleted.Raise(*this, success);
}

void RVButton::PayTicket(InventoryTransactionPlacement placement) {
  const Ptr<InventoryTransaction> payment = m_inventoryService->StartTransaction(placement, RVTrackingId);
  payment->RemoveResource(Ticket);
  payment->FinishTransaction();
}

Task<> RVButton::PlayTicket() {
  // A destructor does the cleanup, so the input block and the loading flag are released on an
  // early return or an exception too. ui stays empty until the block is about to be set, so
  // nothing is unblocked that wasn't blocked.
  struct Release {  // however it ends
    Ptr<UIService> ui;
    bool& isLoading;
    ~Release() {
      if (ui) ui->BlockUI(false, "RV Skip It used animation");
      isLoading = false;
    }
  } release{{}, m_isLoadingAd};
  if (!m_skipItUsedAnimation) co_return;
  release.ui = ServiceLocator::Global()->Get<UIService>();
  release.ui->BlockUI(true, "RV Skip It used animation");
  co_await m_skipItUsedAnimation->ForceHideAsync();
}

Task<> RVButton::UseTicket() {
  // Cleared before anything can pay. OnInventoryChanged sets it when a ticket leaves the
  // inventory, whether PayTicket or the owner's handler removed it.
  m_isPaid = false;
  co_await PlayTicket();
  // While it flew, the offer may have been closed, or taken in another way.
  if (!IsAlive() || OnRVCompleted.IsEmpty() || !CheckPreconditionsMet()) co_return;
  m_ticketUsed = true;
  if (m_handleSkipItTransaction) PayTicket(InventoryTransactionPlacement::RV);
  // Guard stands around the owner's handlers so that the payment check below still follows.
  Guard("OnRVCompleted", [&] { OnRVCompleted.Raise(*this, true); });
  // The flag is dropped here, which ends the time in which SkipItPaymentToProcess returns a price.
  // If no removal was seen, the ticket is taken now and the case is logged.
  if (std::exchange(m_ticketUsed, false) && !m_isPaid) {
    PayTicket(InventoryTransactionPlacement::guard);
    Brindle::LogException(std::make_exception_ptr(
        Error("[RVButton] Used a Skip It but it was not removed from inventory (covered by guard). RVTrackingId=" + RVTrackingId)));
  }
}

void RVButton::Describe(Fields& fields) {
  fields("m_rvTrackingId", RVTrackingId)(NAMED(m_button))(NAMED(m_rvContentRoot))(NAMED(m_loadingContentRoot))(NAMED(m_skipItContentRoot));
  fields(NAMED(m_freeLabel))(NAMED(m_skipItUsedAnimation))(NAMED(m_handleSkipItTransaction));
}

}  // namespace game
