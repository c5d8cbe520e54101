#pragma once
#include <cmath>
#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

namespace game {
using namespace engine;

// A value that tells when it changes. A record is held by std::shared_ptr, changed in place and then set by SetValueForced.
template <class T> class Observable : public Object {
public:
  Event<> onValueChanged;  // the three are raised in this order
  Event<const T&> onValueChangedToNewValue;
  Event<const T&, const T&> onValueChangedFromToValue;

  Observable() = default;
  explicit Observable(T startValue) : value(std::move(startValue)) {}
  const T& Value() const { return value; }
  operator const T&() const { return value; }
  std::string ToString() const { return Format("{0}", value); }

  void SetValue(T newValue) {
    if (!IsEqual(value, newValue)) SetValueForced(std::move(newValue));
  }
  void SetValueForced(T newValue) {  // tells also when nothing seems to have changed
    const T oldValue = std::exchange(value, newValue);
    onValueChanged.Raise();
    onValueChangedToNewValue.Raise(newValue);
    onValueChangedFromToValue.Raise(oldValue, newValue);
  }

protected:
  template <class U> static bool IsEqual(const U& first, const U& second) { return first == second; }
  static bool IsEqual(float first, float second) { return first == second || (std::isnan(first) && std::isnan(second)); }
  template <class R> static bool IsEqual(const std::shared_ptr<R>& first, const std::shared_ptr<R>& second) {
    return first && second ? *first == *second : first == second;
  }

private:
  T value{};
};

}  // namespace game
