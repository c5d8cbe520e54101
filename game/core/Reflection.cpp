/*
 * Reaches members and operations by name through what an object lists in Describe. A read runs
 * Describe with a MemberReader, which lets a single member through into JSON. A write does that
 * read first to learn the member's shape, puts the text in its place and runs Describe again with
 * a MemberWriter. Paths repeat the read or call piece by piece, moving from object to object. The
 * functions for components and static classes find their target and pass it to Set, Get or Call,
 * which report the outcome through Tell.
 */
#include "game/core/Reflection.h"

#include <map>
#include <sstream>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/PerRun.h"

namespace game {

using Name = Reflection::Name;
using Texts = Reflection::Texts;

// Empty pieces in the middle stay, but a separator at the end adds none: "1,,3" gives three
// pieces, "1," gives one. Empty text gives no pieces.
static std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> pieces;
  std::istringstream stream(text);
  for (std::string piece; std::getline(stream, piece, separator);) pieces.push_back(piece);
  return pieces;
}

static std::string Trimmed(const std::string& text) {
  constexpr const char* Blanks = " \t\r\n";
  // For text of blanks alone, begin becomes the size, where substr may still start and yields
  // nothing. For " ab " begin is 1 and the length 2 + 1 - 1 = 2.
  const size_t begin = std::min(text.find_first_not_of(Blanks), text.size());
  return text.substr(begin, text.find_last_not_of(Blanks) + 1 - begin);
}

// ---- One member of an object

namespace {

// Copies one top-level member into JSON and skips the rest. If the member is a link, the object it
// points at is kept in link, so that a path can go on from there.
class MemberReader : public JsonWriter {
public:
  bool found = false;
  Ref<Object> link;  // what it points at
  MemberReader(Json& to, const std::string& name) : JsonWriter(to), m_name(name) {}
  bool Enter(const char* name, const char* oldName) override {
    // Names are checked only at the top; once inside the wanted member, everything nested in it is
    // let through.
    if (m_depth == 0 && m_name != name) return false;
    found = true;
    ++m_depth;
    return JsonWriter::Enter(name, oldName);
  }
  void Leave() override {
    --m_depth;
    JsonWriter::Leave();
  }
  using JsonWriter::Leaf;
  // Depth 1 is the member itself. Links nested deeper in its value are passed over, so they can't
  // be taken for the member's own target.
  void Leaf(LinkField& field) override {
    if (m_depth == 1) link = field.Get();
  }

private:
  // Only a reference: the name must outlive the reader.
  const std::string& m_name;
  int m_depth = 0;
};

// Writes JSON into an object and throws where a value doesn't fit. Links are refused outright,
// since text can't name an object to point at.
class MemberWriter : public JsonReader {
public:
  using JsonReader::JsonReader;
  using JsonReader::Leaf;
  void Leaf(LinkField&) override { Complain("a reference"); }

private:
  void Complain(const char* wanted) const override { throw Error("isn't " + std::string(wanted) + ": " + JsonText(Here())); }
};

}  // namespace

bool Reflection::SetInstanceMember(Object& instance, Name member, Name text) {
  // The JSON ends up holding just this member, so the second Describe has a value for no other.
  Json json;
  MemberReader reader(json, member);
  instance.Describe(reader);
  if (!reader.found) return false;
  Json& value = json[member];
  // The present value decides how the text is taken: a list is cut at commas with blanks kept, an
  // object is parsed as JSON, and anything else gets the text as it is.
  if (value.is_array())
    value = Split(text, ',');
  else
    value = value.is_object() ? ParseJson(text) : Json(text);
  MemberWriter writer(json);
  instance.Describe(writer);
  return true;
}

// Arguments go on as text. Empty ones are dropped and later ones move up: "2", "", "red" passes
// two values.
static std::optional<Value> CallMethod(Object& object, Name method, Texts arguments) {
  std::vector<Value> values;
  for (const std::string& argument : arguments)
    if (!argument.empty()) values.push_back(argument);
  return CallOperation(object, method, std::move(values));
}

