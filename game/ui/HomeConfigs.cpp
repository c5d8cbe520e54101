/*
 * Hands the fields of both configs to a visitor; a new member must be added here too, or the
 * visitor won't see it.
 */
#include "game/ui/HomeConfigs.h"

namespace game {

void SagaMapConfig::Describe(Fields& f) {
  f(NAMED(Active))(NAMED(Layout))(NAMED(ShowMapPreview))(NAMED(EnableSkinRewards))(NAMED(ShowNewMaps));
  f(NAMED(ShowNewPlayerAttackAndFruitDioramas));
}

void HomeScreenConfig::Describe(Fields& f) {
  f(NAMED(EnableFrictionReductionFeatures))(NAMED(MaxTriggeredPopupsPerVisit))(NAMED(AutoOpenPregamePopupMinLevel));
  f(NAMED(AutoOpenPregamePopupMaxLevel));
}

}  // namespace game
