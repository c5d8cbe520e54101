#include "samples/Walker.h"

#include "engine/base/Random.h"
#include "engine/motion/SplineFollower.h"
#include "engine/render/MeshRenderer.h"

namespace samples {

void Walker::OnCreated() {
  const Ref<MeshRenderer> body = Get<MeshRenderer>();
  const float way = body->mesh->MoveWay("walk");
  if (way <= 0) return;
  body->move = "walk";
  body->block.Set("_BoneSpeed", Get<SplineFollower>()->speed / way);
  body->block.Set("_BonePhase", Random::Range(0.f, 30.f));
}

}  // namespace samples
