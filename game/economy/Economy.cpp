#include "game/economy/Economy.h"

#include "engine/scene/Type.h"
#include "game/economy/InventoryService.h"

namespace game {

void RegisterEconomy() { Register<InventoryService>("InventoryService"); }

}  // namespace game
