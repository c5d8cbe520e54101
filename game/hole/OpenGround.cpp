/*
 * Looks from a place towards the camera for objects the hole cannot swallow yet.
 */
#include "game/hole/OpenGround.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"

namespace game {

bool IsHidden(Vec3 place, const Hole& hole) {
  static const Vec3 s_toCamera = glm::normalize(Vec3(0, 19, -13));
  for (const Hit& hit : Physics::Cast({place + s_toCamera * hole.Size, s_toCamera}, 60, hole.Size / 2 + 0.5f, {.triggers = false})) {
    const Ref<FallingObject> thing = hit.collider ? hit.collider->object->GetAbove<FallingObject>() : Ref<FallingObject>();
    // At level 3 an object requiring 3 does not hide the place, one requiring 4 does.
    if (thing && thing->SizeRequired > hole.Level) return true;
  }
  return false;
}

}  // namespace game
