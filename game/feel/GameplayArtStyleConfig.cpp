/*
 * Hands the fields of the art style configuration, each under its own name, to the visitor that
 * Describe receives.
 */
#include "game/feel/GameplayArtStyleConfig.h"

namespace game {

void GameplayArtStyleConfig::Describe(Fields& f) {
  f(NAMED(HumanCharacterAnimationTypes))(NAMED(HoleVisualsRevampV234))(NAMED(DefaultHoleVariantV234))(NAMED(CameraCollisionTransparency));
  f(NAMED(CurrentHoleSilhouette))(NAMED(CityMapLOD))(NAMED(HoleVisualsRevampV241));
}

}  // namespace game
