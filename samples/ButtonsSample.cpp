/*
 * Wires the page's widgets together in OnStarted. The toggles switch objects on and off, while
 * holding a button and watching a video both end in Pay, which empties the jar and adds the coins
 * to the counter.
 */
#include "samples/ButtonsSample.h"

#include "engine/base/Time.h"
#include "game/ui/UIAutoHideAnimator.h"

namespace samples {

void ButtonsSample::OnStarted() {
  m_coins->SetResourceType(game::ResourceType::Coins);
  m_night->OnValueChanged.Add(this, [this](bool isNight) { m_dark->SetActive(isNight); });
  m_frog->OnValueChanged.Add(this, [this](bool isThere) { m_frogFace->SetActive(isThere); });
  m_hold->OnHoldUpdate.Add(this, &ButtonsSample::Grow);
  // The jar is paid out on release, without its fraction: 57.8 gives 57 coins.
  m_hold->OnHold.Add(this, [this](bool isHeld) {
    if (!isHeld) Pay(int(m_jar->Value()));
  });
  m_watch->clicked.Add(this,
                       [this] { Start(*this, m_video->HandleRvClick([this](bool wasWatched) { Pay(wasWatched ? 50 : 0); }, "sample")); });
  m_offer->clicked.Add(this, [this] { m_hole->object->SetActive(true); });
}

void ButtonsSample::Grow() { m_jar->SetValue(m_jar->Value() + 40 * Time::delta); }

// The jar is emptied before the check for zero, so a hold too short for one coin leaves nothing
// over.
void ButtonsSample::Pay(int coins) {
  m_jar->SetValue(0);
  if (coins == 0) return;
  m_coins->SetAmount(m_coins->Amount + coins, true);
  m_pin->Init({game::ResourceType::Coins, coins});
  Get<game::UIAutoHideAnimator>()->Show();
}

void ButtonsSample::Describe(Fields& f) {
  f(NAMED(m_night))(NAMED(m_frog))(NAMED(m_dark))(NAMED(m_frogFace))(NAMED(m_hold))(NAMED(m_jar))(NAMED(m_coins))(NAMED(m_pin));
  f(NAMED(m_video))(NAMED(m_watch))(NAMED(m_offer))(NAMED(m_hole));
}

}  // namespace samples
