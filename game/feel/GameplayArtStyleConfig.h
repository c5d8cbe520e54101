/*
 * Holds the switches for a match's look, with the values that apply until something else is read
 * into them; an enum field with empty braces starts at its first enumerator.
 */
#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

enum class HumanCharacterAnimationTypes { PreviousModels, NewModelsWithAnimators, NewModelsWithBoneTextureAnimations };
enum class DefaultHoleVariant { E2, E2B, J1, J2 };
enum class HoleSilhouette { None, Subtle, Strong };
enum class LODABTestLevelType { None, LOD10, LOD25, LOD50 };

// Remote configuration of how a match looks.
struct GameplayArtStyleConfig : RemoteConfig {
  // The type needs its namespace here, since the field has the same name.
  game::HumanCharacterAnimationTypes HumanCharacterAnimationTypes{};
  bool HoleVisualsRevampV234 = true;
  DefaultHoleVariant DefaultHoleVariantV234 = DefaultHoleVariant::E2B;
  bool CameraCollisionTransparency = false;
  HoleSilhouette CurrentHoleSilhouette{};
  LODABTestLevelType CityMapLOD{};
  bool HoleVisualsRevampV241 = false;
  void Describe(Fields&) override;
};

}  // namespace game
