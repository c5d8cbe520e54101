#pragma once
#include "engine/base/Task.h"
#include "game/core/IService.h"

namespace game {

// Puts the objects into the world that outlive all scenes, then opens the first scene.
struct PreloadAdditionalAssetsLoader {
  static void Setup();        // copies all that stand in content/app/Survivors.json
  static Task<> LoadScene();  // a match or home; throws when it can't be opened
  static Task<> LoadScene(std::string address);
};

}  // namespace game
