/*
 * Plays a reward scene: the curtain darkens the screen, particles with the booster's icon burst
 * out towards the target, and the curtain lifts again. ShowAsync builds this as a sequence of 0.3
 * + 2 + 0.3 = 2.6 seconds and waits for its end. OnDisabled restores the resting state, also when
 * the scene is cut short.
 */
#include "game/meta/BoostersMainMenuAnimation.h"

#include "engine/base/Wait.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "game/core/UIExtensions.h"
#include "game/feel/SoundManager.h"

namespace game {

void BoostersMainMenuAnimation::Describe(Fields& f) { f(NAMED(m_curtain))(NAMED(m_particleImage))(NAMED(m_targetCanvas)); }

void BoostersMainMenuAnimation::RaiseTarget(bool raise) {
  if (!m_targetCanvas) return;
  m_targetCanvas->overrideSorting = raise;
  // While raised above the curtain the target takes no touches, so it can't be pressed in
  // mid-scene.
  m_targetCanvas->catchesTouch = !raise;
}

Task<> BoostersMainMenuAnimation::ShowAsync(Ref<Sprite> boosterIcon, int quantity) {
  constexpr float Fade = 0.3f, Darkness = 0.8f, Flight = 2;
  RaiseTarget(true);
  m_particleImage->attractor = m_targetCanvas->transform;
  m_particleImage->sprite = boosterIcon;
  // At least one particle flies, even for a quantity of 0.
  m_particleImage->bursts = {{0, std::max(1, quantity)}};
  m_curtain->alpha = 0;
  object->SetActive(true);
  const auto curtain = PropertyOf(*m_curtain, &CanvasGroup::alpha);
  m_sequence = Sequence::Make({.owner = this});
  m_sequence->Append(Tween::To(curtain, Darkness, Fade));
  m_sequence->Append([this] {
    m_particleImage->Play();
    SoundManager::PlaySound("Reward_small_01", 0.75f);
  });
  m_sequence->Append(Tween::Wait(Flight));
  m_sequence->Append(Tween::To(curtain, 0, Fade));
  co_await Quietly(m_sequence->Finished(Lifetime()));
  // The component may be destroyed during the wait, and its members must not be touched then.
  if (!IsAlive()) co_return;
  RaiseTarget(false);
  object->SetActive(false);
}

// Runs after a full scene too, as ShowAsync ends by switching the object off; lowering the target
// twice changes nothing.
void BoostersMainMenuAnimation::OnDisabled() {
  m_curtain->alpha = 0;
  if (m_sequence) m_sequence->Kill();
  m_sequence = nullptr;
  RaiseTarget(false);
  m_particleImage->Clear();
}

}  // namespace game
