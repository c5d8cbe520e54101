/*
 * Implements home widgets for a running perk and for a special mode offered against a video. Perk
 * widgets subscribe to the perk service and refresh when a perk of their own type starts, is
 * extended or runs out. The special mode widget holds no offer itself: it asks the scene's offer
 * service each time for state, variant and expiry. When its video is completed, it starts the
 * offered mode through HomeManager.
 */
#include "game/home/OfferWidgets.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/RVButton.h"
#include "game/home/HomeManager.h"
#include "game/levels/GameModeManager.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/meta/RvForSpecialMap.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIStateToggle.h"
#include "game/ui/UIToastService.h"

namespace game {

// ---- An advantage

void PerkWidget::Describe(Fields& f) {
  f(NAMED(m_showWhenExpired))(NAMED(m_activationAnimator));
  HomeScreenWidget::Describe(f);
}

// Until a perk is known, the enum name stands in for its id, so TimedNoAds gives
// "TimedNoAds_widget".
std::string PerkWidget::TrackingId() const { return (m_perk ? m_perk->PerkId() : EnumName(PerkType())) + "_widget"; }

void PerkWidget::OnCreated() {
  m_perksService = ServiceLocator::FindGlobal<PerksService>();
  if (m_perksService) {
    m_perksService->PerkActivated.Add(this, &PerkWidget::OnPerkActivated);
    m_perksService->PerkTimeExtended.Add(this, &PerkWidget::OnPerkTimeExtended);
    m_perksService->PerkExpired.Add(this, &PerkWidget::OnPerkExpired);
    // PerkType is pure virtual here, so this lookup belongs in the creation step and not in a
    // constructor. It may find nothing; OnPerkActivated then fills the gap.
    m_perk = m_perksService->GetPerk(PerkType());
  }
  HomeScreenWidget::OnCreated();
}

void PerkWidget::OnDestroyed() {
  // The service can outlive the widget, so the handlers have to be taken off before it goes.
  if (m_perksService) {
    m_perksService->PerkActivated.RemoveAll(this);
    m_perksService->PerkTimeExtended.RemoveAll(this);
    m_perksService->PerkExpired.RemoveAll(this);
  }
  HomeScreenWidget::OnDestroyed();
}

std::string PerkWidget::ResolveWidgetState() const {
  // m_perk is set only when the service was found, so testing the perk also covers the service
  // pointer.
  if (!m_perk || !m_perksService->IsPerkEnabled(PerkType())) return BaseStates::Hidden;
  return m_perk->IsActive() ? BaseStates::Active : m_showWhenExpired ? BaseStates::Ended : BaseStates::Hidden;
}

// The state is ignored and the perk alone decides. No perk gives no time at all, an expired one
// gives zero, and a remaining time that has slipped to minus 2 seconds is raised to zero.
std::optional<Duration> PerkWidget::GetRemainingTimeForState(const std::string&) {
  if (!m_perk) return {};
  return m_perk->IsActive() ? std::max(m_perk->RemainingTime(), Duration()) : Duration();
}

// Handlers call this after RefreshState, so the check sees whether the object is active once the
// new state has been applied.
void PerkWidget::PlayActivation() {
  if (m_activationAnimator && object->IsActive()) m_activationAnimator->Show();
}

void PerkWidget::OnPerkActivated(Perk& perk) {
  // The service reports perks of every type, and each handler lets through only its own.
  if (perk.PerkType() != PerkType()) return;
  if (!m_perk) m_perk = &perk;
  RefreshState();
  PlayActivation();
}

void PerkWidget::OnPerkTimeExtended(Perk& perk, Duration) {
  if (perk.PerkType() != PerkType()) return;
  RefreshState();  // or it would count the old time down
  PlayActivation();
}

void PerkWidget::OnPerkExpired(Perk& perk) {
  if (perk.PerkType() == PerkType()) RefreshState();
}

void TimedNoAdsPerkWidget::Describe(Fields& f) {
  f(NAMED(m_toastTextKey));
  PerkWidget::Describe(f);
}

void TimedNoAdsPerkWidget::OnWidgetClick() {
  const auto toasts = ServiceLocator::FindGlobal<UIToastService>();
  if (toasts) toasts->Show(LocalizationService::Text(m_toastTextKey));
}

// ---- Another mode

static Ptr<RvForSpecialModeService> Offers() {
  // Belongs to the scene, so it is looked up on each call and not kept. Callers must expect null.
  Ptr<RvForSpecialModeService> service;
  ServiceLocator::TryGetSceneService(service);
  return service;
}

static std::string OfferedMode() {
  const auto offers = Offers();
  // Without an offer the mode is empty, and Variant then falls through to None.
  return offers ? offers->GetModeId(offers->CurrentModeIndex()) : "";
}

static std::string Variant() {
  using States = RvForSpecialModeWidget::VariantStates;
  const std::string mode = OfferedMode();
  // Only two modes have a look of their own: BattleRoyale shows as "Battle" and SpeedRun as
  // "Solo".
  return mode == EnumName(GameMode::BattleRoyale) ? States::Battle : mode == EnumName(GameMode::SpeedRun) ? States::Solo : States::None;
}

void RvForSpecialModeWidget::Describe(Fields& f) {
  f(NAMED(m_variantsToggle))(NAMED(m_rvButton));
  HomeScreenWidget::Describe(f);
}

// Follows the current offer: a SpeedRun offer gives "rv_for_special_mode_widget_solo".
std::string RvForSpecialModeWidget::TrackingId() const { return "rv_for_special_mode_widget_" + ToLower(Variant()); }

void RvForSpecialModeWidget::OnCreated() {
  m_rvButton->HandleSkipItInventoryTransactionBeforeRVCallback(true);
  HomeScreenWidget::OnCreated();
}

void RvForSpecialModeWidget::OnEnabled() {
  HomeScreenWidget::OnEnabled();
  // Tied to enabling, with the matching removal in OnDisabled, so switching the widget off and on
  // does not double the handlers.
  m_rvButton->OnRVButtonClicked.Add(this, &RvForSpecialModeWidget::OnRVClicked);
  m_rvButton->OnRVCompleted.Add(this, &RvForSpecialModeWidget::OnRVCompleted);
}

void RvForSpecialModeWidget::OnDisabled() {
  HomeScreenWidget::OnDisabled();
  m_rvButton->OnRVButtonClicked.RemoveAll(this);
  m_rvButton->OnRVCompleted.RemoveAll(this);
}

std::string RvForSpecialModeWidget::ResolveWidgetState() const {
  const auto offers = Offers();
  return offers && offers->IsSpecialModeInProgress() ? BaseStates::Active : BaseStates::Hidden;
}

std::optional<Duration> RvForSpecialModeWidget::GetRemainingTimeForState(const std::string& state) {
  const auto offers = Offers();
  const auto time = ServiceLocator::FindGlobal<ITimeService>();
  if (state != BaseStates::Active || !offers || !time) return {};
  // Both times must be in UTC. An offer that expires at 12:00 has 15 minutes left at 11:45.
  return offers->ExpirationDate() - time->CurrentDateTimeUtc();
}

void RvForSpecialModeWidget::SetState(const std::string& state) {
  // Read before the base class takes over the new state. The show event is thus sent on the change
  // from hidden to active, and a refresh from active to active is not counted again.
  const bool wasHidden = State() == BaseStates::Hidden;
  if (const auto offers = Offers(); offers && state == BaseStates::Active) {
    m_variantsToggle->SetState(Variant());
    // Must be set before the show event, which reports this id; the click event reads it from the
    // button later. Offer index 1 gives "rv_special_mode_home_1".
    m_rvButton->RVTrackingId = Format("rv_special_mode_home_{0}", offers->CurrentModeIndex());
    if (wasHidden) OptimizationCustomEventTrackerWrapper::TrackShowEvent(m_rvButton->RVTrackingId, true);
  }
  HomeScreenWidget::SetState(state);
}

void RvForSpecialModeWidget::OnRVClicked(RVButton& button) {
  OptimizationCustomEventTrackerWrapper::TrackClickEvent(button.RVTrackingId, true);
}

void RvForSpecialModeWidget::OnRVCompleted(RVButton& button, bool success) {
  // A video that was not completed is tracked as closing the widget, and no match starts.
  if (!success) return AnalyticsController::TrackHomeWidgetClose();
  AnalyticsController::TrackHomeWidgetTapBuy();
  AnalyticsController::GameStartLocation = AnalyticsController::GameStartLocations::SpecialModeLobbyButton;
  // The mode is looked up again at this moment, not remembered from the click. The button's
  // give-back for its ticket goes along with the request.
  HomeManager::Instance()->PlayOther(
      {.Mode = GameModeManager::Instance()->GetMode(OfferedMode()), .GiveBackPrice = button.GiveBackTicket()});
}

}  // namespace game
