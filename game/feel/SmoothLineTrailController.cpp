/*
 * Records the object's way as points, lets them expire, and gives a smoothed copy to the
 * LineRenderer. UpdateTrail first lets Follow add or shift points, then Age removes old ones, and
 * only then builds the line. Smoothing works on that copy, so it does not build up from frame to
 * frame.
 */
#include "game/feel/SmoothLineTrailController.h"

#include "engine/base/Time.h"

namespace game {

void SmoothLineTrailController::Describe(Fields& f) {
  f(NAMED(trailLifetime))(NAMED(minPointDistance))(NAMED(emitting))(NAMED(ignoreTimeScale))(NAMED(updateType))(NAMED(iterations));
}

void SmoothLineTrailController::Clear() {
  m_points.clear();
  Get<LineRenderer>()->points.clear();
}

// Each pass cuts all corners at a quarter of their sides.
static std::vector<Vec3> Smooth(const std::vector<Vec3>& line) {
  // The line must not be empty. Both ends are kept and each side gives two points, so 3 points
  // become 6.
  std::vector<Vec3> smooth{line.front()};
  for (size_t i = 1; i < line.size(); ++i)
    for (const float share : {0.25f, 0.75f}) smooth.push_back(glm::mix(line[i - 1], line[i], share));
  smooth.push_back(line.back());
  return smooth;
}

void SmoothLineTrailController::UpdateTrail() {
  const Vec3 place = transform->Position();
  Follow(place);
  Age(ignoreTimeScale ? Time::unscaledDelta : Time::delta);
  if (!emitting && m_points.size() <= 1) m_points.clear();
  // The head sticks to the object with age 0. That is why Age spares it and Follow measures from
  // point 1.
  if (!m_points.empty()) m_points.front() = {place};
  std::vector<Vec3> line;
  for (const Point& point : m_points) line.push_back(point.place);
  for (int i = 0; i < iterations && m_points.size() > 2; ++i) line = Smooth(line);
  Get<LineRenderer>()->points = std::move(line);
}

void SmoothLineTrailController::Follow(Vec3 place) {
  while (emitting && m_points.size() < 2) m_points.insert(m_points.begin(), {place});
  if (m_points.size() < 2 || glm::distance(place, m_points[1].place) <= minPointDistance) return;
  if (emitting) {
    m_points.insert(m_points.begin(), {place});
    return;
  }
  // Without emitting, the places move down the list while the ages stay, so the trail follows and
  // still dies out. Going from the back reads each place before it is overwritten.
  for (size_t i = m_points.size() - 1; i > 0; --i) m_points[i].place = m_points[i - 1].place;
  m_points.front().place = place;
}

void SmoothLineTrailController::Age(float seconds) {
  // Runs from the last index down to 1, so erasing does not shift the points still to be visited.
  for (size_t i = m_points.size(); i-- > 1;)
    if ((m_points[i].age += seconds) > trailLifetime) m_points.erase(m_points.begin() + long(i));
}

}  // namespace game
