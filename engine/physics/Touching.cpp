#include "engine/physics/Touching.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "engine/physics/PhysicsWorld.h"

namespace engine {

namespace {

struct Placed {
  const btCollisionShape& shape;
  btTransform place;
};

struct Nearby : btBroadphaseAabbCallback {
  std::vector<const btCollisionObject*> objects;
  bool process(const btBroadphaseProxy* proxy) override {
    objects.push_back(&ObjectOf(*proxy));
    return true;
  }
};

// Bullet's distance is between the shapes without their margins.
bool DoConvexTouch(const Placed& a, const Placed& b) {
  const auto &shapeA = static_cast<const btConvexShape&>(a.shape), &shapeB = static_cast<const btConvexShape&>(b.shape);
  const btVector3 way = b.place.getOrigin() - a.place.getOrigin();
  btGjkEpaSolver2::sResults result;
  const bool areApart = btGjkEpaSolver2::Distance(&shapeA, a.place, &shapeB, b.place, way.fuzzyZero() ? btVector3(1, 0, 0) : way, result);
  return !areApart || result.distance <= shapeA.getMarginNonVirtual() + shapeB.getMarginNonVirtual();
}

bool DoTouch(const Placed& a, const Placed& b) {
  if (!a.shape.isCompound()) return b.shape.isCompound() ? DoTouch(b, a) : DoConvexTouch(a, b);
  const auto& ring = static_cast<const btCompoundShape&>(a.shape);
  for (int i = 0; i < ring.getNumChildShapes(); ++i)
    if (DoTouch({*ring.getChildShape(i), a.place * ring.getChildTransform(i)}, b)) return true;
  return false;
}

bool DoBoundsTouch(const Placed& a, const Placed& b) {
  btVector3 lowA, highA, lowB, highB;
  a.shape.getAabb(a.place, lowA, highA);
  b.shape.getAabb(b.place, lowB, highB);
  return TestAabbAgainstAabb2(lowA, highA, lowB, highB);
}

}  // namespace

std::vector<SimulatedCollider*> FindTouching(PhysicsWorld& world, const btCollisionShape& shape, const btTransform& place,
                                             const std::function<bool(const SimulatedCollider&)>& isWanted) {
  std::vector<SimulatedCollider*> touching;
  const Placed searched{shape, place};
  auto test = [&](SimulatedCollider& collider) {
    if (!isWanted(collider)) return;
    const Placed placed{*collider.Shape(), collider.Center()};
    if (DoBoundsTouch(searched, placed) && DoTouch(searched, placed)) touching.push_back(&collider);
  };

  Nearby nearby;
  btVector3 low, high;
  shape.getAabb(place, low, high);
  world.Bullet().getBroadphase()->aabbTest(low, high, nearby);
  for (const btCollisionObject* object : nearby.objects) {
    if (Disturbances::IsGone(*object)) continue;
    if (const SimulatedBody* body = BodyOf(*object)) {
      for (SimulatedCollider* collider : body->colliders)
        if (collider->IsPart()) test(*collider);
    } else {
      test(*ColliderOf(*object->getCollisionShape()));
    }
  }
  return touching;
}

}  // namespace engine
