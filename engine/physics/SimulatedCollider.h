#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/physics/ColliderShape.h"

namespace engine {

class PhysicsWorld;
class SimulatedBody;

// An active collider, as the simulation has it: a solid part of a body or, as a trigger and as scenery, on its own.
class SimulatedCollider {
public:
  SimulatedCollider(Collider&, PhysicsWorld&);
  ~SimulatedCollider();

  void TakeSettings(bool layersMeetAnew);  // what code has written into the collider since the last step
  void TakePlace();                        // and where it has put it
  void LeaveBody();
  void FindContactsAnew();

  bool IsPart() const { return body && !m_isTrigger; }
  bool IsTrigger() const { return m_isTrigger; }
  bool IsPlaced() const { return IsPart() || m_alone; }  // not when its first place was refused
  bool CanTouch(const SimulatedCollider& other) const;
  const btCollisionShape* Shape() const { return m_shape.get(); }
  btTransform Center() const;  // its place in the world

  Collider& collider;
  const uint32_t number;  // a new one at each activation, higher than all before
  int layer;
  SimulatedBody* body = nullptr;                      // none: scenery
  btTransform inObject = btTransform::getIdentity();  // a part's centre, as seen from the body's object
  btTransform inBody = btTransform::getIdentity();    // and from the body's centre of mass

  struct Overlaps {                // of a trigger
    std::vector<uint32_t> inside;  // sorted numbers
    uint32_t listenersSeen = 0;    // as many had been made when it last looked for its own
    bool isHeard = false;
  } overlaps;

  int place = -1, movedPlace = -1;  // in the world's lists

private:
  void TakeLayer(int layer);
  bool TakeForm();  // true: it has a new shape
  void TakeBody();
  void PlaceInBody(bool reshaped);
  void PlaceAlone(bool reshaped);
  void SetAloneLayer();

  PhysicsWorld& m_world;
  std::optional<ColliderForm> m_form;
  std::unique_ptr<btCollisionShape> m_shape;
  std::unique_ptr<btCollisionObject> m_alone;
  bool m_isTrigger;
};

}  // namespace engine
