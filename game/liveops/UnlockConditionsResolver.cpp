/*
 * Checks conditions such as a needed level against the player's progress, and words them for
 * display. Both public methods ask Find for the resolver of each key; a key without one is logged,
 * fails the check and is left out of the text.
 */
#include "game/liveops/UnlockConditionsResolver.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/player/GameData.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

// The index counts from 0 and the condition from 1: index 7 meets 8 but not 9.
bool LevelUnlockConditionResolver::Resolve(int value) const { return GameData::CurrentLevelIndex() + 1 >= value; }
std::string LevelUnlockConditionResolver::FormatValue(int value) const { return NumberFormattingUtils::FormatNumber(value); }

const IUnlockConditionResolver* UnlockConditionsResolver::Find(ConditionKeys key) const {
  if (const auto* resolver = m_resolvers.Find(key)) return resolver->Get();
  LogChannels::LiveOps.LogError(Format("UnlockConditionsResolver: Not resolver found for unlock condition key: {0}", EnumName(key)));
  return nullptr;
}

bool UnlockConditionsResolver::Resolve(const OrderedMap<ConditionKeys, int>& conditions) const {
  bool met = true;
  for (auto [key, value] : conditions) {
    // Looked up before the &&, so a key without a resolver is logged even when an earlier
    // condition has failed. No conditions at all give true.
    const IUnlockConditionResolver* resolver = Find(key);
    met = met && resolver && resolver->Resolve(value);
  }
  return met;
}

std::string UnlockConditionsResolver::GetUnlockConditionsString(const OrderedMap<ConditionKeys, int>& conditions) const {
  std::string text;
  for (auto [key, value] : conditions)
    if (const IUnlockConditionResolver* resolver = Find(key))
      text += (text.empty() ? "" : ", ") + (conditions.Count() > 1 ? EnumName(key) + ": " : "") + resolver->FormatValue(value);
  return text;
}

}  // namespace game
