/*
 * Starts a real match for each button and then steers it to the moment worth seeing. Play starts
 * the game, waits until the match is running, and calls the given function once a second with the
 * seconds counted so far. Forced modes and debug settings are set before Play, because they have
 * to stand when the match starts.
 */
#include "samples/HudSample.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/hole/CollectibleView.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/ResultScreens.h"
#include "game/match/BaseGameManager.h"
#include "game/match/EventChests.h"
#include "game/match/HalfTimeService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/meta/PlayerAttackService.h"

namespace samples {

// Takes the function by value, so the coroutine keeps its own copy across the waits. Without one
// it ends as soon as the match has started.
static Task<> Play(std::function<void(game::BaseGameManager&, int second)> act = {}) {
  game::ServiceLocator::Global()->Get<game::SimpleApplicationStateService>()->TryStartGame();
  const auto match = [] { return game::BaseGameManager::Instance(); };
  // The instance is asked for anew each time, since it does not exist at first and the hole and
  // session come later still.
  co_await Until([match] { return match() && match()->CurrentHole() && match()->Session().HasGameStarted; });
  // Ends when the match is gone, which is checked again after each wait.
  for (int second = 0; act && match(); ++second) {
    act(*match(), second);
    co_await Delay(1);
  }
}

void HudSample::ShowKills() {
  Start(Play([](game::BaseGameManager& match, int second) {
    // Odd seconds only: 1, 3 and 5 show kills 1, 2 and 3.
    if (second % 2 == 1) match.Hud()->Get<game::FloatingTextHUD>()->ShowKill(second / 2 + 1, 1, 250);
  }));
}
void HudSample::ShowLastSeconds() {
  Start(Play([](game::BaseGameManager& match, int second) {
    if (second == 1) match.DEBUG_SetTimeLeft(11);
  }));
}
void HudSample::ShowHalfTime() {
  Start(Play([](game::BaseGameManager&, int second) {
    if (second == 1) game::ServiceLocator::GetSceneService<game::HalfTimeService>()->ShowHalfTime(5);
  }));
}
void HudSample::ShowLastHole() {
  game::CheatDebugPanel::FORCE_GAME_MODE = game::GameMode::BattleRoyale;
  Start(Play());
}
void HudSample::ShowSpeedRun() {
  game::CheatDebugPanel::FORCE_GAME_MODE = game::GameMode::SpeedRun;
  Start(Play());
}
void HudSample::ShowChests() {  // the player gets the first one and eats a rival, who gets the others
  game::CheatDebugPanel::FORCE_GAME_MODE = game::GameMode::Event;
  Start(Play([](game::BaseGameManager& match, int second) {
    if (second == 1) match.Hud()->Get<game::FloatingTextHUD>()->ShowKill(1, 1, 250);
    const std::vector<Ref<game::EventFallingObject>> chests = FindAll<game::EventFallingObject>();
    // Second 1 takes entry 0 for player 0, and the following seconds take the next entries for
    // player 1. It stops after four or when there are fewer chests, so the index stays within the
    // list.
    if (second < 1 || second > std::min(4, int(chests.size()))) return;
    match.ProcessCapture(*chests[size_t(second) - 1]->Get<game::FallingObject>()->Behaviour, second == 1 ? 0 : 1);
  }));
}
void HudSample::ShowAttack() {
  game::ServiceLocator::Global()->Get<game::PlayerAttackService>()->DEBUG.ForcePlayerAttackLevels = true;
  Start(Play());
}
void HudSample::ShowPlaces() {
  Start(Play([](game::BaseGameManager& match, int second) {
    // Exactly one second is named, or the screen would be opened again every second.
    if (second == 2) game::ResultScreens::OpenAfterSpecialMatch(game::EndGameResult::Timeout, match.Session());
  }));
}
void HudSample::ShowGrowth() {
  Start(Play([](game::BaseGameManager& match, int) {
    game::Hole& hole = *match.CurrentHole();
    // Three levels a second, held at the highest: from level 1 it goes to 4, then 7.
    hole.SetLevel(std::min(hole.Level + 3, hole.MaxLevel()));
  }));
}

void HudSample::ShowStars() {
  Start(Play([](game::BaseGameManager& match, int second) {
    // A new star comes every other second, beginning at once with second 0.
    if (second % 2 == 1) return;
    const Ref<game::Hole> hole = match.CurrentHole();
    // The distance and the star's scale both follow the hole's size, so the star does not start at
    // the centre of a hole that has grown.
    const Ref<SceneObject> star =
        Instantiate(Assets::Load<SceneObject>("samples/Star"), {.position = hole->transform->Position() + Vec3(0, 0, 2) * hole->Size});
    star->Get<game::CollectibleView>()->SetScaleTo(hole->Size, true);
    // The levels go to whichever hole catches the star, not necessarily to the one it was placed
    // beside.
    star->Get<game::CollectibleView>()->Collect.Add(
        hole.Get(), [](game::CollectibleView&, game::Hole& catcher) { catcher.SetLevel(std::min(catcher.Level + 2, catcher.MaxLevel())); });
  }));
}

void HudSample::Describe(Fields& fields) {
  fields.Operation<&HudSample::ShowKills>("ShowKills").Operation<&HudSample::ShowLastSeconds>("ShowLastSeconds");
  fields.Operation<&HudSample::ShowHalfTime>("ShowHalfTime").Operation<&HudSample::ShowLastHole>("ShowLastHole");
  fields.Operation<&HudSample::ShowSpeedRun>("ShowSpeedRun").Operation<&HudSample::ShowAttack>("ShowAttack");
  fields.Operation<&HudSample::ShowPlaces>("ShowPlaces").Operation<&HudSample::ShowGrowth>("ShowGrowth");
  fields.Operation<&HudSample::ShowStars>("ShowStars").Operation<&HudSample::ShowChests>("ShowChests");
}

}  // namespace samples
