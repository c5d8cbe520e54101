#include "game/match/BaseGameManager.h"

namespace game {

Ref<BaseGameManager> BaseGameManager::Instance() { return FindFirst<BaseGameManager>(); }

}  // namespace game
