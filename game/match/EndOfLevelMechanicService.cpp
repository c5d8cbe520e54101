/*
 * Reads how the current level ends and installs the handler for no mechanic, whatever the type is.
 * A type other than None is logged as unsupported. Dispose is passed on to the handler.
 */
#include "game/match/EndOfLevelMechanicService.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"

namespace game {

EndOfLevelMechanicService::EndOfLevelMechanicService(Ref<EndOfLevelMechanicData> data) : m_data(std::move(data)) {
  Ptr<LevelsService> levels;
  if (ServiceLocator::Global()->TryGet(levels) && levels->CurrentLevel()) EndOfLevelType = levels->CurrentLevel()->EndOfLevelType();
  // Comes after the level's own type has been read, so that a special map overrides it.
  if (const Ref<MapManager> maps = MapManager::Instance(); maps && maps->IsSpecialMap) EndOfLevelType = game::EndOfLevelType::None;
  if (HasEndOfLevelMechanic())
    LogChannels::Default.LogError("EndOfLevelMechanicService: Unsupported EndOfLevelType " + EnumName(EndOfLevelType));
  CurrentEndOfLevelMechanicHandler = Make<NoEndOfLevelMechanicHandler>();
}

void EndOfLevelMechanicService::Dispose() {
  if (CurrentEndOfLevelMechanicHandler) CurrentEndOfLevelMechanicHandler->Dispose();
}

}  // namespace game
