#pragma once
#include <functional>

#include "game/system/GameStateController.h"

namespace game {

// Shows its object in some states of the game, as long as all conditions hold.
class GameStateVisibility : public Component {
public:
  using Condition = std::function<bool()>;
  int AddCondition(Condition);  // gives the number by which it is removed
  void RemoveCondition(int condition);
  void ShowInAllStates();
  bool CheckAndApply();
  bool Check() const;
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnDestroyed() override;
  std::vector<GameStateLegacy> activeStates;
  bool m_isInAllStates = false;
  std::vector<Condition> _conditions;  // a removed one stays empty
};

// Hides its object in some.
class GameStateInvisibility : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnDestroyed() override;
  void Apply();
  std::vector<GameStateLegacy> inactiveStates;
};

}  // namespace game
