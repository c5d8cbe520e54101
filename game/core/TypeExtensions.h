#pragma once
#include <memory>
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"
#include "engine/motion/Curve.h"
#include "engine/scene/Type.h"

namespace game {
using namespace engine;

// Questions about classes: those of registered ones are answered while the game runs, the others when it is compiled.
struct TypeExtensions {
  static bool IsSameOrSubclass(const Type& type, const Type& base) { return type.Is(base); }
  static bool Implements(const Type& type, const Type& interface) { return &type != &interface && type.Is(interface); }
  static bool HasDefaultConstructor(const Type& type) { return type.facts.make; }
  template <class T, class... A> static constexpr bool HasConstructorForTypes() { return std::is_constructible_v<T, A...>; }

  // What a class is marked with, in place of annotations.
  static void AddAttribute(const Type& type, const Type& attributeType);
  static bool HasAttribute(const Type& type, const Type& attributeType, bool inherit);

  template <class T> static constexpr bool IsStruct() { return !std::is_enum_v<T> && !IsNullable<T>(); }
  template <class T> static constexpr bool IsNullable() {  // it can be none
    return IsEngineObject<T>() || std::is_pointer_v<T> || std::is_same_v<T, std::string> || IsLink<T> || IsList<T>;
  }
  template <class T> static constexpr bool IsBasicType() {
    return std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> || std::is_same_v<T, DateTime>;
  }
  template <class T> static constexpr bool IsEngineBasicType() {
    return std::is_enum_v<T> || IsOneOf<T, Curve, Bounds, Color, Quat, Rect, Vec2, Vec3, Vec4, Mat4, Gradient>;
  }
  template <class T> static constexpr bool IsEngineObject() { return std::is_base_of_v<Object, T>; }
  template <class T> static T Default() { return T(); }
  template <class T> static constexpr bool CanBeSerializedByEngine() {
    if constexpr (IsList<T>)
      return CanBeSerializedByEngine<typename T::value_type>();
    else if constexpr (std::is_abstract_v<T>)
      return false;
    else
      return IsBasicType<T>() || IsEngineBasicType<T>() || IsEngineObject<T>() ||
             requires(T value, Fields& fields) { value.Describe(fields); };
  }

private:
  template <class T, class... Kinds> static constexpr bool IsOneOf = (std::is_same_v<T, Kinds> || ...);
  template <class T> static constexpr bool IsList = false;
  template <class T> static constexpr bool IsList<std::vector<T>> = true;
  template <class T> static constexpr bool IsLink = false;
  template <class T> static constexpr bool IsLink<Ref<T>> = true;
  template <class T> static constexpr bool IsLink<Ptr<T>> = true;
  template <class T> static constexpr bool IsLink<std::shared_ptr<T>> = true;
  template <class T> static constexpr bool IsLink<std::optional<T>> = true;
};

}  // namespace game
