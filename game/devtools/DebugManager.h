#pragma once
#include "game/core/Singleton.h"

namespace game {

// Carries what developers put below it from scene to scene.
class DebugManager : public SingletonMBNotDestroyable<DebugManager> {};

}  // namespace game
