#pragma once
#include <deque>

#include "engine/physics/TriggerListener.h"
#include "game/core/Singleton.h"

namespace game {

class FallingObjectBehaviour;

// Removes what has passed a zone that asks for it, once the frame is over.
class FallingObjectDestroyer : public SingletonMBDestroyable<FallingObjectDestroyer> {
public:
  void Enqueue(Ref<FallingObjectBehaviour> behaviour, Ref<Collider> collider) { m_queue.push_back({behaviour, collider}); }
  void Clear() { m_queue.clear(); }
  void OnLateFrame() override;

private:
  struct QueueData {
    Ref<game::FallingObjectBehaviour> FallingObjectBehaviour;
    Ref<engine::Collider> Collider;
  };
  std::deque<QueueData> m_queue;
};

class FallingObjectTriggerDestroyer : public Component, public TriggerListener {
public:
  void OnTriggerExit(Collider& other) override;
};

}  // namespace game
