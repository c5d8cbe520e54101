#include "game/core/StudioUtilities.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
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

// ---- Walls

void ScreenEdgeCollider2D::OnCreated() {
  const Ref<Camera> own = Get<Camera>(), camera = own ? own : Camera::Main();
  const int number = Physics::layers.Number(layer);
  if (camera->height <= 0) throw Error("Walls along the edges need a camera without perspective");
  if (number < 0) throw Error("There is no layer for the walls: " + layer);
  const auto addWall = [&](Vec3 place, Vec3 size) {
    const Ref<SceneObject> wall = SceneObject::Make("Wall");
    wall->layer = number;
    wall->transform->SetPosition(place);
    wall->transform->SetLocalScale(size);
    wall->Add<Collider>();
  };
  const float height = camera->height, width = height * camera->Aspect();
  for (float side : {-1.f, 1.f}) {
    addWall({0, side * (height + 1) / 2, 0}, {width, 1, 1});
    addWall({side * (width + 1) / 2, 0, 0}, {1, height, 1});
  }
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
