#pragma once
#include "engine/motion/Curve.h"
#include "engine/physics/RigidBody.h"
#include "samples/Edible.h"

namespace samples {

class HoleLook;

// Moves over the ground, swallows what fits, and grows by it.
class Hole : public Component {
public:
  std::string name = "Kira";
  float baseSpeed = 10;
  int mostLevel = 20;
  std::vector<int> experienceFor;  // for the way from each level to the next
  Curve width, speed;              // by level

  Event<Edible&> caught, ate;  // tips over the rim; has gone down
  Event<> grew;
  Event<const Hole&> died;  // eaten by that one

  int Level() const { return m_level; }
  int Points() const { return m_points; }
  int Experience() const { return m_experience; }  // since the last level
  int NeededExperience() const;                    // 0: it grows no more
  float Width() const { return width.Evaluate(float(m_level)); }
  float Speed() const { return baseSpeed * speed.Evaluate(float(m_level)); }
  bool IsDead() const { return m_isDead; }
  Ref<HoleLook> Look() const { return m_look; }

  void Steer(Vec2 direction);  // to the east and north; at most 1 long; once for every step of physics
  void Swallow(Edible&);
  void Swallow(Hole&);
  void Return(Vec3 place);                  // after it was eaten
  void Touch(Collider& other, bool touch);  // whether its walls and floor hold that one

  void OnCreated() override;
  void Describe(Fields&) override;

private:
  void Gain(int points);
  void Fit();
  void Die(const Hole& eater);
  Ref<SceneObject> m_body;  // all that is as wide as the hole
  Ref<Collider> m_wall, m_floor;
  Ref<SceneObject> m_mover;  // what the invisible walls stop
  Ref<HoleLook> m_look;
  int m_level = 1, m_points = 0, m_experience = 0;
  bool m_isDead = false;
};

}  // namespace samples
