/*
 * Takes a thing through two steps: standing over the hole it starts to fall, and once deep enough
 * it is swallowed. If it leaves the trigger in between, it is told to stay out.
 */
#include "samples/Mouth.h"

#include "engine/physics/Collider.h"

namespace samples {

void Mouth::OnTriggerStay(Collider& other) {
  const Ref<Edible> edible = other.Get<Edible>();
  if (!edible || edible->IsEaten()) return;
  const Bounds bounds = other.WorldBounds();
  if (edible->IsStanding()) {
    // The centre must be over the mouth, not just an edge; a later call tries again.
    if (edible->size > m_hole->Level() || !Get<Collider>()->WorldBounds().Contains(bounds.center)) return;
    edible->FallInto(*m_hole);
    m_hole->caught.Raise(*edible);
  } else if (edible->FallsInto() == m_hole && bounds.Max().y < EatenBelow) {
    // The top was tested, so -2.5 still waits and -3.2 is eaten.
    m_hole->Swallow(*edible);
  }
}

void Mouth::OnTriggerExit(Collider& other) {
  const Ref<Edible> edible = other.Get<Edible>();
  if (edible && !edible->IsEaten() && edible->FallsInto() == m_hole) edible->StayOut();
}

}  // namespace samples
