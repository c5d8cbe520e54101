#pragma once
#include "game/hud/UIRealTimeRanking.h"
#include "game/hud/UITimer.h"
#include "game/ui/AnimationView.h"
#include "game/ui/UIAutoHideAnimator.h"
#include "game/ui/UITutorial.h"

namespace samples {
using namespace engine;

// Cards that come one after another, a countdown, time that is added, places that change, and a word over it all: again and again.
class MomentsSample : public Component {
public:
  void OnStarted() override { Start(Run()); }
  void Describe(Fields&) override;

private:
  Task<> Run();
  Ref<game::AnimationSequenceController> m_cards;
  Ref<game::UICountdown> m_countdown;
  Ref<game::UITimer> m_timer;
  std::vector<Ref<game::UIRealTimeRankingElement>> m_places;
  Ref<game::UITutorial> m_word;
  Ref<game::UIAutoHideAnimator> m_tick;
};

}  // namespace samples
