/*
 * Gives one child camera priority 1 and the others 0: with three children, second 17 picks child
 * 2.
 */
#include "samples/CameraTour.h"

#include "engine/base/Time.h"

namespace samples {

void CameraTour::OnFrame() {
  const int now = int(Time::now / seconds) % transform->ChildCount();
  for (int i = 0; i < transform->ChildCount(); ++i) transform->Child(i)->Get<VirtualCamera>()->priority = i == now;
}

}  // namespace samples
