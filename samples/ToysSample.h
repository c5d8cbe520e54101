#pragma once
#include "engine/render/MeshRenderer.h"
#include "game/core/AnimationSignal.h"
#include "game/core/AnimatorExtensions.h"
#include "game/feel/RenderHelpers.h"
#include "game/hole/HoleVisuals.h"
#include "game/map/MapParts.h"
#include "game/ui/PoolableParticle.h"

namespace samples {
using namespace engine;

// What a park of small movers needs of code: a clip's beat throws a coin, makes sparks and repaints a house.
class ToysSample : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void Beat(), Repaint();
  Ref<game::SkullEye> m_skull;
  Ref<Transform> m_seen;
  Ref<MeshRenderer> m_body;
  Ref<game::BoneTextureAnimator> m_dancer;
  Ref<game::AnimatorEventRelay> m_beat;
  Ref<game::AnimationSignalReceiver> m_clip;
  Ref<game::AnimationSignal> m_signal;
  Ref<game::PoolableParticleHolder> m_sparks;
  Ref<SceneObject> m_coin;
  Ref<game::PropertyBlockColorChanger> m_house;
  game::Pool m_pool;
  int m_color = 0;
};

}  // namespace samples
