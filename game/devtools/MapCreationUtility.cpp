/*
 * Moves the falling objects under one parent for each size, puts the size into their names and
 * counts them by group. Coins and gems are left as they are.
 */
#include "game/devtools/MapCreationUtility.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/hole/FallingObject.h"

namespace game {

void MapCreationUtility::GroupAndRenameObjects() {
  // Starting from an empty list this makes 11 groups, 0 to 10. With one parent given, 1 differs
  // from 0 and none is made.
  for (int size = 0; parents.size() == size_t(size) && size <= 10; ++size) {  // none were given
    const Ref<SceneObject> group = SceneObject::Make(Format("Size_{0:00}", size));
    group->transform->SetParent(transform);
    parents.push_back(group->transform);
  }
  objectsPerSize.assign(20, 0);
  for (const Ref<FallingObject>& thing : FindAll<FallingObject>(true)) {
    if (thing->IsCoin() || thing->IsGem()) continue;
    std::string& name = thing->object->name;
    const std::string size = Format("[size_{0:00}]", thing->SizeRequired);
    const size_t old = name.find("[size_");
    // An old tag is replaced in place, so a second run adds none: "Rock [size_03]" at size 5
    // becomes "Rock [size_05]".
    name = old == name.npos ? name + " " + size : name.substr(0, old) + size + name.substr(std::min(old + size.size(), name.size()));
    // With 11 parents, size 14 goes into the last group, index 10.
    const int group = std::clamp(thing->SizeRequired, 0, int(parents.size()) - 1);
    thing->transform->SetParent(parents[size_t(group)]);
    ++objectsPerSize[size_t(group)];
  }
}

void MapCreationUtility::Describe(Fields& fields) {
  fields(NAMED(parents))(NAMED(objectsPerSize));
  fields.Operation<&MapCreationUtility::GroupAndRenameObjects>("GroupAndRenameObjects");
}

}  // namespace game
