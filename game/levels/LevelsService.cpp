#include "game/levels/LevelsService.h"

#include "game/levels/LevelConfig.h"

namespace game {

int LevelsService::List::Count() const { return registry ? registry->Count() : 0; }
int LevelsService::FTUE_LevelsCount() const { return m_ftue.Count(); }
int LevelsService::MainList_LevelsCount() const { return m_mainList.Count(); }
void LevelsService::UpdateCurrentStage() {}
void LevelsService::Dispose() {}

}  // namespace game
