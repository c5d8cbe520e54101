/*
 * Wraps a value to give it a readable text: the general template formats it as a single argument,
 * the specialization joins a vector's items.
 */
#pragma once
#include <string>
#include <vector>

#include "game/core/TextExtensions.h"

namespace game {
using namespace engine;

// A value whose text lists what is in it.
template <class T> class ObjectWrapper {
public:
  explicit ObjectWrapper(T value) : m_value(std::move(value)) {}
  const T& Value() const { return m_value; }
  std::string ToString() const { return Argument(m_value).Text(); }

private:
  T m_value;
};

// Chosen for std::vector alone; other containers go to the general template.
template <class T> class ObjectWrapper<std::vector<T>> {
public:
  explicit ObjectWrapper(std::vector<T> value) : m_value(std::move(value)) {}
  const std::vector<T>& Value() const { return m_value; }
  std::string ToString() const { return DebugUtils::Join(m_value, ", "); }

private:
  std::vector<T> m_value;
};

}  // namespace game
