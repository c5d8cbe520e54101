#pragma once

namespace game {

enum class AspectRatio {
  none,
  sediciNoni,
  quattroTerzi,
  treMezzi,
  sediciDecimi,
  diciottoNoni,
  noveSedicesimi,
  treQuarti,
  dueTerzi,
  iPhoneXL,
  dieciSedicesimi,
  ultrawideP,
  iPhoneXP
};

struct AspectRatioUtility {
  static AspectRatio ToAspectRation(float value);  // the nearest one to a width over a height
};

}  // namespace game
