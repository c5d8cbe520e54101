#pragma once
#include "game/publisher/RemoteConfig.h"

namespace game {

enum class SagaMapLayout { HorizontalFixed };

struct SagaMapConfig : RemoteConfig {  // the row of levels on the home screen
  bool Active = true;
  SagaMapLayout Layout = SagaMapLayout::HorizontalFixed;
  bool ShowMapPreview = true, EnableSkinRewards = false, ShowNewMaps = false, ShowNewPlayerAttackAndFruitDioramas = false;
  void Describe(Fields& f) override {
    f(NAMED(Active))(NAMED(Layout))(NAMED(ShowMapPreview))(NAMED(EnableSkinRewards))(NAMED(ShowNewMaps));
    f(NAMED(ShowNewPlayerAttackAndFruitDioramas));
  }
};

struct SkipItConfig : RemoteConfig {  // tickets instead of videos
  bool Active = false;
  void Describe(Fields& f) override { f(NAMED(Active)); }
};

}  // namespace game
