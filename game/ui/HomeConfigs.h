#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

enum class SagaMapLayout { VerticalFixed, VerticalScroll, HorizontalFixed };

struct SagaMapConfig : RemoteConfig {  // the row of levels on the home screen
  bool Active = true;
  SagaMapLayout Layout = SagaMapLayout::HorizontalFixed;
  bool ShowMapPreview = true, EnableSkinRewards = false, ShowNewMaps = false, ShowNewPlayerAttackAndFruitDioramas = false;
  void Describe(Fields&) override;
};

struct HomeScreenConfig : RemoteConfig {
  bool EnableFrictionReductionFeatures = false;                            // fewer popups, a shorter way into the match
  int MaxTriggeredPopupsPerVisit = -1;                                     // -1: no cap; 0: one, but not on arrival
  int AutoOpenPregamePopupMinLevel = 0, AutoOpenPregamePopupMaxLevel = 0;  // counted from 1; a highest one of 0: never, below: no end
  bool ShouldAutoOpenPregamePopupForLevel(int levelIndex) const {
    const int level = levelIndex + 1, highest = AutoOpenPregamePopupMaxLevel;
    if (!EnableFrictionReductionFeatures || highest == 0 || level < AutoOpenPregamePopupMinLevel) return false;
    return highest < 0 || level <= highest;
  }
  void Describe(Fields&) override;
};

}  // namespace game
