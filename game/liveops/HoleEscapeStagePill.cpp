/*
 * Decides how one stage looks for a given level, where avatars stand on it and how its water
 * varies. Anchors for the other players are drawn from a list of free indexes, which shrinks with
 * each draw and is refilled when empty. The event's start date seeds the draw, so SetupInstance
 * has to come before PlaceAvatar for that date to count.
 */
#include "game/liveops/HoleEscapeStagePill.h"

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "game/core/LogChannels.h"
#include "game/liveops/HoleEscapeEventInstance.h"
#include "game/player/PlayerProfileView.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void HoleEscapeStagePill::WaterAnimationSettings::Describe(Fields& f) { f(NAMED(DelayVariabilty))(NAMED(DurationVariabilty)); }

void HoleEscapeStagePill::Describe(Fields& f) {
  f(NAMED(m_stateToggle))(NAMED(m_eatStageAnimator))(NAMED(m_localPlayerAnchor))(NAMED(m_otherPlayersAnchors));
  f(NAMED(m_waterAnimations))(NAMED(m_waterAnimationSettings));
  UIComponent::Describe(f);
}

void HoleEscapeStagePill::OnStarted() {
  const auto vary = [](float by) { return Random::Range(-by, by); };
  for (const Ref<TweenAnimation>& water : m_waterAnimations) {
    // The floors catch a variability larger than the base value: a delay of 0.2 with an offset of
    // -0.5 becomes 0, and no duration falls under 0.1.
    water->options.delay = std::max(water->options.delay + vary(m_waterAnimationSettings.DelayVariabilty), 0.f);
    water->duration = std::max(water->duration + vary(m_waterAnimationSettings.DurationVariabilty), 0.1f);
    water->Make();
  }
}

void HoleEscapeStagePill::SetState(PillState state) {
  if (m_eatStageAnimator) m_eatStageAnimator->Show(true);
  m_stateToggle->SetState(EnumName(state));
}

void HoleEscapeStagePill::CalculateAndSetState(int pillLevel, int currentLevel) {
  // At level 3, pill 4 is free, 3 current, 2 previous, 1 and 0 sunken. At level 0 both numbers are
  // 0, and pill 0 is current because that test comes first.
  const int previous = std::max(currentLevel - 1, 0);
  SetState(pillLevel == currentLevel ? PillState::CurrentLevel
           : pillLevel == previous   ? PillState::PreviousLevel
           : pillLevel < previous    ? PillState::Sunken
                                     : PillState::Free);
}

void HoleEscapeStagePill::PlaceAvatar(const Ref<PlayerProfileView>& avatar, bool isLocalPlayer) {
  Transform& place = *avatar->object->transform;
  place.SetParent(isLocalPlayer ? m_localPlayerAnchor : GetRandomPlayerAnchor(), false);
  place.SetLocalPosition(Vec3(0));
}

void HoleEscapeStagePill::ResetAvailableAnchors() {
  m_availableAnchors.clear();
  for (int i = 0; i < int(m_otherPlayersAnchors.size()); ++i) m_availableAnchors.push_back(i);
}

Ref<Transform> HoleEscapeStagePill::GetRandomPlayerAnchor() {
  if (m_availableAnchors.empty()) {
    LogChannels::LiveOps.LogWarning("[HoleEscapeStagePill] No available player anchors left, we will start reusing them.");
    ResetAvailableAnchors();
  }
  const uint64_t ticks = m_holeEscapeEventInstance ? m_holeEscapeEventInstance->GetStartDate().Ticks() : 0;
  const int count = int(m_availableAnchors.size());
  // Adding the count gives each draw of a round its own seed. The anchor is read before erase,
  // which invalidates the iterator.
  const auto drawn = m_availableAnchors.begin() + Random((uint32_t(ticks) ^ uint32_t(ticks >> 32)) + count).Next(count);
  const Ref<Transform> anchor = m_otherPlayersAnchors.at(*drawn);
  m_availableAnchors.erase(drawn);
  return anchor;
}

}  // namespace game
