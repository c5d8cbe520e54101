#include "game/hole/HoleClasses.h"

#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleController.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/hole/HoleSizeData.h"
#include "game/hole/HoleTrigger.h"
#include "game/hole/XPTableData.h"

namespace game {

void RegisterHole() {}

}  // namespace game
