#include "bench/play/Thumb.h"

#include <cmath>

#include "engine/base/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/View.h"

using namespace engine;
using samples::Edible, samples::Hole;

static constexpr float Turn = 6.2831853f;

static Vec2 Flat(Vec3 point) { return {point.x, point.z}; }

Thumb::~Thumb() { Input::Release(0); }

void Thumb::Frame(float seconds) {
  const Vec2 rest(float(Screen::Size().width) / 2, float(Screen::Size().height) * 0.2f);
  if (!m_isDown) Input::Press(rest);
  m_isDown = true;
  m_untilThought -= seconds;
  if (m_untilThought <= 0) {  // it acts one thought after it saw
    m_untilThought = 0.25f;
    m_wanted = m_next;
    m_next = Choose() + Random::Range(-0.12f, 0.12f);
  }
  const float most = glm::radians(500.f) * seconds;
  m_heading += glm::clamp(std::remainder(m_wanted - m_heading, Turn), -most, most);
  const float reach = 170 * float(Screen::Size().width) / 1080;
  Input::Move(rest + Vec2(std::sin(m_heading), std::cos(m_heading)) * (m_pull * reach));
}

bool Thumb::WaitForPrize() {
  const Vec2 place = Flat(m_hole->transform->Position());
  const float radius = m_hole->Width() / 2, least = std::max(3.f, float(m_hole->Level()) * 0.5f);
  const Edible* prize = nullptr;
  for (const Edible* edible : Edible::All()) {
    const Vec3 at = edible->transform->Position();
    if (edible->IsEaten() || edible->size > m_hole->Level() || float(edible->size) < least || at.y < -1) continue;
    if (edible->FallsInto() && edible->FallsInto() != m_hole) continue;
    if (glm::distance(Flat(at), place) < radius + float(edible->size) / 2 && (!prize || edible->size > prize->size)) prize = edible;
  }
  m_patience = prize ? m_patience + 0.25f : std::max(0.f, m_patience - 0.25f);
  if (!prize || m_patience >= 2.5f) return false;
  const Vec2 way = Flat(prize->transform->Position()) - place;
  m_pull = std::min(1.f, glm::length(way) / (radius * 0.5f));
  m_next = std::atan2(way.x, way.y);
  return true;
}

float Thumb::Choose() {
  if (WaitForPrize()) return m_next;
  m_pull = 1;
  struct Seen {
    Vec2 at;
    float worth;
  };
  std::vector<Seen> seen;
  const View view(*Camera::Main());
  const Vec2 place = Flat(m_hole->transform->Position());
  const float radius = m_hole->Width() / 2, reach = m_hole->Speed() * 1.1f + radius;
  for (const Edible* edible : Edible::All())
    if (edible->IsStanding() && edible->size <= m_hole->Level() && view.Shows(edible->transform->Position(), 0))
      seen.push_back({Flat(edible->transform->Position()) - place, float(edible->points)});
  for (const Ref<Hole>& other : FindAll<Hole>()) {
    if (other == m_hole || other->IsDead() || !view.Shows(other->transform->Position(), 0)) continue;
    const Vec2 way = Flat(other->transform->Position()) - place;
    if (other->Width() < m_hole->Width() * 0.8f) seen.push_back({way, float(other->Level()) * 3});
    if (other->Width() > m_hole->Width() && glm::length(way) < other->Width() / 2 + radius + 6)
      seen.push_back({way, -60 * float(m_hole->Level())});
  }
  float best = 0, chosen = std::atan2(-place.x, -place.y);  // nothing in sight: back to the middle
  for (int i = 0; i < 32; ++i) {
    const float angle = float(i) * Turn / 32;
    const Vec2 way(std::sin(angle), std::cos(angle));
    float worth = 0;
    for (const Seen& one : seen) {
      const float along = glm::dot(one.at, way), across = std::abs(one.at.x * way.y - one.at.y * way.x);
      if (along < -radius * 0.3f) continue;
      const float off = across / (radius * 0.8f + std::max(along, 0.f) * 0.18f);
      worth += one.worth * std::exp(-off * off) * (std::exp(-std::max(along, 0.f) / reach) + 0.02f);
    }
    const Vec2 end = place + way * (radius + 6);
    if (std::abs(end.x) > 150 || std::abs(end.y) > 150) worth *= 0.5f;
    worth *= 1 + 0.25f * std::cos(angle - m_next);  // would rather go on than turn
    if (worth <= best) continue;
    best = worth;
    chosen = angle;
  }
  return chosen;
}
