#pragma once
#include <vector>

#include "engine/base/Random.h"
#include "engine/base/Vectors.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Transform.h"

namespace engine {
class Camera;
}

namespace game {
using namespace engine;

struct VectorExtensions {  // a range is its minimum in x and its maximum in y
  static Vec3 Abs(Vec3 v) { return glm::abs(v); }
  static Vec2 ToVector2(Vec3 v) { return {v.x, v.z}; }  // on the ground
  static float RandomBetween(Vec2 range) { return engine::Random::Range(range.x, range.y); }
  static float RandomBetween(Vec2 range, engine::Random& generator) { return Lerp(range, float(generator.NextDouble())); }
  static int RandomBetween(glm::ivec2 range) { return engine::Random::Range(range.x, range.y); }  // without the maximum
  static float RandomBetween(glm::ivec2 range, engine::Random& generator) { return float(generator.Next(range.x, range.y)); }
  static float Lerp(Vec2 range, float t) { return range.x + (range.y - range.x) * glm::clamp(t, 0.f, 1.f); }
  static float InverseLerp(Vec2 range, float value) {
    return range.x == range.y ? 0 : glm::clamp((value - range.x) / (range.y - range.x), 0.f, 1.f);
  }
  static Vec3 WithX(Vec3 v, float x) { return {x, v.y, v.z}; }
  static Vec3 WithY(Vec3 v, float y) { return {v.x, y, v.z}; }
  static Vec3 WithZ(Vec3 v, float z) { return {v.x, v.y, z}; }
  static Vec2 WithX(Vec2 v, float x) { return {x, v.y}; }
  static Vec2 WithY(Vec2 v, float y) { return {v.x, y}; }
  static bool IsInCameraView(Vec3 position, Ref<Camera> camera, float buffer = 0.2f);  // buffer: beyond its edges, in shares of the view
};

struct RectExtensions {
  static bool Overlap(const Rect& a, const Rect& b) {  // touching edges don't count
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
  }
};

struct VectorUtils {
  static std::vector<Vec3> GetPointsInCircle(Vec3 centre, float minRadius, float maxRadius, int amount, bool findValidPosition = true);
  static Vec3 FindValidPosition(Vec3 start, Vec3 target);  // from the target outwards, where nothing stands; else the start
};

struct MathUtils {  // a direction's angle counts from +y towards -x
  static float Vector2ToAngle(Vec2);
  static Vec2 FloatToVector2(float angle);
  template <class T> static T ToAngle(T angle) {  // one turn more or less, no further
    if (angle < 0) angle += 360;
    return angle > 360 ? angle - 360 : angle;
  }
};

struct MovementUtils {
  static Ptr<Tween> MoveWithVerticalCurve(Ref<Transform>, Vec3 start, Vec3 end, Curve curve,
                                          float duration);  // along a line, curve above it
};

}  // namespace game
