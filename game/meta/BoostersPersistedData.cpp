/*
 * Stores how far each booster has been introduced, and carries an older record over when the store
 * is built. GetData finds or adds a booster's entry in the shared record. SetState changes that
 * entry in place and then hands the same record back to be stored.
 */
#include "game/meta/BoostersPersistedData.h"

#include "engine/base/Json.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"

namespace game {

static constexpr const char* OldKey = "BoostersPersistedData_PlayerPrefsKey";

void BoostersPersistedData::Describe(Fields& f) { f(NAMED(Boosters)); }

// Adding an entry can move the others in the vector, so don't keep the returned reference across
// another call.
BoostersUsageData& BoostersPersistedData::GetData(BoosterType type) {
  for (BoostersUsageData& data : Boosters)
    if (data.Type == type) return data;
  return Boosters.emplace_back(BoostersUsageData{type, BoostersUsageData::State::ShowTutorial});
}

BoostersPersistence::BoostersPersistence()
    : m_value("pv_boosters_persistent_data", std::make_shared<BoostersPersistedData>(), ConflictResolution::Latest) {
  if (!m_value.Value()) m_value.Reset();  // the stored text was none
  const std::string text = Preferences::GetText(OldKey);
  if (text.empty()) return;
  try {
    const auto record = std::make_shared<BoostersPersistedData>();
    FromJson(ParseJson(text), *record);
    // Reached only after a full parse, so a failure leaves both the current value and the old text
    // as they were.
    m_value.SetValueForced(record);
    Preferences::Delete(OldKey);
  } catch (const std::exception& error) {  // it stays, for whoever can still read it
    LogChannels::Default.LogError("The older record of boosters can't be read: " + std::string(error.what()));
  }
}

void BoostersUsageData::Describe(Fields& f) { f(NAMED(Type))(NAMED(CurrentState)); }

void BoostersPersistence::SetState(BoosterType type, BoostersUsageData::State state) {
  Data().GetData(type).CurrentState = state;
  m_value.SetValueForced(m_value.Value());
}

}  // namespace game
