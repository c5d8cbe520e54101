#pragma once
#include <filesystem>
#include <functional>
#include <vector>

namespace engine {

// Touches and keys from a file, so that runs without a player go through the same path as fingers.
class InputScript {
public:
  InputScript() = default;
  explicit InputScript(const std::filesystem::path& file);  // throws when a line isn't understood
  void Play(int frame);                                     // reports what is due

private:
  struct Line {
    int frame;
    std::function<void()> report;
  };
  std::vector<Line> m_lines;
  size_t m_next = 0;
};

}  // namespace engine
