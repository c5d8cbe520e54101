/*
 * Works out places and angles for the rest of the game: whether a point is in a camera's view,
 * where free spots lie around a centre, how directions and angles convert, and how something flies
 * along a curve. The ring of points passes each point through the search for a free spot when
 * asked to. The other functions don't depend on each other.
 */
#include "game/core/VectorExtensions.h"

#include <cmath>

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/core/EditorConstants.h"

namespace game {

bool VectorExtensions::IsInCameraView(Vec3 position, Ref<Camera> camera, float buffer) {
  if (!camera) return false;
  const Vec3 place = camera->WorldToViewport(position);
  const auto isInside = [=](float share) { return share >= -buffer && share <= 1 + buffer; };
  // With a buffer of 0.2, shares from -0.2 to 1.2 pass. The test of z is needed because a point
  // behind the camera can still project into that range.
  return place.z > 0 && isInside(place.x) && isInside(place.y);
}

std::vector<Vec3> VectorUtils::GetPointsInCircle(Vec3 centre, float minRadius, float maxRadius, int amount, bool findValidPosition) {
  // Drawn once for the whole ring, so the points share one circle and are evenly spaced: 4 points
  // from a first angle of 30 stand at 30, 120, 210 and 300 degrees.
  const float radius = engine::Random::Range(minRadius, maxRadius), first = engine::Random::Range(0.f, 360.f);
  std::vector<Vec3> points;
  for (int i = 0; i < amount; ++i) {
    const float angle = glm::radians(first + 360.f / float(amount) * float(i));
    const Vec3 point = centre + radius * Vec3(std::cos(angle), 0, std::sin(angle));
    points.push_back(findValidPosition ? FindValidPosition(centre, point) : point);
  }
  return points;
}

Vec3 VectorUtils::FindValidPosition(Vec3 start, Vec3 target) {
  constexpr uint32_t mask =
      EditorConstants::Layers::onlyIncluding({EditorConstants::Layers::ON_GROUND, EditorConstants::Layers::INVISIBLE_WALL});
  float distance = glm::length(target - start);
  // A target on top of the start has no direction; zero avoids dividing by nothing.
  const Vec3 direction = distance > 0.00001f ? (target - start) / distance : Vec3(0);
  // Moves away from the start in half steps: a blocked target 18 away is tried at 18, 18.5, 19 and
  // 19.5 before the start is given back. A target 20 or more away isn't tried.
  for (; distance < 20; distance += 0.5f, target = start + direction * distance)
    if (Physics::Overlap(target, 0.5f, {.layers = mask}).empty()) return target;
  return start;
}

// atan2 counts from +x, hence the -90; adding 360 keeps fmod's input positive. (1, 0) gives 0 - 90
// + 360 = 270, and (-1, 0) gives 450, which wraps to 90.
float MathUtils::Vector2ToAngle(Vec2 v) { return std::fmod(glm::degrees(std::atan2(v.y, v.x)) - 90 + 360, 360.f); }

Vec2 MathUtils::FloatToVector2(float angle) { return {-std::sin(glm::radians(angle)), std::cos(glm::radians(angle))}; }

Ptr<Tween> MovementUtils::MoveWithVerticalCurve(Ref<Transform> transform, Vec3 start, Vec3 end, Curve curve, float duration) {
  transform->SetPosition(start);
  // Shared, because the getter and the setter each hold a copy of the pointer and must see the
  // same number.
  const auto progress = std::make_shared<float>(0.f);  // belongs to no object: it flies on whatever happens to others
  const Property<float> flight{.owner = nullptr,
                               .get = [progress] { return *progress; },
                               .set =
                                   [=](float t) {
                                     *progress = t;
                                     // The curve is added to the straight line, so the flight ends
                                     // exactly at the end point only if the curve is 0 at t = 1.
                                     if (transform) transform->SetPosition(glm::mix(start, end, t) + Vec3(0, curve.Evaluate(t), 0));
                                   }};
  return Tween::To(flight, 1.f, duration, {.ease = Ease::Linear});
}

}  // namespace game
