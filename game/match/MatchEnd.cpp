/*
 * Ends a running match in a fixed order: stop what still runs, measure, book, then tell the
 * screens and sounds. Its counters remember how many coins and gems have been taken already, so
 * finds paid early by PayFinds are not booked again by Run. The payment for the player's place has
 * a flag of its own and is made once at most.
 */
#include "game/match/MatchEnd.h"

#include <tuple>

#include "engine/device/Input.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/PremiumOfferService.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleController.h"
#include "game/match/BaseGameManager.h"
#include "game/match/HalfTimeService.h"
#include "game/match/MatchBooking.h"
#include "game/match/StageProgressionController.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/GameStateController.h"

namespace game {

void MatchEnd::Run(EndGameResult result) {
  Guard("what stops with a match", [&] {  // whatever fails, its gains are booked
    AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType::InGameInterval);
    m_match.Session().FireGameEndedEvent();
    if (Ptr<HalfTimeService> breaks; ServiceLocator::TryGetSceneService(breaks)) breaks->HideHalfTime(false);
  });
  // A match can end without a hole for the player; then there is nothing to stop.
  const Ref<Hole> player = m_match.CurrentHole();
  if (const Ref<HoleController> controller = player ? player->Get<HoleController>() : nullptr) controller->StopMoving();
  HapticFeedback::OnTimesUp();

  GameStats stats = MatchBooking::Measure(m_match);
  stats.Result = result;
  // Measure reports all finds of the session, so they are replaced with those not taken yet. With
  // 50 coins found and 30 paid before, 20 are booked.
  std::tie(stats.Coins, stats.Gems) = TakeFinds();
  MatchBooking::Book(stats);

  // Told after Book, so they find the match already recorded.
  if (const Ref<StageProgressionController> stages = StageProgressionController::Instance()) stages->OnGameEnd();
  if (const auto offer = ServiceLocator::FindGlobal<PremiumOfferService>()) offer->OnGameEnd();
  Input::multiTouch = false;
  SoundManager::MuteAmbientalSound();
  SoundManager::MuteMovingSound();
  // Levels play none of these sounds here, nor does a match with an undefined result.
  if (!StageProgression::Enabled() && result != EndGameResult::Undefined)
    SoundManager::PlaySound(result == EndGameResult::Success ? "Victory" : result == EndGameResult::Eaten ? "Game_Over" : "Defeat");
  GameStateController::SetState(GameStateLegacy::EndGame);
  OptimizationCustomEventTrackerWrapper::StartView(OptimizationCustomEventTrackerWrapper::POST_GAME_VIEW);
}

void MatchEnd::PayRank(int rank) {
  // The flag is set before the payment, so a later call changes nothing, even with another rank.
  if (std::exchange(m_isRankPaid, true)) return;
  // Also tells WhatQuittingMeans that leaving costs nothing more, once it is above 0.
  m_match.Reward = m_match.GetResourceRewardByRank(rank);
  MatchBooking::Pay(InventoryTransactionPlacement::game_finish, {{ResourceType::Coins, m_match.Reward}});
}

// Reading moves the mark: with 30 coins collected and 10 taken, this returns 20 and sets the mark
// to 30. A second call without new finds returns 0.
std::pair<int, int> MatchEnd::TakeFinds() {
  const GameSessionService& session = m_match.Session();
  return {session.CoinsCollected - std::exchange(m_coinsTaken, session.CoinsCollected),
          session.GemsCollected - std::exchange(m_gemsTaken, session.GemsCollected)};
}

void MatchEnd::PayFinds() {
  const auto [coins, gems] = TakeFinds();
  // Pay drops amounts below 1, so a call without new finds starts no transaction.
  MatchBooking::Pay(InventoryTransactionPlacement::ingame_gathering, {{ResourceType::Coins, coins}, {ResourceType::Gems, gems}});
}

}  // namespace game
