/*
 * Turns a record's fields into JSON text and back, and tells wholly unreadable text from single
 * bad fields.
 */
#include "game/core/IDataSource.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"

namespace game {

std::string RecordText::Write(const std::function<void(Fields&)>& visit) {
  Json json = Json::object();
  JsonWriter writer(json);
  visit(writer);
  return JsonText(json);
}

namespace {
struct RecordReader : JsonReader {
  using JsonReader::JsonReader;
  // Mutable, because Complain is const and still has to note the failure for Read.
  mutable bool isWhole = true;
  void Complain(const char* wanted) const override {
    isWhole = false;
    JsonReader::Complain(wanted);
  }
};
}  // namespace

bool RecordText::Read(const std::function<void(Fields&)>& visit) const {
  const Json json = ParseJson(text);
  // Thrown and not answered with false, so that ReadRecord treats the whole entry as damaged and
  // missing.
  if (!json.is_object()) throw Error("it is no JSON object");
  RecordReader reader(json);
  visit(reader);
  return reader.isWhole;
}

void IDataSource::TellDamaged(const std::string& key, const char* reason) {
  LogChannels::Persistence.LogError("What is stored as \"" + key + "\" is damaged and kept beside: " + reason);
  KeepDamaged(key);
}

}  // namespace game
