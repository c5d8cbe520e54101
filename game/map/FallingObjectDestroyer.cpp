/*
 * Collects falling objects whose colliders leave a trigger and has them disabled late in the
 * frame, rather than inside the physics callback.
 */
#include "game/map/FallingObjectDestroyer.h"

#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/TagUtils.h"

namespace game {

void FallingObjectDestroyer::OnLateFrame() {
  // The queue is emptied before the loop, so whatever is enqueued meanwhile waits for the next
  // frame.
  for (const QueueData& one : std::exchange(m_queue, {}))
    if (one.FallingObjectBehaviour) one.FallingObjectBehaviour->DisableObjectIfNeeded(one.Collider);
}

void FallingObjectTriggerDestroyer::OnTriggerExit(Collider& other) {
  if (!TagUtils::HasFallingObjectTag(other)) return;
  const Ref<FallingObjectBehaviour> behaviour = other.object->GetAbove<FallingObjectBehaviour>();
  const Ref<FallingObjectDestroyer> destroyer = FallingObjectDestroyer::Instance();
  if (destroyer && behaviour && behaviour->FallingObject() && !behaviour->IsDestroyed()) destroyer->Enqueue(behaviour, &other);
}

}  // namespace game
