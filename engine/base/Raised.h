#pragma once

namespace engine {

// A flag that is set as long as this lives, however the work ends.
class Raised {
public:
  explicit Raised(bool& flag) : m_flag(flag) { m_flag = true; }
  ~Raised() { m_flag = false; }
  Raised(const Raised&) = delete;

private:
  bool& m_flag;
};

}  // namespace engine
