/*
 * Maps a width divided by a height to a named ratio by searching a fixed table, landscape and
 * portrait alike.
 */
#include "game/ui/AspectRatioUtility.h"

#include <cmath>
#include <limits>

namespace game {

AspectRatio AspectRatioUtility::ToAspectRation(float value) {
  using enum AspectRatio;
  constexpr struct {
    AspectRatio aspect;
    float value;
  } Table[] = {{sediciNoni, 1.77f},  {quattroTerzi, 1.33f},     {treMezzi, 1.5f},         {sediciDecimi, 1.6f},
               {diciottoNoni, 2.0f}, {iPhoneXL, 2.1f},          {noveSedicesimi, 0.562f}, {treQuarti, 0.75f},
               {dueTerzi, 0.666f},   {dieciSedicesimi, 0.625f}, {ultrawideP, 0.48f},      {iPhoneXP, 0.465f}};
  AspectRatio best = none;
  float least = std::numeric_limits<float>::max();
  for (const auto& pair : Table) {
    const float away = std::abs(value - pair.value);
    if (away < 0.01f) return pair.aspect;
    // 1.9 is 0.13 away from 1.77, then 0.1 from 2.0, so diciottoNoni wins; on a tie the earlier
    // entry stays.
    if (away >= least) continue;
    least = away;
    best = pair.aspect;
  }
  return best;
}

}  // namespace game
