#include "game/hole/TagUtils.h"

#include "game/core/EditorConstants.h"
#include "game/hole/FallingObject.h"

namespace game {

bool TagUtils::HasFallingObjectTag(const SceneObject& object) {
  using Tags = EditorConstants::Tags;
  return object.tag == Tags::FALLING_OBJECT || object.tag == Tags::FALLING_OBJECT_FLEEING_IGNORE ||
         object.tag == Tags::FALLING_OBJECT_PEOPLE;
}

const char* TagUtils::GetFallingObjectDefaultTag(const FallingObject& fallingObject) {
  using Tags = EditorConstants::Tags;
  if (fallingObject.ObjectType == FallingObjectType::People) return Tags::FALLING_OBJECT_PEOPLE;
  const bool fleesFromNobody = fallingObject.object->tag == Tags::FALLING_OBJECT_FLEEING_IGNORE;
  return fleesFromNobody ? Tags::FALLING_OBJECT_FLEEING_IGNORE : Tags::FALLING_OBJECT;
}

}  // namespace game
