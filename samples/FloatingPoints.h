#pragma once
#include "engine/ui/Text.h"
#include "samples/Hole.h"

namespace samples {

// "+3" rises from the hole for what it has eaten. What comes while all texts are on their way is added to the next one.
class FloatingPoints : public Component {
public:
  static constexpr float Seconds = 0.8f;
  void OnStarted() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  struct Flight {
    double begin = -Seconds;
    Vec3 from{0};
  };
  void Launch(size_t index);
  Ref<Hole> m_hole;
  std::vector<Ref<Text>> m_texts;
  std::vector<Flight> m_flights;
  int m_waiting = 0;  // points that no text tells yet
  double m_last = 0;
};

}  // namespace samples
