#pragma once
#include <string>
#include <vector>

#include "engine/base/Format.h"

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

template <class T> class ObjectWrapper<std::vector<T>> {
public:
  explicit ObjectWrapper(std::vector<T> value) : m_value(std::move(value)) {}
  const std::vector<T>& Value() const { return m_value; }
  std::string ToString() const {
    std::string text;
    for (const T& item : m_value) text += (&item == m_value.data() ? "" : ", ") + Argument(item).Text();
    return text;
  }

private:
  std::vector<T> m_value;
};

}  // namespace game
