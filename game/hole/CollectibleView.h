/*
 * Declares a collectible whose scale can follow the hole's size, with a hook for derived classes
 * and an event for listeners.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "game/hole/FallingObjectBehaviour.h"

namespace game {

class GameSessionService;

// Something to swallow that grows with the player's hole and tells when it is caught.
class CollectibleView : public Component {
public:
  Event<CollectibleView&, Hole&> Collect;  // once
  float GetScaleForHoleSize(float size) const;
  void SetScaleTo(float scale, bool convertToScaleForHoleSize);
  // Only records the size; the scale stays as it is until the next change.
  void SetSize(float size) { currentSize = size; }
  void Destruct() { Destroy(object); }
  void Describe(Fields&) override;

protected:
  // Runs before Collect is raised, while the collider is still enabled.
  virtual void OnEatenInternal() {}

private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  Task<> Initialize();
  void OnEaten(Hole&);
  void OnSizeChanged(float size);
  Ref<FallingObjectBehaviour> fallingObject;
  Ptr<GameSessionService> m_gameSessionService;
  // Kept so that OnDestroyed unsubscribes from the same hole.
  Ref<Hole> m_followed;
  float currentSize = 0, maxSize = 10, maxSizeDelta = 0;
  bool scaleWithPlayer = true, scaleRelativeWithMaxDelta = false, m_eatenFlag = false;
  Vec3 initialScale{1};
  Ptr<Tween> m_growth;
};

}  // namespace game
