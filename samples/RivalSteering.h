#pragma once
#include "samples/Hole.h"

namespace samples {

// Steers a hole towards what is worth most for its distance, and away from whoever could eat it.
class RivalSteering : public Component {
public:
  float range = 150;  // to the east, west, north and south of the middle
  void OnPhysicsStep() override;
  void Describe(Fields&) override;

private:
  std::optional<Vec3> Flee() const;
  std::optional<Vec3> Hunt() const;
  Vec3 Forage();
  Ref<Edible> m_target;
  double m_chosenAt = 0;
};

}  // namespace samples
