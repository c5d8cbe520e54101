/*
 * Opens the screens that can follow a match, each from its own operation and with made up values.
 * OnStarted first books rewards and the last match's numbers. Most screens get Clear as a
 * callback, which removes all screens and so leads back to the buttons. Death and time up share
 * one helper, Offer.
 */
#include "samples/ResultsSample.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/hud/ContinueOfferScreen.h"
#include "game/hud/EndGameScreen.h"
#include "game/hud/GameOverScreens.h"
#include "game/hud/RetryScreen.h"
#include "game/hud/StageProgressionEndGameScreens.h"
#include "game/levels/StarResultsService.h"
#include "game/liveops/HoleEscapeEventInstance.h"
#include "game/match/StageProgressionController.h"
#include "game/ui/UIService.h"

namespace samples {
using game::UILayer;

// Looked up at each call instead of kept, so the global locator and the service must exist by
// then.
static game::UIService& Ui() { return *game::ServiceLocator::Global()->Get<game::UIService>(); }
static void Clear() { Ui().ClearAllScreens(); }

void ResultsSample::Describe(Fields& fields) {
  fields.Operation<&ResultsSample::ShowWon>("ShowWon").Operation<&ResultsSample::ShowStars>("ShowStars");
  fields.Operation<&ResultsSample::ShowFailed>("ShowFailed").Operation<&ResultsSample::ShowRetry>("ShowRetry");
  fields.Operation<&ResultsSample::ShowPlace>("ShowPlace").Operation<&ResultsSample::ShowSpeedRun>("ShowSpeedRun");
  fields.Operation<&ResultsSample::ShowEndGame>("ShowEndGame");
  fields.Operation<&ResultsSample::ShowDeath>("ShowDeath").Operation<&ResultsSample::ShowTimeUp>("ShowTimeUp");
}

// A level was won in 72 seconds, and has brought coins and gems.
void ResultsSample::OnStarted() {
  const Ref<game::ServiceLocator> services = game::ServiceLocator::Global();
  if (!services) return;  // in a test
  using enum game::InventoryTransactionPlacement;
  // The placement is registered before the transaction that uses it is started.
  services->Get<game::InventoryHistoryService>()->RegisterItemTransactionPlacementType(game_finish);
  const auto transaction = services->Get<game::InventoryService>()->StartTransaction(game_finish, "sample");
  transaction->AddResource(game::ResourceType::Coins, 120).AddResource(game::ResourceType::Gems, 5).FinishTransaction();
  // Without a stage controller only the level's numbers are left out; the transaction is already
  // finished.
  if (const auto stages = game::StageProgressionController::Instance()) {
    stages->LastGameStats->LevelIndex = 3;
    stages->LastGameStats->ElapsedTime = Duration::FromSeconds(72);
  }
}

void ResultsSample::ShowWon() { Ui().OpenScreen<game::StageProgressionEndGameSucceedScreen>({{}, Clear}, UILayer::Popups); }
void ResultsSample::ShowStars() { Ui().OpenScreen<game::StageProgressionEndGameSucceedScreen_Stars>({{}, Clear}, UILayer::Popups); }
void ResultsSample::ShowFailed() { Ui().OpenScreen<game::StageProgressionEndGameFailedScreen>({{}, Clear}, UILayer::Popups); }
// Both callbacks are Clear, so either one ends at the buttons.
void ResultsSample::ShowRetry() { Ui().OpenScreen<game::RetryScreen>({{}, Clear, Clear}, UILayer::Popups); }

// Opens the offer to go on after a lost match. ShowDeath and ShowTimeUp differ only in the result
// they pass.
static void Offer(game::EndGameResult result) {
  // Joins the events that are not joined yet before the screen opens; those in another state are
  // left as they are.
  if (const auto escapes =
          game::ServiceLocator::Global()->Get<game::HoleEscapeService>())  // where it is on today, refusing costs the run too
    for (const auto& [id, escape] : escapes->Events)
      if (escape->State() == game::LiveEventState::NotJoined) escape->JoinEvent();
  game::ContinueOfferParams params;
  params.GameResult = result;
  params.LostRewards = {{game::ResourceType::Coins, 120}, {game::ResourceType::Gems, 5}};
  // Continuing and declining both just clear the screens, as there is no match to go back to.
  params.OnContinue = params.OnDecline = Clear;
  Ui().OpenScreen<game::ContinueOfferScreen>(params, UILayer::Popups);
}
void ResultsSample::ShowDeath() { Offer(game::EndGameResult::Eaten); }
void ResultsSample::ShowPlace() {
  Ui().OpenScreen<game::BattleRoyaleGameOverScreen>({{}, game::EndGameResult::Eaten, 1, 10, {}, 0}, UILayer::Popups);
}
void ResultsSample::ShowSpeedRun() {
  Ui().OpenScreen<game::SpeedRunGameOverScreen>({{}, game::EndGameResult::Timeout, 0, 1, {}, 0.375f}, UILayer::Popups);
}
void ResultsSample::ShowEndGame() {
  // The amounts are asked of the service when the button is pressed, not fixed here as in the
  // offer.
  const auto rewards = game::ServiceLocator::Global()->Get<game::GameRewardsService>();
  Ui().OpenScreen<game::EndGameScreen>({{}, true, rewards->CalculatePendingResources(), {}, Clear}, UILayer::Popups);
}
void ResultsSample::ShowTimeUp() { Offer(game::EndGameResult::Timeout); }

}  // namespace samples