// An object is shown by its class name. A null link, or a result of no kind handled here, becomes
// null.
static Json ResultJson(const Value& result) {
  if (const auto* flag = std::get_if<bool>(&result)) return *flag;
  if (const auto* number = std::get_if<double>(&result)) return *number;
  if (const auto* text = std::get_if<std::string>(&result)) return *text;
  const auto* link = std::get_if<Ref<Object>>(&result);
  return link && *link ? Json(Classes::nameOf(**link)) : Json();
}

// At each step either object is set and the next piece is looked up on it, or it is null and value
// holds what was reached. A piece that can't be found leaves both as they were, so
// "nosuch.m_title" reads m_title of the starting object. A path that ends on an object answers
// with its class name.
Json Reflection::GetValueFromPath(Ref<Object> object, Name path) {
  Json value;  // where the path has left the objects
  for (const std::string& piece : Split(Trimmed(path), '.')) {
    if (!object) {
      // Outside the objects a piece can still go into nested JSON; the part is copied because it
      // lives inside the value it replaces.
      if (value.is_object() && value.contains(piece)) value = Json(value[piece]);
      continue;
    }
    const size_t open = piece.find('(');
    if (open != piece.npos) {
      // An opening bracket without a closing one at the end is no call, and the piece is skipped.
      if (piece.back() != ')') continue;
      // The length leaves out the name and both brackets: "Find(2, red)" has 12 characters and
      // open is 4, so 6 are taken from index 5, "2, red".
      std::vector<std::string> arguments = Split(piece.substr(open + 1, piece.size() - open - 2), ',');
      for (std::string& argument : arguments) argument = Trimmed(argument);
      const auto result = CallMethod(*object, piece.substr(0, open), arguments);
      if (!result) continue;
      const auto* link = std::get_if<Ref<Object>>(&*result);
      // Any result but an object ends the walk through objects; later pieces then see only value.
      object = link ? *link : nullptr;
      value = ResultJson(*result);
      continue;
    }
    Json json;
    MemberReader reader(json, piece);
    object->Describe(reader);
    if (!reader.found) continue;
    // Null for a plain member, and also for a link that points at nothing.
    object = reader.link;
    value = json[piece];
  }
  return object ? Json(Classes::nameOf(*object)) : value;
}

void Reflection::LogObject(Object& object) {
  const Json members = ToJson(object);
  for (const auto& [name, value] : members.items()) Log::Write(LogType::Log, Format("{0}:{1}", name, JsonText(value)));
}

// ---- The same for components and classes, with a line in the log

static bool Tell(bool done, const char* operation, Name owner, Name member, Name value) {
  if (Reflection::LogEnabled)
    Log::Write(done ? LogType::Log : LogType::Warning,
               Format("[Reflection.{0}] {1}class: {2}, member: {3}, value: {4}", operation, done ? "" : "failed, ", owner, member, value));
  return done;
}

static bool Set(const char* operation, Ref<Object> target, Name owner, Name member, Name value) {
  return Tell(target && Reflection::SetInstanceMember(*target, member, value), operation, owner, member, value);
}

// A null value is reported as a failure, even if the member exists and its link is merely empty.
static Json Get(const char* operation, Ref<Object> target, Name owner, Name path) {
  const Json value = Reflection::GetValueFromPath(target, path);
  Tell(!value.is_null(), operation, owner, path, JsonText(value));
  return value;
}

// Success means that the method was found and called; one whose result shows as null still counts.
static std::optional<Value> Call(const char* operation, Ref<Object> target, Name owner, Name method, Texts arguments) {
  const auto result = target ? CallMethod(*target, method, arguments) : std::nullopt;
  const std::string given = JsonText(Json(arguments));
  Tell(result.has_value(), operation, owner, method, result ? given + ", result: " + JsonText(ResultJson(*result)) : given);
  return result;
}

// Takes the first component of exactly the named class, inactive ones included. One of a derived
// class doesn't match, because the types are compared by address.
static Ref<Object> PartOf(const Ref<SceneObject>& object, Name component) {
  if (!object) return {};
  for (const Ref<Component>& part : object->GetAllBelow<Component>(true))
    if (&part->GetType() == FindType(component)) return part;
  return {};
}

