#pragma once
#include <vector>

#include "engine/motion/SplineFollower.h"
#include "samples/Hole.h"

namespace samples {

// People or vehicles that move along paths. For those who were eaten others come, out of sight.
class Crowd : public Component {
public:
  std::vector<Ref<SceneObject>> templates;
  std::vector<Ref<Spline>> paths;
  int onEachPath = 1, most = 100;             // at first; at once
  Vec2 everySeconds{1}, speed{1}, offset{0};  // from, to; the offset is to the side of the path
  bool bothWays = false, solid = true;        // people are no obstacles
  Ref<Hole> player;
  int lastLevelForSmall = 8, small = 6;  // above that level of the player nothing up to that size comes any more

  void OnStarted() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void Send(Spline& path, float place);
  void SendAnother();
  Spline& AnyPath() const;
  bool IsFree(Vec3 place) const;
  std::vector<Ref<Edible>> m_moving;
  double m_next = 0;
};

}  // namespace samples
