/*
 * A little fight in which m_points holds the health of the one monster being met. Meet sets it to
 * full, Hit lowers it and Recover raises it; 0 means won, and both leave it there until the next
 * Meet.
 */
#include "samples/MonstersSample.h"

namespace samples {

static constexpr int Strength = 100;

void MonstersSample::OnStarted() {
  m_row->OnElementHighlighted.Add(this, &MonstersSample::Meet);
  m_hit->clicked.Add(this, &MonstersSample::Hit);
  m_again->clicked.Add(this, [this] { m_curtain->FadeIn(); });
  // The monster is reset behind the closed curtain, which then opens again.
  m_curtain->FadeInComplete.Add(this, [this](auto) {
    Meet(m_monster);
    m_curtain->FadeOut();
  });
  m_timer->StartTimerTween(1, -1, [this] { Recover(); });
  Meet(0);
}

void MonstersSample::Meet(int monster) {
  m_monster = monster;
  m_won->SetActive(false);
  m_health->Set(Strength, m_points = Strength);
}

void MonstersSample::Hit() {
  if (m_points == 0) return;
  // Held at 0: without recovery the sixth hit takes 10 to 0, not to -8.
  m_points = std::max(0, m_points - 18);
  m_monsters[size_t(m_monster)]->Highlight();
  m_health->Animate(Strength, m_points);
  if (m_points == 0) m_won->SetActive(true);
}

void MonstersSample::Recover() {
  if (m_points == 0 || m_points == Strength) return;
  m_points = std::min(Strength, m_points + 3);
  m_health->Set(Strength, m_points);
}

void MonstersSample::Describe(Fields& f) {
  f(NAMED(m_row))(NAMED(m_monsters))(NAMED(m_health))(NAMED(m_timer))(NAMED(m_curtain))(NAMED(m_won))(NAMED(m_hit))(NAMED(m_again));
}

}  // namespace samples
