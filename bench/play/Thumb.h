#pragma once
#include <optional>

#include "game/hole/Hole.h"

enum class Player { Good, Clumsy, Idle };  // clumsy: sees less often and aims worse; idle: only begins

// Plays as a person would: sees what is on the screen, thinks four times a second, turns as fast as a thumb.
class Thumb {
public:
  Thumb(engine::Ref<game::Hole> hole, Player player) : m_hole(std::move(hole)), m_player(player) {}
  ~Thumb();                   // lets go
  void Frame(float seconds);  // moves a finger on the joystick

private:
  std::optional<float> Flee() const;  // which way
  std::optional<float> WayToChest();
  float Choose();
  bool WaitForPrize();  // that hangs over the rim
  engine::Ref<game::Hole> m_hole;
  Player m_player;
  float m_untilThought = 0, m_wanted = 0, m_next = 0, m_heading = 0, m_pull = 1, m_patience = 0;
  float m_sinceMoved = 0;  // seconds; below 0: it turns back
  engine::Vec2 m_place{0};
  bool m_isDown = false;
};
