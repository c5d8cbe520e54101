/*
 * Switches objects on and off by the state of the game. Both components listen to the controller
 * from OnCreated to OnDestroyed and apply the state once at the start. The first treats its state
 * list as one condition among others that must all hold; the second looks at its list alone.
 */
#include "game/ui/GameStateVisibility.h"

#include <algorithm>

namespace game {

// Without a controller no state holds.
static bool Holds(const std::vector<GameStateLegacy>& states) {
  const Ref<GameStateController> game = GameStateController::Instance();
  return game && std::find(states.begin(), states.end(), game->CurrentState()) != states.end();
}

void GameStateVisibility::Describe(Fields& fields) { fields(NAMED(activeStates)); }

int GameStateVisibility::AddCondition(Condition condition) {
  _conditions.push_back(std::move(condition));
  CheckAndApply();
  // The number is the position in the vector, so it stays valid only because entries are never
  // erased.
  return int(_conditions.size()) - 1;
}

void GameStateVisibility::RemoveCondition(int condition) {
  _conditions.at(condition) = {};
  CheckAndApply();
}

void GameStateVisibility::ShowInAllStates() {
  // Lifts just the condition on states; those added by others can still hide the object.
  m_isInAllStates = true;
  CheckAndApply();
}

bool GameStateVisibility::Check() const {
  // Removed conditions are empty and count as fulfilled, so with none left the object is visible.
  return std::all_of(_conditions.begin(), _conditions.end(), [](const Condition& holds) { return !holds || holds(); });
}

bool GameStateVisibility::CheckAndApply() {
  const bool isVisible = Check();
  object->SetActive(isVisible);
  return isVisible;
}

void GameStateVisibility::OnCreated() {
  const Ref<GameStateController> game = GameStateController::Instance();
  if (!game) return;  // it stays as it was made
  game->OnGameStateChange.Add(this, &GameStateVisibility::CheckAndApply);
  // AddCondition also applies the result, so the object is right before the first change of state.
  AddCondition([this] { return m_isInAllStates || Holds(activeStates); });
}

void GameStateVisibility::OnDestroyed() {
  // The controller may already be gone at this point.
  if (const Ref<GameStateController> game = GameStateController::Instance()) game->OnGameStateChange.RemoveAll(this);
}

void GameStateInvisibility::Describe(Fields& fields) { fields(NAMED(inactiveStates)); }

void GameStateInvisibility::OnCreated() {
  const Ref<GameStateController> game = GameStateController::Instance();
  if (!game) return;
  game->OnGameStateChange.Add(this, &GameStateInvisibility::Apply);
  Apply();
}

void GameStateInvisibility::Apply() { object->SetActive(!Holds(inactiveStates)); }

void GameStateInvisibility::OnDestroyed() {
  if (const Ref<GameStateController> game = GameStateController::Instance()) game->OnGameStateChange.RemoveAll(this);
}

}  // namespace game
