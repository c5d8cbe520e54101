#pragma once
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

enum class SkinCategory { Classic, Special, Unlockable };  // the tabs of the skins screen

// A hole to wear.
class SkinParameters : public Asset {
public:
  int skinIndex = 0;  // its old number; below 13 everybody has it
  std::string id;     // "default" belongs to everybody
  Ref<Sprite> skinIcon;
  std::string lowIcon;         // seen from low, as the usual hole in results; read when it is shown
  std::string skinPrefabV234;  // the template of what lies around the hole
  Ref<SceneObject> LoadSkinPrefab() const { return Assets::Load<SceneObject>(skinPrefabV234); }
  std::string holeName;
  Color mainColor, offsetColor{-0.059f, -0.165f, -0.243f, 0};
  Color shadowColor, rankingColor, botRankingColor, xpCircleColor, triangleDirectionColor, skinColor;
  float xpCircleScale = 1;
  int xpCircleLayer = 0;
  bool enableRotation = true;  // turns with the hole
  Vec3 startRotation{0};       // in degrees
  float triangleDirectionOffset = 0.82f;
  Vec3 crownPlace{0, 0.33f, -0.88f};  // in widths of the hole: there most have their head
  bool isDefaultSkin = false, isAvailableForBots = true;
  bool isNewAchievementsFeature = false, isExtraSkin = false, removeParticleForPreview = false;
  void FillColorsFromMainColor();
  void Describe(Fields&) override;
};

}  // namespace game
