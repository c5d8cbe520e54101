#pragma once
#include "engine/base/Task.h"
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class Map;

// On a map's root: brings the places where holes begin, others on the very first level, which may also have more to eat.
class LevelOneFunnelImprovementsSelector : public Component {
public:
  Task<bool> Initialize();  // false: the map is being left; throws when something can't be loaded
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  Task<bool> Place(AssetReference, Ref<Transform> parent);
  Ref<Map> m_map;
  Ref<Transform> m_fallingObjectsParent, m_spawnPointsParent;
  AssetReference m_extraFallingObjects, m_originalSpawnPoints, m_alternativeSpawnPoints;
};

}  // namespace game
