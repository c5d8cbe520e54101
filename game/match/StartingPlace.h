#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class BaseGameManager;
class GameSessionService;
class Hole;

// Where the player's hole begins, and what lies around it: the first meal.

struct PlayerSpawnData {
  int spawnGroup = 0, spawnIndex = 0;
  std::vector<Ref<Transform>> spawnPoints;  // of that group
  bool mustInitializeBots = true;
};

PlayerSpawnData SpawnAnywhere(const BaseGameManager&);     // in any group of places: shuffled, one with enough to eat comes first
void MakeRoomFor(const Hole&, const GameSessionService&);  // small things that hide the hole's edge move outwards, to free places

}  // namespace game
