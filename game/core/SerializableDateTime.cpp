#include "game/core/SerializableDateTime.h"

#include "engine/base/Culture.h"

namespace game {

DateTime SerializableDateTime::Date() const {
  if (_cachedDateTime != DateTime()) return _cachedDateTime;
  if (!DateTime::TryParse(_dateAsString, DATE_FORMAT, _cachedDateTime)) {
    _cachedDateTime = currentDateTimeUtc();
    _dateAsString = _cachedDateTime.Text(DATE_FORMAT, Culture::Invariant());
  }
  return _cachedDateTime;
}

void SerializableDateTime::SetDate(DateTime date) {
  _dateAsString = date.Text(DATE_FORMAT, Culture::Invariant());
  _cachedDateTime = {};
}

std::string SerializableDateTime::ToString() const { return Date().Text(DATE_FORMAT, Culture::Current()); }

void SerializableDateTime::Describe(Fields& fields) {
  fields(NAMED(_dateAsString));
  if (fields.IsReading()) _cachedDateTime = {};
}

}  // namespace game
