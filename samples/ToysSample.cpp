/*
 * Connects two animation sources to their effects: the event relay launches sparks and a coin, and
 * the signal receiver recolors the house. The skull and the dancer are only set up once, at the
 * start.
 */
#include "samples/ToysSample.h"

#include "engine/base/Random.h"
#include "engine/physics/RigidBody.h"

namespace samples {

void ToysSample::OnStarted() {
  m_skull->Enable(m_seen);
  // The animation has to be assigned before the next call applies it.
  m_dancer->CurrentTextureAnimation = m_body->mesh->Move("walk");
  m_dancer->SetAnimationTexture();
  m_beat->EventTriggered.Add(this, &ToysSample::Beat);
  m_clip->AddListener(m_signal, {this, &ToysSample::Repaint});
}

void ToysSample::Beat() {
  m_sparks->TriggerParticle();
  const Ref<SceneObject> coin = m_pool.Instantiate(m_coin, {.parent = transform});  // it goes back by itself
  coin->transform->SetPosition(m_sparks->transform->Position());
  coin->Get<RigidBody>()->SetVelocity({Random::Range(-3.f, 3.f), 9, Random::Range(-3.f, 3.f)});
}

void ToysSample::Repaint() {
  // The counter rises before it is used, so the first repaint takes the second color and the
  // fourth returns to the first.
  static constexpr const char* Colors[] = {"#FFC93C", "#46D1A5", "#FF9AC1", "#4C9BFF"};
  Color color;
  Color::TryParse(Colors[++m_color % 4], color);
  m_house->SetColor(color);
}

void ToysSample::Describe(Fields& f) {
  f(NAMED(m_skull))(NAMED(m_seen))(NAMED(m_body))(NAMED(m_dancer))(NAMED(m_beat))(NAMED(m_clip))(NAMED(m_signal));
  f(NAMED(m_sparks))(NAMED(m_coin))(NAMED(m_house));
}

}  // namespace samples
