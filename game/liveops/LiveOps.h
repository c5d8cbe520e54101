#pragma once

namespace game {

void RegisterLiveOps();  // this room's classes, so that content can name them
void RegisterTournaments();

}  // namespace game
