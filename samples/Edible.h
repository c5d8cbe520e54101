#pragma once
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/base/Wait.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

namespace samples {
using namespace engine;

class Hole;

// What a hole can swallow.
class Edible : public Component {
public:
  enum Layer { Eaten = 4, OnGround = 8, InHole = 11 };  // of its object: what is eaten falls through everything
  static constexpr float SecondsAway = 30;

  int size = 1, points = 1;  // size: the level that a hole needs
  bool returns = false;      // stands in its place again some time later
  Ref<AudioResource> sound;
  bool isWalking = false;  // along a path

  bool IsStanding() const { return !m_hole && !m_isEaten; }
  bool IsEaten() const { return m_isEaten; }
  Ref<Hole> FallsInto() const { return m_hole; }
  void FallInto(Hole&);
  void StayOut();                            // it was left on the rim
  void Vanish(float sink);                   // it has been eaten, and is seen for so many seconds more
  void Ignore(Hole&);                        // passes through that hole's walls and floor, for it falls into another one
  static const std::vector<Edible*>& All();  // the active ones

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  Task<> GoAway(float sink);
  void MeetAgain();
  Ref<RigidBody> m_body;
  Ref<Hole> m_hole;
  std::vector<Ref<Hole>> m_ignored;
  bool m_isEaten = false;
  Vec3 m_home{0};
  Quat m_homeRotation = glm::identity<Quat>();
  size_t m_index = 0;  // in All
};

}  // namespace samples
