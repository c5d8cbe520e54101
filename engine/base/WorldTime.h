#pragma once

namespace engine {

// The game's time without the moments in which the world stands still.
struct WorldTime {
  static inline double now = 0;  // in seconds; the frame loop writes it
  static inline bool isStill = false;
};

}  // namespace engine
