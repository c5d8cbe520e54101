#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Sorts the things of a map into a group for each size, for whoever builds it.
class MapCreationUtility : public Component {
public:
  std::vector<Ref<Transform>> parents;  // none: they are made
  std::vector<int> objectsPerSize;
  void GroupAndRenameObjects();
  void Describe(Fields&) override;
};

}  // namespace game
