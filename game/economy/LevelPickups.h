#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Hides all but a random share of a level's coins.
class LevelCoinsController : public Component {
public:
  void Refresh();  // takes the children; for whoever makes levels
  void OnCreated() override;
  void Describe(Fields& f) override {
    f(NAMED(m_ActiveCoinsPercentage))(NAMED(_coins)).Operation<&LevelCoinsController::Refresh>("Refresh");
  }

private:
  float m_ActiveCoinsPercentage = 0.45f;
  std::vector<Ref<SceneObject>> _coins;
};

class LevelGemsController : public Component {  // the same for gems, once the player has won a few games
public:
  void Refresh();
  void OnCreated() override;
  void Describe(Fields& f) override { f(NAMED(_gems)).Operation<&LevelGemsController::Refresh>("Refresh"); }

private:
  static constexpr int _minUnlockLevel = 3;
  static constexpr float _activeGemPercentage = 0.3f;
  std::vector<Ref<SceneObject>> _gems;
};

struct PickableCurrencyAnimation : Component {  // a coin turns
  void OnStarted() override;
};

struct InGameGemAnimation : Component {  // a gem turns and floats
  void OnStarted() override;
};

}  // namespace game
