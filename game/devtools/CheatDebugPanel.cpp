/*
 * Fills the developers' page: first a checkbox for gameplay debugging, then the groups of
 * foldouts, each of which adds its own widgets. It also finds the foldouts' icons by key and
 * redraws what the home screen shows after a cheat has changed the progress.
 */
#include "game/devtools/CheatDebugPanel.h"

#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/devtools/CheatDebugPanelFoldout.h"
#include "game/economy/ChestRewardsService.h"
#include "game/home/HomeScreen.h"
#include "game/ui/UIService.h"
#include "sdk/DebugOverlay.h"

namespace game {

Ref<Sprite> CheatDebugPanelSettings::GetIcon(const std::string& key) const {
  if (const Ref<Sprite>* icon = m_iconsDictionary.Find(key)) return *icon;
  LogChannels::Debug.LogError("Couldn't find icon for the cheat panel with key \"" + key + "\". Please review the " + name + " setup.");
  return {};
}

void CheatDebugPanelSettings::Describe(Fields& f) {
  f(NAMED(m_iconsDictionary))(NAMED(StarResultsDebugWidgetTemplate))(NAMED(WinStreakBonusDebugWidgetTemplate));
  f(NAMED(LocalNotificationsDebugWidgetTemplate));
}

bool CheatDebugPanel::IsDebugPanelActive() { return sdk::DebugOverlay::HasAccessButton(); }

void CheatDebugPanel::TryRefreshHomeScreenUI() {
  // Each service is looked up and tested by itself, so a missing one doesn't keep the other from
  // being refreshed.
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (const Ref<HomeScreen> home = ui ? ui->GetScreen<HomeScreen>() : Ref<HomeScreen>()) home->DEBUG_Refresh();
  if (const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>()) chests->RefreshAll();
}

void CheatDebugPanel::SetupScreen(debugger::Screen& screen) {
  screen
      .CheckboxButton("GamePlayDebug Enabled",
                      [](bool isOn) {
                        // Stored as well as signalled: the signal tells the running game at once,
                        // while the stored value sets the checkbox when the page is set up again.
                        Preferences::Set(GamePlayDebugKey, int(isOn));
                        ServiceLocator::Global()->Get<SignalService>()->DispatchSignal<RequestActivateGamePlayDebugSignal>(isOn);
                      })
      ->SetValue(Preferences::GetInt(GamePlayDebugKey) == 1);
  bool isFirst = true;
  for (const auto& group : CheatDebugPanelFoldout::All()) {
    // std::exchange gives the old value, so the first group gets no line above it: six groups have
    // five lines between them.
    if (!std::exchange(isFirst, false)) screen.Separator(10);
    for (const Ptr<CheatDebugPanelFoldout>& foldout : group) foldout->Setup(screen);
  }
}

}  // namespace game
