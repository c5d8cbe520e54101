#include "engine/physics/Disturbances.h"

#include <algorithm>

namespace engine {

namespace {

// An object's disturbances stand in its third user index, which is -1 at first.
int KindsOf(const btCollisionObject& object) { return std::max(object.getUserIndex3(), 0); }

struct SettlePairs : btOverlapCallback {
  btCollisionWorld& world;
  btManifoldArray manifolds;
  explicit SettlePairs(btCollisionWorld& in) : world(in) {}

  bool processOverlap(btBroadphasePair& pair) override {  // true: the pair is dropped
    btCollisionObject &a = ObjectOf(*pair.m_pProxy0), &b = ObjectOf(*pair.m_pProxy1);
    const int kinds = KindsOf(a) | KindsOf(b);
    if (!kinds) return false;
    if (pair.m_algorithm && Touch(pair)) {
      a.activate();
      b.activate();
    }
    if (kinds & Disturbances::Gone) return true;
    if (kinds & Disturbances::Changed) world.getPairCache()->cleanOverlappingPair(pair, world.getDispatcher());
    return false;
  }
  bool Touch(btBroadphasePair& pair) {
    manifolds.resize(0);
    pair.m_algorithm->getAllContactManifolds(manifolds);
    for (int i = 0; i < manifolds.size(); ++i)
      if (manifolds[i]->getNumContacts()) return true;
    return false;
  }
};

}  // namespace

void Disturbances::Add(btCollisionObject& object, Kind kind) {
  if (!KindsOf(object)) m_disturbed.push_back(&object);
  object.setUserIndex3(KindsOf(object) | kind);
}

void Disturbances::Remove(std::unique_ptr<btCollisionObject> object) {
  if (!object) return;
  Add(*object, Gone);
  m_gone.push_back(std::move(object));
}

void Disturbances::Discard(std::unique_ptr<btCollisionShape> shape) {
  if (shape) m_discarded.push_back(std::move(shape));
}

void Disturbances::Settle(btCollisionWorld& world) {
  if (!m_disturbed.empty()) {
    SettlePairs settle(world);
    world.getPairCache()->processAllOverlappingPairs(&settle, world.getDispatcher());
  }
  for (btCollisionObject* object : m_disturbed) object->setUserIndex3(0);
  m_disturbed.clear();
  for (const auto& object : m_gone)
    if (object->getBroadphaseHandle()) world.removeCollisionObject(object.get());
  m_gone.clear();
  m_discarded.clear();
}

}  // namespace engine
