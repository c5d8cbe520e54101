#pragma once
#include "engine/scene/SceneObject.h"
#include "game/economy/BoosterType.h"

namespace game {

class FallingObjectBehaviour;
class Hole;

// Lies on the street. Whoever swallows it, the player gains.
class PickablePowerup : public Component {
public:
  void Initialize(PowerUpType, Ref<SceneObject> visuals);
  void Describe(Fields&) override;

private:
  void OnDestroyed() override;
  void OnEaten(Hole&);
  Ref<Transform> m_visualsContent;
  Ref<FallingObjectBehaviour> m_fallingObject;
  PowerUpType m_powerUpType = PowerUpType::None;
};

}  // namespace game
