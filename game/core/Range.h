/*
 * Holds a span of int or float numbers and answers for it: membership, clamping, random picks, and
 * the way between a value and its fraction of the span. Nothing here sorts the ends, so callers
 * keep Min at or below Max wherever they rely on Contains, Clamp or GetRandom. Center goes through
 * Lerp and shares its rounding.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <type_traits>

#include "engine/base/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"

namespace game {
using namespace engine;

// All from Min to Max, both included.
template <class T> class RangeOf {
  static_assert(std::is_same_v<T, int> || std::is_same_v<T, float>);

public:
  T Min{}, Max{};

  RangeOf() = default;
  RangeOf(T min, T max) : Min(min), Max(max) {}
  void Set(T min, T max) { *this = {min, max}; }
  T Distance() const { return std::abs(Max - Min); }
  T Center() const { return Lerp(0.5f); }
  bool Contains(T value) const { return value >= Min && value <= Max; }
  T Clamp(T value) const { return value < Min ? Min : std::min(value, Max); }
  T GetRandom() const {  // from the shared source
    // The int form leaves out its upper end, so Max + 1 lets Max come up too.
    if constexpr (std::is_same_v<T, int>)
      return Random::Range(Min, Max + 1);
    else
      return Random::Range(Min, Max);
  }
  T Lerp(float delta) const {
    // Reckoned in float for both types: {1, 4} at 0.5 gives 2.5, which an int range turns into 2.
    const float value = float(Min) + std::clamp(delta, 0.f, 1.f) * (float(Max) - float(Min));
    if constexpr (std::is_same_v<T, int>)
      return int(std::nearbyint(value));  // halves go to the even neighbour
    else
      return value;
  }
  float InverseLerp(T value) const {
    // Equal ends would divide zero by zero, hence the 0. In {10, 20}, 15 gives 0.5 and 25 is held
    // at 1.
    return Min == Max ? 0 : std::clamp((float(value) - float(Min)) / (float(Max) - float(Min)), 0.f, 1.f);
  }
  RangeOf operator+(T value) const { return {Min + value, Max + value}; }
  RangeOf operator-(T value) const { return {Min - value, Max - value}; }
  // A negative factor turns the ends round: {1, 3} times -1 is {-1, -3}, which contains nothing.
  RangeOf operator*(T value) const { return {Min * value, Max * value}; }
  RangeOf operator/(float value) const
    requires std::is_same_v<T, float>
  {
    return *this * (1 / value);
  }
  bool operator==(const RangeOf&) const = default;
  std::string ToString() const { return Format("[{0} - {1}]", Min, Max); }
  void Describe(Fields& fields) { fields("m_min", Min)("m_max", Max); }
};

using Range = RangeOf<float>;
using RangeInt = RangeOf<int>;

}  // namespace game
