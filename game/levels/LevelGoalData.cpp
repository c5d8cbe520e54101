/*
 * Holds one goal of a level and reads goals from text. ParseAll cuts the text into brace groups,
 * Parse splits each group with PartsOf and checks it against its GoalKind, and the goal is then
 * filled through SetData and SetUniqueItem.
 */
#include "game/levels/LevelGoalData.h"

#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/scene/ContentFile.h"
#include "game/core/LogChannels.h"

namespace game {

Ref<UniqueObjectItem> UniqueObjectItem::Find(const std::string& id) {
  const std::string address = "goals/" + id;
  if (!Files::IsFileName(id) || !Content::Text(address)) return nullptr;
  return Assets::Load<UniqueObjectItem>(address);
}

Ref<Sprite> LevelGoalData::Icon() const {
  // The object's own sprite wins over the general icon of the kind.
  if (m_eatUniqueObject) return m_eatUniqueObject->Sprite();
  const std::string_view address = Kind().icon;
  return address.empty() ? nullptr : Assets::Load<Sprite>(std::string(address));
}

std::string LevelGoalData::GoalDescription() const { return m_goalType == LevelGoalType::Score ? Format("{0} pts", m_goalTarget) : ""; }

std::string LevelGoalData::ToString() const {
  std::string text = EnumName(m_goalType);
  if (Kind().HasTarget()) text += ", " + std::to_string(m_goalTarget);
  if (Kind().asksForThings) text += ", " + (m_eatUniqueObject ? m_eatUniqueObject->ToString() : "");
  return "{" + text + "}";
}

void LevelGoalData::SetData(LevelGoalType type, int target) {
  m_goalType = type;
  m_goalTarget = target;
}

void LevelGoalData::SetUniqueItem(const std::string& uniqueObjectId) {
  m_eatUniqueObject = UniqueObjectItem::Find(uniqueObjectId);
  // The goal is kept without an object; an unknown id is logged but doesn't throw.
  if (!m_eatUniqueObject) LogChannels::LevelsRegistry.LogError("A goal asks for \"" + uniqueObjectId + "\", which isn't in content/goals");
}

void LevelGoalData::Describe(Fields& f) { f(NAMED(m_goalType))(NAMED(m_goalTarget))(NAMED(m_eatUniqueObject)); }

// ---- Goal texts

static std::vector<std::string> PartsOf(std::string group) {
  std::erase_if(group, [](char letter) { return letter == '{' || letter == '}'; });
  std::vector<std::string> parts;
  // Running up to and including size() keeps an empty last part: "Loot," gives "Loot" and "".
  for (size_t begin = 0, end; begin <= group.size(); begin = end + 1) {
    end = std::min(group.find(',', begin), group.size());
    const std::string part = group.substr(begin, end - begin);
    const size_t first = std::min(part.find_first_not_of(" \t\r\n"), part.size());
    // For a blank part, first is its length and the count wraps round to a huge number, so substr
    // returns an empty string.
    parts.push_back(part.substr(first, part.find_last_not_of(" \t\r\n") + 1 - first));
  }
  return parts;
}

Ptr<LevelGoalData> LevelGoalDataParser::Parse(const std::string& input) {
  const std::vector<std::string> parts = PartsOf(input);
  if (parts.size() < 2) throw Error("Invalid format: " + input);
  LevelGoalType type;
  if (!TryParseEnum(parts[0], type)) throw Error("Invalid goal type: " + parts[0]);
  const GoalKind kind = GoalKind::Of(type);
  int target = 0;
  if (kind.HasTarget() && !TryParse(parts[1], target)) throw Error("Invalid goal target: " + parts[1]);
  const Ptr<LevelGoalData> goal = Make<LevelGoalData>();
  // A target of 0 or less becomes 1, and kinds without a target get -1.
  goal->SetData(type, kind.HasTarget() ? std::max(target, 1) : -1);  // nobody can reach a share of nothing
  // The object follows the target if there is one: third in "{Eat, 10, City-Cone}", second in
  // "{Loot, City-Chest}".
  const size_t thing = kind.HasTarget() ? 2 : 1;
  if (kind.asksForThings && parts.size() > thing) goal->SetUniqueItem(parts[thing]);
  return goal;
}

std::vector<Ptr<LevelGoalData>> LevelGoalDataParser::ParseAll(const std::string& input) {
  std::vector<Ptr<LevelGoalData>> goals;
  for (size_t begin = input.find('{'); begin != std::string::npos; begin = input.find('{', begin)) {
    const size_t end = input.find('}', begin);
    // An unclosed group ends the reading, and the goals found before it are kept.
    if (end == std::string::npos) break;
    // "{}" is skipped, but an error in any other group leaves ParseAll and takes the whole list
    // with it.
    if (end > begin + 1) goals.push_back(Parse(input.substr(begin, end + 1 - begin)));
    begin = end;
  }
  return goals;
}

}  // namespace game
