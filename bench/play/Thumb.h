#pragma once
#include "samples/Hole.h"

// Plays as a person would: sees what is on the screen, thinks four times a second, turns as fast as a thumb.
class Thumb {
public:
  explicit Thumb(engine::Ref<samples::Hole> hole) : m_hole(std::move(hole)) {}
  ~Thumb();                   // lets go
  void Frame(float seconds);  // moves a finger on the joystick

private:
  float Choose();
  bool WaitForPrize();  // that hangs over the rim
  engine::Ref<samples::Hole> m_hole;
  float m_untilThought = 0, m_wanted = 0, m_next = 0, m_heading = 0, m_pull = 1, m_patience = 0;
  bool m_isDown = false;
};
