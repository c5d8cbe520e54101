#include "game/hud/RetryScreen.h"

#include <algorithm>

#include "game/core/ServiceLocator.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/feel/HapticFeedback.h"
#include "game/home/PregamePopup.h"
#include "game/liveops/HoleEscapeEventInstance.h"
#include "game/meta/BoostersService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void RetryScreen::OnOpenPreAnimation() {
  OnRefresh();
  const auto escapes = ServiceLocator::FindGlobal<HoleEscapeService>();
  m_lostEscape->SetActive(escapes && escapes->HasUnseenLoss());
  HapticFeedback::OnTimesUp();
  m_uiState->SetState(LivesSystemService::FindActive() ? "LifeLost" : EnergySystemService::FindActive() ? "EnergyCost" : "Default");
}

static bool CanTakeSomeAlong() {
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  if (!boosters || !boosters->PreGameActive()) return false;
  const std::vector<BoosterType> all = boosters->Config()->PregameBoosterTypes();
  return std::any_of(all.begin(), all.end(),
                     [&](BoosterType type) { return boosters->ResolvePregameBoosterState(type) != PregameBoosterState::Locked; });
}

void RetryScreen::OnRefresh() {
  const bool canTakeSome = CanTakeSomeAlong();
  m_boostersWidget->object->SetActive(canTakeSome);
  if (canTakeSome) m_boostersWidget->InitializeWithCurrentBoosters();
}

void RetryScreen::OnGetFocus() {
  m_retryButton->clicked.Add(this, &RetryScreen::OnRetryButtonClick);
  m_declineButton->clicked.Add(this, &RetryScreen::OnDeclineButtonClick);
}

void RetryScreen::OnLoseFocus() {
  m_retryButton->clicked.RemoveAll(this);
  m_declineButton->clicked.RemoveAll(this);
}

void RetryScreen::OnRetryButtonClick() {
  if (const auto escapes = ServiceLocator::FindGlobal<HoleEscapeService>()) escapes->MarkLossAsSeen();  // not after a win
  AnalyticsController::GameStartLocation = AnalyticsController::GameStartLocations::RetryScreen;
  if (const auto retry = ScreenParams().OnRetry) retry();
}

void RetryScreen::OnDeclineButtonClick() {
  if (const auto decline = ScreenParams().OnDecline) decline();
}

void RetryScreen::Describe(Fields& f) {
  f(NAMED(m_boostersWidget))(NAMED(m_retryButton))(NAMED(m_declineButton))(NAMED(m_uiState))(NAMED(m_lostEscape));
  UIScreenOf::Describe(f);
}

}  // namespace game
