/*
 * Shows each screen of the escape event in a chosen state. OnStarted builds a private
 * HoleEscapeService with a single config, and the Show methods bring its event to the state they
 * need before they open a screen. Most go through Begin, which restarts and joins the event and
 * plays a number of wins.
 */
#include "samples/EscapeSample.h"

#include "game/core/SignalService.h"
#include "game/economy/InventoryService.h"
#include "game/liveops/HoleEscapeScreen.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/ui/UIService.h"

namespace samples {
using namespace game;

void EscapeSample::Describe(Fields& f) {
  f(NAMED(m_first)).Operation<&EscapeSample::ShowJoin>("ShowJoin").Operation<&EscapeSample::ShowMatchmaking>("ShowMatchmaking");
  f.Operation<&EscapeSample::ShowRun>("ShowRun").Operation<&EscapeSample::ShowLost>("ShowLost");
  f.Operation<&EscapeSample::ShowRewards>("ShowRewards").Operation<&EscapeSample::ShowRules>("ShowRules");
}

void EscapeSample::OnStarted() {
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  if (!services) return;  // in a test
  const auto config = Make<HoleEscapeLiveEventConfig>();
  config->Id = "sample_escape";
  config->UnlockConditions.clear();
  config->EventStartHour = 0;
  config->Initialize();
  m_escapes = Make<HoleEscapeService>(Ref<HoleEscapeServiceSettings>(), services->Get<SignalService>(),
                                      services->Get<PlayerProfilesProviderService>(), std::vector{config}, services->Get<ITimeService>(),
                                      services->Get<InventoryService>());
  HoleEscapeEventInstance::SetTutorialCompleted(true);
  // Runs an operation by its name, so m_first must be one of the names registered in Describe.
  CallOperation(*this, m_first);
}

void EscapeSample::OnDestroyed() {
  // Without services OnStarted returns early and there is nothing to dispose of.
  if (m_escapes) m_escapes->Dispose();
}

// Restarts the event each time, so that no button depends on what an earlier one left behind. The
// reference it returns is to the event of m_escapes, not to a copy.
HoleEscapeEventInstance& EscapeSample::Begin(int wins) {
  HoleEscapeEventInstance& escape = *m_escapes->GetEvent();
  escape.DEBUG_RestartInstance();
  escape.TriggerUpdateState();
  escape.JoinEvent();
  for (int i = 0; i < wins; ++i) escape.DEBUG_SimulateGameFinished(true);
  // One behind the wins but never negative: three wins give 2, and none give 0.
  escape.EventPersistedData().LastDisplayedLevel = std::max(wins - 1, 0);
  return escape;
}

static Ptr<UIService> Screens() { return ServiceLocator::Global()->Get<UIService>(); }

// Does not use Begin, because that would already join the event which this popup is about.
void EscapeSample::ShowJoin() {
  HoleEscapeEventInstance& escape = *m_escapes->GetEvent();
  escape.DEBUG_RestartInstance();
  escape.TriggerUpdateState();
  Screens()->OpenScreen<HoleEscapeInfoPopup>(HoleEscapeParams(&escape), UILayer::Popups);
}
void EscapeSample::ShowMatchmaking() { Screens()->OpenScreen<HoleEscapeMatchmakingPopup>(HoleEscapeParams(&Begin(0)), UILayer::Popups); }
void EscapeSample::ShowRun() { Screens()->OpenScreen<HoleEscapeScreen>(HoleEscapeScreenParameters(&Begin(3), true), UILayer::Popups); }
// Two wins are marked as displayed before the loss is made, so the loss is what comes after the
// displayed progress.
void EscapeSample::ShowLost() {
  HoleEscapeEventInstance& escape = Begin(2);
  escape.NotifyEventProgressDisplayed();
  escape.DEBUG_LoseChallenge();
  Screens()->OpenScreen<HoleEscapeScreen>(HoleEscapeScreenParameters(&escape, true), UILayer::Popups);
}
void EscapeSample::ShowRewards() {
  HoleEscapeEventInstance& escape = Begin(7);
  // The state is updated once more here, since Begin does so only before the wins.
  escape.TriggerUpdateState();
  Screens()->OpenScreen<HoleEscapeRewardsPopup>(HoleEscapeParams(&escape), UILayer::Popups);
}
void EscapeSample::ShowRules() { Screens()->OpenScreen<HoleEscapeTutorialPopup>(HoleEscapeParams(&Begin(0)), UILayer::Popups); }

}  // namespace samples
