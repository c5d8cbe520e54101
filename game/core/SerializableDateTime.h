#pragma once
#include <functional>
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

namespace game {
using namespace engine;

// A date that is stored as text, to the second and without a zone.
class SerializableDateTime {
public:
  static constexpr const char* DATE_FORMAT = "yyyy-MM-ddTHH:mm:ss";
  static inline std::function<DateTime()> currentDateTimeUtc = DateTime::UtcNow;  // set by the trusted clock

  SerializableDateTime(DateTime date = {}) { SetDate(date); }
  DateTime Date() const;  // the current time when the text is none
  void SetDate(DateTime);
  operator DateTime() const { return Date(); }
  std::string ToString() const;
  void Describe(Fields&);

private:
  mutable std::string _dateAsString;
  mutable DateTime _cachedDateTime;  // the minimum: not parsed yet
};

}  // namespace game
