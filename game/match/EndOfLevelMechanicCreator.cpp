/*
 * Picks the handler for the way the played level ends. The constructor reads the type from the
 * level, then CreateHandler looks up the tuning for that type and builds the matching handler.
 * Fever time and the infinite tower need a config of their own class; without it both the type and
 * the handler fall back to None.
 */
#include "game/match/EndOfLevelMechanicCreator.h"

#include "game/core/LogChannels.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/MapManager.h"
#include "game/levels/StageProgression.h"
#include "game/match/BonusEndOfLevelMechanicHandler.h"
#include "game/match/FeverTimeEndOfLevelMechanicHandler.h"
#include "game/match/InfiniteTowerEndOfLevelMechanicHandler.h"

namespace game {

EndOfLevelMechanicCreator::EndOfLevelMechanicCreator(Ref<EndOfLevelMechanicData> data) {
  // Has to come before CreateHandler, which reads the type. With no played level the type keeps
  // its default.
  if (const Ref<LevelConfig> level = PlayedLevel()) EndOfLevelType = level->EndOfLevelType();
  CurrentEndOfLevelMechanicHandler = CreateHandler(data ? data.Get() : nullptr);
}

// Without its tuning a level is played as one that ends with its goals.
Ptr<IEndofLevelMechanicHandler> EndOfLevelMechanicCreator::CreateHandler(const EndOfLevelMechanicData* data) {
  // Missing data and a type without an entry both end as a null config, so the cases below treat
  // them alike.
  const Ref<Asset>* config = data ? data->m_endOfLevelMechanicsConfigDict.Find(EndOfLevelType) : nullptr;
  // Logs before it resets the type, as the message names the type that lacked its config.
  const auto warnWithoutConfig = [&] {
    LogChannels::Default.LogError("No config found for EndOfLevelType: " + EnumName(EndOfLevelType));
    EndOfLevelType = game::EndOfLevelType::None;
  };
  switch (EndOfLevelType) {
    case game::EndOfLevelType::None:
      break;
    case game::EndOfLevelType::FeverTime:
      if (const auto rain = config ? config->As<FeverTimeEOLMConfig>() : Ref<FeverTimeEOLMConfig>())
        return Make<FeverTimeEndOfLevelMechanicHandler>(rain);
      warnWithoutConfig();
      break;
    case game::EndOfLevelType::InfiniteTower: {
      const Ref<MapManager> maps = MapManager::Instance();
      if (const auto tower = config ? config->As<InfiniteTowerEOLMConfig>() : Ref<InfiniteTowerEOLMConfig>())
        return Make<InfiniteTowerEndOfLevelMechanicHandler>(tower, maps && maps->CurrentMap ? maps->CurrentMap->MapId() : "");
      warnWithoutConfig();
      break;
    }
    case game::EndOfLevelType::Bonus:
      return Make<BonusEndOfLevelMechanicHandler>();
    default:
      LogChannels::Default.LogError("EndOfLevelMechanicService: Unsupported EndOfLevelType " + EnumName(EndOfLevelType));
  }
  // Reached by None, by a missing config and by an unknown type, so the caller gets a handler in
  // these cases too.
  return Make<NoEndOfLevelMechanicHandler>();
}

void EndOfLevelMechanicData::Describe(Fields& fields) { fields(NAMED(m_endOfLevelMechanicsConfigDict)); }

}  // namespace game
