/*
 * Collects the points of what the hole eats and shows them as rising numbers, using a fixed set of
 * texts in turn. Each text has a flight of the same index; once its age reaches 1 it is free, and
 * Launch may give it all the waiting points.
 */
#include "samples/FloatingPoints.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"

namespace samples {

void FloatingPoints::OnStarted() {
  m_flights.resize(m_texts.size());
  m_hole->ate.Add(this, [this](Edible& edible) { m_waiting += edible.points; });
}

void FloatingPoints::OnFrame() {
  for (size_t i = 0; i < m_texts.size(); ++i) {
    float age = float(Time::now - m_flights[i].begin) / Seconds;
    // Launches are spaced so that the texts take turns: four texts leave at least 0.2 seconds
    // between two.
    if (age >= 1 && m_waiting > 0 && Time::now > m_last + Seconds / m_texts.size()) {
      Launch(i);
      age = 0;
    }
    const bool isShown = age < 1;
    m_texts[i]->object->SetActive(isShown);
    if (!isShown) continue;
    const Vec3 screen = Camera::Main()->WorldToScreen(m_flights[i].from);
    Transform& place = *m_texts[i]->transform;
    place.SetPosition({screen.x, screen.y, 0});
    place.SetLocalPosition(place.LocalPosition() + Vec3(0, 110 * age, 0));
    // Grows from 0.3 to full size by an age of about 0.12, and shrinks to nothing from 0.75 on.
    place.SetLocalScale(Vec3(std::min({1.f, 0.3f + age * 6, (1 - age) * 4})));
  }
}

void FloatingPoints::Launch(size_t index) {
  const float angle = Random::Range(0.f, 6.28f), way = Random::Range(0.1f, 0.35f) * m_hole->Width();
  m_flights[index] = {Time::now, m_hole->transform->Position() + Vec3(std::sin(angle), 0, std::cos(angle)) * way};
  m_texts[index]->text = Format("+{0}", m_waiting);
  m_texts[index]->fontSize = 56 + std::min(18.f, float(m_waiting));
  m_waiting = 0;
  m_last = Time::now;
}

void FloatingPoints::Describe(Fields& fields) { fields(NAMED(m_hole))(NAMED(m_texts)); }

}  // namespace samples
