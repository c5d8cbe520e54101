#include "game/match/BaseGameManager.h"

namespace game {

Ref<BaseGameManager> BaseGameManager::Instance() { return {}; }  // until there are matches

}  // namespace game
