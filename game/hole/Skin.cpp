#include "game/hole/Skin.h"

#include <algorithm>

#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"
#include "game/core/VectorExtensions.h"
#include "game/hole/HoleVisuals.h"
#include "game/hole/TransparencyManager.h"
#include "game/system/ABTestLoader.h"

namespace game {

void Skin::OnCreated() {
  if (!ABTestLoader::GetRemoteConfig<TransparencyConfig>()->HoleOutlineShaderEnabled) return;
  const std::vector<Ref<SpriteRenderer>> pictures = object->GetAllBelow<SpriteRenderer>(true);
  if (pictures.empty()) return;
  const auto up = std::ranges::find_if(pictures, [](const Ref<SpriteRenderer>& one) { return one->object->name == "Up"; });
  const Ref<SpriteRenderer> outlined = up == pictures.end() ? pictures.front() : *up;
  const Ref<SceneObject> outline = Instantiate(Assets::Load<SceneObject>("skins/OutlineComponent"), {.parent = outlined->transform});
  outline->Get<HoleOutline>()->SetSprite(outlined->sprite);
}

void Skin::SetSize(float ratio) {
  if (!_resizeListeners) _resizeListeners = object->GetAllBelow<SkinResizeListener>(true);
  for (const Ref<SkinResizeListener>& listener : *_resizeListeners)
    if (listener) listener->OnSizeChanged(ratio);
  _currentSize = ratio;
}

void Skin::SetPipeSize(float ratio) {
  if (m_pipe) m_pipe->SetLocalScale({1, ratio, 1});
}

const std::vector<Ref<ParticleSystem>>& Skin::Particles() {
  if (!_particles) _particles = object->GetAllBelow<ParticleSystem>(true);
  return *_particles;
}

void Skin::PlayFX() {
  for (const Ref<ParticleSystem>& particles : Particles())
    if (particles && !particles->IsPlaying()) particles->Play();  // one plays those below it too
}

void Skin::StopFX() {
  for (const Ref<ParticleSystem>& particles : Particles())
    if (particles) particles->Stop();
}

void Skin::Describe(Fields& f) { f(NAMED(m_pipe))(NAMED(m_skinSpritesParentTransform)); }

void SkinResizeParticle::Describe(Fields& f) { f(NAMED(minSize))(NAMED(maxSize)); }

void SkinResizeParticle::OnSizeChanged(float ratio) {
  if (!m_particles) m_particles = object->GetAllBelow<ParticleSystem>(true);
  for (const Ref<ParticleSystem>& particles : *m_particles)
    if (particles) particles->transform->SetLocalScale(Vec3(VectorExtensions::Lerp({minSize, maxSize}, ratio)));
}

void SkinResizeTransform::Describe(Fields& f) { f(NAMED(upTransform))(NAMED(minSize))(NAMED(maxSize)); }

void SkinResizeTransform::OnSizeChanged(float ratio) {
  upTransform->SetLocalScale({1, VectorExtensions::Lerp({minSize, maxSize}, ratio), 1});
}
void SkinResizeThickness::Describe(Fields& f) { f(NAMED(upTransform))(NAMED(minY))(NAMED(maxY)); }

void SkinResizeThickness::OnSizeChanged(float ratio) { upTransform->SetLocalPosition({0, VectorExtensions::Lerp({minY, maxY}, ratio), 0}); }

void CustomSkinRainbow::Describe(Fields& f) { f(NAMED(renderers))(NAMED(colors)); }

void CustomSkinRainbow::OnCreated() {
  for (size_t i = 0; i < renderers.size(); ++i) {
    if (i < colors.size()) renderers[i]->block.Set("_Color", colors[i]);
    localPositions.push_back(renderers[i]->transform->LocalPosition());
  }
  if (!renderers.empty()) Start(*this, Run());
}

Routine CustomSkinRainbow::Run() {
  for (size_t step = 0;; step = (step + 1) % renderers.size()) {
    for (size_t i = 0; i < renderers.size(); ++i)
      renderers[i]->transform->SetLocalPosition(localPositions[(i + step) % localPositions.size()]);
    co_await Delay(0.175f, Clock::World);
  }
}

}  // namespace game
