/*
 * Makes an edible ignore this hole's walls and floor while it falls into another.
 */
#include "samples/FloorGuard.h"

#include "engine/physics/Collider.h"

namespace samples {

void FloorGuard::OnTriggerStay(Collider& other) {
  const Ref<Edible> edible = other.Get<Edible>();
  if (edible && edible->FallsInto() && edible->FallsInto() != m_hole) edible->Ignore(*m_hole);
}

}  // namespace samples
