#pragma once
#include "samples/Hole.h"

namespace samples {

// Two minutes in which holes eat each other.
class Match : public Component {
public:
  float seconds = 120, gravity = -80;
  float range = 128;      // where holes return, around the middle
  float secondsAway = 5;  // until an eaten one does
  Event<> ended;          // from then on the town stands still
  float SecondsLeft() const { return std::max(0.f, seconds - float(Time::now - m_start)); }
  std::vector<Ref<Hole>> Ranking() const;  // the best first
  void PlayAgain();

  void OnStarted() override;
  void OnPhysicsStep() override;
  void OnDestroyed() override { Time::scale = 1; }
  void Describe(Fields&) override;

private:
  Task<> Return(Ref<Hole>);
  Vec3 FreePlaceFor(const Hole&) const;
  std::vector<Ref<Hole>> m_holes;
  double m_start = 0;
  bool m_hasEnded = false;
};

}  // namespace samples
