/*
 * Reads and writes the description of a skin, and derives most of its colours from the main one.
 */
#include "game/economy/SkinParameters.h"

namespace game {

void SkinParameters::FillColorsFromMainColor() {
  triangleDirectionColor = xpCircleColor = mainColor;
  // With the default offset, a main colour of 0.5, 0.5, 0.5 gives 0.441, 0.335, 0.257.
  shadowColor = botRankingColor = mainColor + offsetColor;
  rankingColor = {};
}

void SkinParameters::Describe(Fields& f) {
  f(NAMED(skinIndex))(NAMED(id))(NAMED(skinIcon))(NAMED(lowIcon))(NAMED(skinPrefabV234))(NAMED(holeName));
  f(NAMED(mainColor))(NAMED(offsetColor));
  // Has to stand between the two reads: earlier, the main colour would not be known yet; later, it
  // would overwrite the colours that the file gives.
  if (f.IsReading()) FillColorsFromMainColor();  // what a file says besides counts
  f(NAMED(shadowColor))(NAMED(rankingColor))(NAMED(botRankingColor))(NAMED(xpCircleColor))(NAMED(triangleDirectionColor));
  f(NAMED(skinColor))(NAMED(xpCircleScale))(NAMED(xpCircleLayer))(NAMED(enableRotation))(NAMED(startRotation));
  f(NAMED(triangleDirectionOffset))(NAMED(crownPlace))(NAMED(isDefaultSkin))(NAMED(isAvailableForBots))(NAMED(isNewAchievementsFeature));
  f(NAMED(isExtraSkin))(NAMED(removeParticleForPreview));
}

}  // namespace game