bool Reflection::SetSceneObjectComponentMember(Ref<SceneObject> object, Name component, Name member, Name value) {
  return Set("SetSceneObjectComponentMember", PartOf(object, component), component, member, value);
}

Json Reflection::GetSceneObjectComponentMember(Ref<SceneObject> object, Name component, Name path) {
  return Get("GetSceneObjectComponentMember", PartOf(object, component), component, path);
}

std::optional<Value> Reflection::CallSceneObjectComponentMethod(Ref<SceneObject> object, Name component, Name method, Texts arguments) {
  return Call("CallSceneObjectComponentMethod", PartOf(object, component), component, method, arguments);
}

bool Reflection::SetSceneObjectComponentMemberWithName(Name wanted, Name component, Name member, Name value) {
  // If no object has this name, the answer comes back without a line in the log; a missing
  // component does get one. The variants by tag do the same.
  const Ref<SceneObject> object = FindNamed(wanted);
  return object && SetSceneObjectComponentMember(object, component, member, value);
}
Json Reflection::GetSceneObjectComponentMemberWithName(Name wanted, Name component, Name path) {
  const Ref<SceneObject> object = FindNamed(wanted);
  return object ? GetSceneObjectComponentMember(object, component, path) : Json();
}
std::optional<Value> Reflection::CallSceneObjectComponentMethodWithName(Name wanted, Name component, Name method, Texts arguments) {
  const Ref<SceneObject> object = FindNamed(wanted);
  return object ? CallSceneObjectComponentMethod(object, component, method, arguments) : std::nullopt;
}

bool Reflection::SetSceneObjectComponentMemberWithTag(Name wanted, Name component, Name member, Name value) {
  const Ref<SceneObject> object = FindTagged(wanted);
  return object && SetSceneObjectComponentMember(object, component, member, value);
}
Json Reflection::GetSceneObjectComponentMemberWithTag(Name wanted, Name component, Name path) {
  const Ref<SceneObject> object = FindTagged(wanted);
  return object ? GetSceneObjectComponentMember(object, component, path) : Json();
}
std::optional<Value> Reflection::CallSceneObjectComponentMethodWithTag(Name wanted, Name component, Name method, Texts arguments) {
  const Ref<SceneObject> object = FindTagged(wanted);
  return object ? CallSceneObjectComponentMethod(object, component, method, arguments) : std::nullopt;
}

static PerRun<std::map<std::string, Ptr<Object>>> s_classes;
// Register the bare class name: lookups cut theirs at the first comma. A second registration under
// the same name replaces the first.
void Reflection::AddStaticClass(Name name, Ptr<Object> members) { (*s_classes)[name] = std::move(members); }

static Ptr<Object> StaticClass(Name name) {  // "Time", or with its library: "Time, Engine"
  // Without a comma, find gives npos and substr keeps the whole name.
  const auto found = s_classes->find(name.substr(0, name.find(',')));
  return found == s_classes->end() ? nullptr : found->second;
}

bool Reflection::SetStaticClassMember(Name name, Name member, Name value) {
  return Set("SetStaticClassMember", StaticClass(name), name, member, value);
}
Json Reflection::GetStaticClassMember(Name name, Name member) { return Get("GetStaticClassMember", StaticClass(name), name, member); }
std::optional<Value> Reflection::CallStaticClassMethod(Name name, Name method, Texts arguments) {
  return Call("CallStaticClassMethod", StaticClass(name), name, method, arguments);
}

bool Reflection::SetEngineStaticClassMember(Name library, Name name, Name member, Name value) {
  // The class comes first in the template though the library comes first in the parameters. The
  // lookup cuts the library off again, so it shows only in the log.
  return SetStaticClassMember(Format(TypeFullNameTemplate, name, library), member, value);
}
Json Reflection::GetEngineStaticClassMember(Name library, Name name, Name member) {
  return GetStaticClassMember(Format(TypeFullNameTemplate, name, library), member);
}
std::optional<Value> Reflection::CallEngineStaticClassMethod(Name library, Name name, Name method, Texts arguments) {
  return CallStaticClassMethod(Format(TypeFullNameTemplate, name, library), method, arguments);
}

}  // namespace game
