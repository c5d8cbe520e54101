/*
 * Runs up to three looping chains on one transform, for its scale, position and tilt. Enabling
 * notes the resting values and builds the chains upon them; disabling puts those values back and
 * drops the chains. A chain plays its beats, then waits, and that makes one round.
 */
#include "game/ui/ZorbelPulse.h"

#include <algorithm>
#include <cmath>

namespace game {

void ZorbelPulse::OnEnabled() {
  // Noted before any chain starts, since the moving and the wiggling reckon their goals from these
  // values.
  m_initialScale = transform->LocalScale();
  m_initialPosition = transform->LocalPosition();
  m_initialRotation = ToAngles(transform->LocalRotation());
  if (scaleEnabled) StartScaling();
  if (moveEnabled) StartMoving();
  if (rotateEnabled) StartWiggling();
}

void ZorbelPulse::OnDisabled() {
  // Only what has a chain is put back. A position that something else changed while moveEnabled
  // was off stays as it is.
  if (m_scaleChain) transform->SetLocalScale(m_initialScale);
  if (m_moveChain) transform->SetLocalPosition(m_initialPosition);
  if (m_rotChain) transform->SetLocalRotation(FromAngles(m_initialRotation));
  for (Ptr<Sequence>* chain : {&m_scaleChain, &m_moveChain, &m_rotChain})
    if (*chain) std::exchange(*chain, nullptr)->Kill();
}

void ZorbelPulse::StartScaling() {
  const float difference = yScaleDuration - xScaleDuration;
  auto beat = [&](int axis, float target, float seconds, float delay) {  // the shorter one in the middle of the longer
    // Only the shorter axis gets a delay: with 0.2 and 0.25 seconds the difference is 0.05, so x
    // waits 0.025, while the negative share of y becomes 0. A beat is two legs, out and back, so
    // the count is even and the last leg ends at rest.
    return Tween::To(AxisOf(ScaleOf(*transform), axis), target, seconds,
                     {.delay = std::max(delay, 0.f) / 2, .ease = Ease::OutQuad, .loops = scaleBeats * 2, .loopType = LoopType::Yoyo});
  };
  m_scaleChain = Sequence::Make({.loops = totalScales});
  m_scaleChain->Insert(0, beat(0, targetScaleX, xScaleDuration, difference));
  m_scaleChain->Insert(0, beat(1, targetScaleY, yScaleDuration, -difference));
  m_scaleChain->Append(Tween::Wait(interscaleDelay));
}

void ZorbelPulse::StartMoving() {
  m_moveChain = Sequence::Make({.loops = totalMoves});
  // With the defaults these are 4 legs of 0.25 seconds, so one second of bobbing comes before the
  // pause.
  m_moveChain->Append(Tween::To(LocalPositionOf(*transform), m_initialPosition + Vec3(xOffset, yOffset, 0), moveDuration,
                                {.ease = Ease::OutQuad, .loops = moveBeats * 2, .loopType = LoopType::Yoyo}));
  m_moveChain->Append(Tween::Wait(intermoveDelay));
}

void ZorbelPulse::StartWiggling() {
  const float rest = m_rotTemp = std::remainder(m_initialRotation.z, 360.f);  // 350 is -10, or it would turn the long way round
  // The angle is remembered in m_rotTemp and not read back from the transform, because a rotation
  // turned into angles may give 350 where -10 was set. The x and y angles stay at their resting
  // values.
  const Property<float> angle{this, [this] { return m_rotTemp; },
                              [this](float value) {
                                m_rotTemp = value;
                                transform->SetLocalRotation(FromAngles({m_initialRotation.x, m_initialRotation.y, value}));
                              }};
  m_rotChain = Sequence::Make({.loops = totalRots});
  for (int i = 0; i < rotBeats; ++i) {
    // Four quarters make a beat, which goes to zRot and back twice; at 0.25 seconds a quarter
    // takes 0.0625. The way back leads to the resting angle and not to 0, so an object that was
    // tilted stays so.
    m_rotChain->Append(Tween::To(angle, zRot, rotDuration / 4, {.ease = Ease::OutSine}));
    m_rotChain->Append(Tween::To(angle, rest, rotDuration / 4, {.ease = Ease::InSine}));
    m_rotChain->Append(Tween::To(angle, zRot, rotDuration / 4, {.ease = Ease::OutSine}));
    m_rotChain->Append(Tween::To(angle, rest, rotDuration / 4, {.ease = Ease::InQuad}));
  }
  m_rotChain->Append(Tween::Wait(interrotDelay));
}

void ZorbelPulse::Describe(Fields& fields) {
  fields(NAMED(scaleEnabled))(NAMED(targetScaleX))(NAMED(targetScaleY))(NAMED(scaleBeats))(NAMED(totalScales));
  fields(NAMED(xScaleDuration))(NAMED(yScaleDuration))(NAMED(interscaleDelay));
  fields(NAMED(moveEnabled))(NAMED(xOffset))(NAMED(yOffset))(NAMED(moveBeats))(NAMED(totalMoves))(NAMED(moveDuration))(
      NAMED(intermoveDelay));
  fields(NAMED(rotateEnabled))(NAMED(zRot))(NAMED(rotBeats))(NAMED(totalRots))(NAMED(rotDuration))(NAMED(interrotDelay));
}

}  // namespace game
