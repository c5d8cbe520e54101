/*
 * Plays one round of cards, countdown, added time and word, then begins again. Every Delay gets
 * the component's lifetime token, which ties these waits to its life.
 */
#include "samples/MomentsSample.h"

#include "engine/base/Random.h"
#include "engine/base/Wait.h"

namespace samples {

Task<> MomentsSample::Run() {
  const Token life = Lifetime();
  while (true) {
    m_cards->Rewind();
    m_timer->SetTime(60);
    m_countdown->HideContentInstant();
    m_countdown->Show();
    co_await m_cards->Play(true);
    // Runs for 3, 2, 1 and 0, so this part takes four seconds and the places change four times.
    for (int seconds = 3; seconds >= 0; --seconds) {
      m_countdown->SetCountdown(seconds);
      m_tick->Show();
      for (size_t i = 0; i < m_places.size(); ++i) m_places[i]->SetOffset(Random::Range(0.f, 1.f));
      co_await Delay(1, Clock::Scaled, life);
    }
    m_timer->AddTime(60, 90);
    m_word->Show(false);
    co_await Delay(2, Clock::Scaled, life);
    m_word->Hide();
    co_await m_cards->Play(false);
    co_await Delay(0.5, Clock::Scaled, life);
  }
}

void MomentsSample::Describe(Fields& f) {
  f(NAMED(m_cards))(NAMED(m_countdown))(NAMED(m_timer))(NAMED(m_places))(NAMED(m_word))(NAMED(m_tick));
}

}  // namespace samples
