#pragma once
#include <memory>
#include <vector>

#include "engine/physics/BulletTypes.h"

namespace engine {

// Bullet remembers the points at which two objects touch, and lets both fall asleep on them. So whatever moves, changes or
// goes between two steps is noted here, and one pass over all pairs then wakes those who leaned on it.
class Disturbances {
public:
  enum Kind { Moved = 1, Changed = 2, Gone = 4 };  // Changed: who touches whom is found anew
  void Add(btCollisionObject&, Kind);
  void Remove(std::unique_ptr<btCollisionObject>);  // out of the world
  void Discard(std::unique_ptr<btCollisionShape>);  // Bullet may look at it until the next pass
  static bool IsGone(const btCollisionObject& object) { return object.getUserIndex3() > 0 && object.getUserIndex3() & Gone; }

  void Settle(btCollisionWorld&);

private:
  std::vector<btCollisionObject*> m_disturbed;
  std::vector<std::unique_ptr<btCollisionObject>> m_gone;
  std::vector<std::unique_ptr<btCollisionShape>> m_discarded;
};

}  // namespace engine
