/*
 * Finds the index after the active scene's: 3 gives 4, and 24 wraps round to 0.
 */
#include "game/core/EditorConstants.h"

#include "engine/scene/Scene.h"

namespace game {

int EditorConstants::Scenes::nextSceneIndex() { return (engine::Scenes::Active()->index + 1) % TOTAL_SCENES; }

}  // namespace game
