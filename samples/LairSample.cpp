/*
 * Stores thirty won levels in the lair, sets the player's level and the last match's result, then
 * loads the home scene. The load comes last, so home opens on finished data.
 */
#include "samples/LairSample.h"

#include "game/core/ServiceLocator.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/StageProgressionController.h"
#include "game/meta/LootLairService.h"
#include "game/player/GameData.h"

namespace samples {

void LairSample::OnStarted() {
  const auto lair = game::ServiceLocator::FindGlobal<game::LootLairService>();
  const auto stages = game::StageProgressionController::Instance();
  if (!lair || !stages) return;  // in a test
  using Biome = game::MapParameters::Biome;
  // Levels 0 to 14 are City, 15 to 22 Jurassic and 23 to 29 Pirates: level 22 fails the first test
  // and passes the second.
  for (int level = 0; level < 30; ++level)
    lair->UpdateFeaturePersistedData({.LevelIndex = level,
                                      .Result = game::EndGameResult::Success,
                                      .MapBiome = level < 15   ? Biome::City
                                                  : level < 23 ? Biome::Jurassic
                                                               : Biome::Pirates});
  game::GameData::ForceLevel(23);
  *stages->LastGameStats = {.LevelIndex = 22, .Result = game::EndGameResult::Success, .MapBiome = Biome::City};
  Start(game::ServiceLocator::Global()->Get<game::SceneLoaderService>()->LoadHomeScene());
}

}  // namespace samples
