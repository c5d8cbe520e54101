/*
 * Plays one-shot sounds on the hole's events. Things swallowed within the pause after the last
 * sound stay silent, and bigger ones are louder: size 4 plays at 0.6.
 */
#include "samples/EatingSounds.h"

namespace samples {

void EatingSounds::OnStarted() {
  Hole& hole = *Get<Hole>();
  hole.ate.Add(this, &EatingSounds::OnAte);
  hole.grew.Add(this, [this] { Get<AudioSource>()->PlayOneShot(growing); });
  hole.died.Add(this, [this](const Hole&) { Get<AudioSource>()->PlayOneShot(dying); });
}

void EatingSounds::OnAte(Edible& edible) {
  if (!edible.sound || Time::now < m_last + pause) return;
  m_last = Time::now;
  Get<AudioSource>()->PlayOneShot(edible.sound->Pick(), 0.5f + 0.025f * float(edible.size));
}

void EatingSounds::Describe(Fields& fields) { fields(NAMED(growing))(NAMED(dying))(NAMED(pause)); }

}  // namespace samples
