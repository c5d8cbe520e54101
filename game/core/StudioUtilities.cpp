#include "game/core/StudioUtilities.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/scene/Scene.h"

namespace game {

// ---- To and fro

void PingPongMovement::Describe(Fields& fields) {
  fields(NAMED(m_Start))(NAMED(m_End))(NAMED(m_Mover))(NAMED(m_Speed))(NAMED(m_InitialInterpolation))(NAMED(m_SmoothStep));
  fields.Operation<&PingPongMovement::ResumeMoving>("ResumeMoving").Operation<&PingPongMovement::StopMoving>("StopMoving");
}

void PingPongMovement::OnCreated() {
  m_Progress = m_InitialInterpolation;
  m_Mover->SetPosition(glm::mix(m_Start->Position(), m_End->Position(), std::clamp(m_Progress, 0.f, 1.f)));
  IsMoving = true;
}

void PingPongMovement::OnFrame() {
  if (!IsMoving) return;
  const Vec3 start = m_Start->Position(), end = m_End->Position();
  const float length = glm::length(end - start);
  if (length > 0) m_Progress += m_Speed / length * Time::delta;
  float share = 1 - std::abs(m_Progress - 2 * std::floor(m_Progress / 2) - 1);
  if (m_SmoothStep) share = share * share * (3 - 2 * share);
  m_Mover->SetPose(glm::mix(start, end, share), glm::slerp(m_Start->Rotation(), m_End->Rotation(), share));
}

// ---- Scale

void ScaleAnimation::Describe(Fields& fields) {
  fields(NAMED(duration))(NAMED(curve))(NAMED(PlayOnAwake))(NAMED(Loop))(NAMED(ignoreX))(NAMED(ignoreY))(NAMED(ignoreZ))(
      NAMED(ignoreTimeScale));
}

void ScaleAnimation::OnEnabled() {
  if (PlayOnAwake) Play();
}

void ScaleAnimation::Play(std::function<void()> onAnimationComplete) {
  if (object->IsActive()) Start(*this, Run(std::move(onAnimationComplete)));
}

void ScaleAnimation::Show(float value) {
  const Vec3 scale = transform->LocalScale();
  transform->SetLocalScale({ignoreX ? scale.x : value, ignoreY ? scale.y : value, ignoreZ ? scale.z : value});
}

Routine ScaleAnimation::Run(std::function<void()> onComplete) {
  if (duration <= 0 && !curve.keys.empty()) duration = curve.End();
  const float length = duration > 0 ? duration : 1;
  for (float time = 0; time <= duration && IsEnabled();) {
    Show(curve.Evaluate(time / length));
    co_await NextFrame();
    time += ignoreTimeScale ? Time::unscaledDelta : Time::delta;
    if (Loop && time > duration) time = 0;
  }
  if (!curve.keys.empty()) Show(curve.keys.back().value);
  if (onComplete) onComplete();
}

// ---- The rest

void Preload::OnStarted() {
  if (Scenes::All().size() != 1) return;
  const std::string next = Scenes::AddressOf(1);
  if (!next.empty()) Scenes::Open(next);
}

float AnimationCurveExtensions::GetMax(const Curve& curve, float checkInterval) {
  float highest = curve.Evaluate(curve.End());
  for (float time = 0; time < curve.End(); time += checkInterval) highest = std::max(highest, curve.Evaluate(time));
  return highest;
}

}  // namespace game
