/*
 * Gives the rest of the game one place to steer the camera: target, heading, zoom and distance go
 * on to the smooth follow component, which moves the camera. That reference is used unchecked and
 * must be set; the grey filter may be missing.
 */
#include "game/feel/CameraManager.h"

#include "engine/motion/Tween.h"
#include "engine/render/GreyFilter.h"
#include "game/feel/CameraSmoothFollow.h"

namespace game {

void CameraManager::OnInitialize() {
  if (references.grayscale) references.grayscale->SetEnabled(false);
}

void CameraManager::SetTarget(Ref<Transform> target) { references.smoothFollow->target = _target = std::move(target); }
void CameraManager::SetAngle(float degrees) { references.smoothFollow->SetAngle(degrees); }
float CameraManager::GetAngle() const { return references.smoothFollow->GetAngle(); }
void CameraManager::SetZoom(float zoom) { references.smoothFollow->SetZoom(zoom); }

void CameraManager::SetDistance(float distance, float height, float fov, bool instant) {
  references.smoothFollow->SetDistance(distance, instant);
  references.smoothFollow->SetHeight(height, instant);
  references.smoothFollow->SetFov(fov, instant);
}

void CameraManager::ToggleGrayscale(bool on) {
  const Ref<GreyFilter> filter = references.grayscale;
  if (!filter) return;
  // Otherwise the old tween and the new one would both write the filter's amount.
  if (_grayscaleTween) _grayscaleTween->Kill();
  filter->SetEnabled(true);
  filter->amount = on ? 0 : 1;
  _grayscaleTween = Tween::To(PropertyOf(*filter, &GreyFilter::amount), on ? 1.f : 0.f, 0.3f);
  // The filter has to stay enabled until the grey is gone. The callback holds its own reference to
  // it, not the manager.
  if (!on) _grayscaleTween->options.onComplete = [filter] { filter->SetEnabled(false); };
}

void CameraManager::References::Describe(Fields& fields) { fields(NAMED(grayscale))(NAMED(smoothFollow)); }
void CameraManager::Describe(Fields& fields) { fields(NAMED(references))(NAMED(m_MainCamera)); }

}  // namespace game
