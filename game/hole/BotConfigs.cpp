/*
 * Holds the rivals' tuning and turns its step tables from JSON text into lookups. The constructor
 * reads one text and, if that throws, the fallback; Read sorts the entries, and GetValue relies on
 * that order.
 */
#include "game/hole/BotConfigs.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"

namespace game {

IntToFloatMap::IntToFloatMap(const std::string& text, const std::string& fallback) {
  try {
    Read(text);
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError(std::string("A table of the rivals can't be read: ") + error.what());
    // Nothing catches an error here, so a fallback that can't be read either makes the constructor
    // throw.
    Read(fallback);
  }
}

void IntToFloatMap::Entry::Describe(Fields& f) { f(NAMED(key))(NAMED(value)); }

void IntToFloatMap::Read(const std::string& text) {
  const Json json = ParseJson(text);
  m_values.clear();
  if (json.is_object() && json.contains("values")) FromJson(json["values"], m_values);
  // Throwing on an empty table is what sends the constructor to the fallback.
  if (m_values.empty()) throw Error("it has no values");
  // GetValue stops at the first key that fits, so keys must ascend. The stable sort lets the entry
  // written first win among equal keys.
  std::stable_sort(m_values.begin(), m_values.end(), [](const Entry& a, const Entry& b) { return a.key < b.key; });
}

float IntToFloatMap::GetValue(int key) const {
  // With 5: 0.25, 10: 0.5 and 20: 0.75, key 5 gives 0.25, 6 gives 0.5 and 21 gives 0.75. A
  // default-built map gives 0.
  for (const Entry& entry : m_values)
    if (entry.key >= key) return entry.value;
  return m_values.empty() ? 0 : m_values.back().value;
}

void BotsAIConfig::Describe(Fields& f) {
  f(NAMED(isEnabled))(NAMED(baseEnemyHoleSearchRadius))(NAMED(gamesPlayedAggressiveness))(NAMED(gamesPlayedSmartness));
  f(NAMED(gamesPlayedPvPOriented))(NAMED(matchDurationAggressiveness))(NAMED(holeSearchCooldownMin))(NAMED(holeSearchCooldownMaxMin));
  f(NAMED(holeSearchCooldownMaxA))(NAMED(holeSearchCooldownMaxB))(NAMED(chaseTargetHoleTimerMinA))(NAMED(chaseTargetHoleTimerMinB));
  f(NAMED(chaseTargetHoleTimerMaxA))(NAMED(chaseTargetHoleTimerMaxB))(NAMED(dangerCheckPause))(NAMED(feintDistance));
}

void BotsConfig::Describe(Fields& f) { f(NAMED(BotsUnstuckTimeout)); }

}  // namespace game
