#include "game/home/Home.h"

#include "game/home/HomeManager.h"

namespace game {

void RegisterHome() { Register<HomeManager>("HomeManager"); }

}  // namespace game
