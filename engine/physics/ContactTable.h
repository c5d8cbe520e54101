#pragma once
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/physics/BulletTypes.h"

namespace engine {

class PhysicsWorld;
class SimulatedCollider;

// Which colliders touch each other, and which have just begun to.
class ContactTable {
public:
  explicit ContactTable(PhysicsWorld&);
  void Gather();  // right after the simulation: listeners may destroy what Bullet knows
  void Tell();

private:
  static bool OnPoint(btManifoldPoint&, const btCollisionObjectWrapper*, int, int, const btCollisionObjectWrapper*, int, int);
  static void OnTouch(btPersistentManifold* const&);
  static void OnPart(btPersistentManifold* const&);

  struct Touch {
    int manifolds = 0;  // two colliders have several when one of them is made of several shapes
    int begun = -1;     // its place in m_begun
  };
  struct Begun {
    uint32_t a, b;  // collider numbers
    Vec3 velocityA, velocityB;
    std::vector<btPersistentManifold*> manifolds;
  };
  struct News {  // for one side
    uint32_t own, other;
    Vec3 point, normal, impulse, velocity, otherVelocity;
  };
  void AddNews(const Begun&);
  void Tell(const News&);

  static inline ContactTable* s_current = nullptr;  // Bullet calls back without saying for whom

  PhysicsWorld& m_world;
  std::unordered_map<uint64_t, Touch> m_touching;  // by both numbers
  std::vector<uint64_t> m_parted;                  // maybe
  std::vector<Begun> m_begun;
  std::vector<News> m_news;
  uint32_t m_lastA = 0, m_lastB = 0;  // whose point was found last
};

}  // namespace engine
