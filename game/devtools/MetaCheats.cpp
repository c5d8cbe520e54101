/*
 * Fills the cheat panel's foldouts for perks, win streak, star results, player attacks, the loot
 * lair, revenge and an old map. Where a service is missing, or a feature's remote config is
 * inactive, a label takes the place of the controls. Most handlers keep the service found at
 * setup, but those for revenge look it up at each press. Several texts are functions, so handlers
 * that change what they show call RefreshWidgets afterwards.
 */
#include "game/devtools/MetaCheats.h"

#include "engine/base/Format.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/FeatureDebugWidgets.h"
#include "game/devtools/LiveLabel.h"
#include "game/economy/CurrenciesManager.h"
#include "game/levels/StarResultsService.h"
#include "game/liveops/LiveEventWidget.h"
#include "game/meta/LootLairService.h"
#include "game/meta/PerksService.h"
#include "game/meta/PlayerAttackService.h"
#include "game/meta/RevengeService.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/publisher/LocalNotificationManager.h"
#include "game/system/ABTestLoader.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

// The name alone is enough to ask the UI service for this screen by type, so the class need not be
// defined here.
class PregamePopup_PlayerAttack;

// ---- Perks

static std::string TimeText(Duration time) {
  using Utils = TimeFormattingUtils;
  return Utils::FormatTime(time.Seconds(), Utils::Format::AbbreviationsWithoutZeroValues, 3, Utils::Precision::Hours, false, 0,
                           Utils::Precision::Seconds);
}

void CheatDebugPanelFoldout_Perks::OnSetup(debugger::Screen& screen) {
  const auto perks = ServiceLocator::FindGlobal<PerksService>();
  if (!perks) return void(screen.Label("<color=red>Perks service not found</color>"));
  for (const Ptr<Perk>& perk : perks->AllPerks()) {
    // The line goes before each perk but the first, so it appears only between perks.
    if (perk != perks->AllPerks().front()) screen.Separator(10);
    AddPerk(screen, perk);
  }
  screen.Separator(10);
  screen.Button("Reset All Perks", [perks] { perks->DEBUG_ResetAllPerks(); });
}

void CheatDebugPanelFoldout_Perks::AddPerk(debugger::Screen& screen, Ref<Perk> perk) {
  const auto perks = ServiceLocator::Global()->Get<PerksService>();
  const PerkType type = perk->PerkType();
  // Only perks that are started by hand get the label for unactivated time and the Activate
  // button.
  const bool isManual = perk->Config->ActivationMode == ActivationMode::Manual;
  // The state is read inside the function, so the label can follow the perk after setup.
  AddLiveLabel(screen, EnumName(type), [perk]() -> std::string {
    if (!perk->IsActive()) return "<color=grey>Inactive</color> — —";
    return "<color=green>Active</color> — " + TimeText(perk->RemainingTime());
  });
  if (isManual)
    AddLiveLabel(screen, "Unactivated", [perk] {
      const Duration time = perk->UnactivatedTime();
      return time > Duration() ? TimeText(time) : "—";
    });
  // The outer call fixes the seconds and returns the handler for the button: give(60) adds a
  // minute at each press. The screen is captured by reference and must outlive its buttons.
  const auto give = [=, &screen](int seconds) {
    return [=, &screen] {
      perks->DEBUG_AddTime(type, Duration::FromSeconds(seconds));
      screen.RefreshWidgets();
    };
  };
  // Adds to the inventory instead of to the perk's own time. The amount is the number of seconds,
  // so "Inv+1m" adds 60 of the resource.
  const auto store = [=, &screen](int seconds) {
    return [=, &screen] {
      InventoryCheats::AddResource(perk->ResourceType(), seconds);
      screen.RefreshWidgets();
    };
  };
  AddButtonsRow(screen, {{"+10s", give(10)}, {"+30s", give(30)}, {"+1m", give(60)}});
  AddButtonsRow(screen, {{"Inv+10s", store(10)}, {"Inv+30s", store(30)}, {"Inv+1m", store(60)}});
  if (isManual) screen.Button("Activate", [=] { perks->ActivateManualPerk(type); });
  screen.Button("Expire Now", [=] { perks->DEBUG_ExpirePerk(type); });
  screen.Toggle("Tutorial Completed?", perks->IsTutorialCompletedForPerk(type),
                [=](bool isCompleted) { perks->SetTutorialCompletedForPerk(type, isCompleted); });
  if (type == PerkType::TimedNoAds) screen.Button("Reset Daily Hint Balloon", HoleEscapeWidget::DEBUG_ResetHintBalloonDailyFlag);
}

// ---- Win streak, stars, attacks

template <class T> static Ptr<T> FindOrTell(debugger::Screen& screen, const char* name) {
  // Returns null after telling the reader why the foldout is empty, so callers must stop when they
  // get null.
  const Ptr<T> service = ServiceLocator::FindGlobal<T>();
  if (!service) screen.Label(name + std::string(" not registered. Please check the service installer."));
  return service;
}

// Works for a service that has IsTutorialCompleted and SetTutorialCompleted. The toggle's first
// value is read once, at setup.
template <class T> static void AddTutorial(debugger::Screen& screen, const Ptr<T>& service) {
  screen.Toggle("Tutorial Seen?", service->IsTutorialCompleted(), [service](bool isSeen) { service->SetTutorialCompleted(isSeen); });
}

void CheatDebugPanelFoldout_WinStreakBonus::OnSetup(debugger::Screen& screen) {
  // The config is tested before the service, so a player outside the cohort gets that message and
  // not the one about a missing service.
  if (!ABTestLoader::GetRemoteConfig<WinStreakBonusConfig>()->IsActive) return void(screen.Label(NotInCohort));
  const auto service = FindOrTell<WinStreakBonusService>(screen, "WinStreakBonusService");
  if (!service) return;
  InstantiateCustomWidget<WinStreakBonusDebugWidget>(screen, CheatDebugPanel::Settings()->WinStreakBonusDebugWidgetTemplate);
  AddTutorial(screen, service);
}

void CheatDebugPanelFoldout_StarResults::OnSetup(debugger::Screen& screen) {
  if (!ABTestLoader::GetRemoteConfig<StarResultsGlobalConfig>()->IsActive) return void(screen.Label(NotInCohort));
  const auto service = FindOrTell<StarResultsService>(screen, "StarResultsService");
  if (!service) return;
  InstantiateCustomWidget<StarResultsDebugWidget>(screen, CheatDebugPanel::Settings()->StarResultsDebugWidgetTemplate);
  AddTutorial(screen, service);
}

void CheatDebugPanelFoldout_PlayerAttack::OnSetup(debugger::Screen& screen) {
  const auto service = FindOrTell<PlayerAttackService>(screen, "PlayerAttackService");
  if (!service) return;
  screen.Toggle("Force Player Attack in all levels", service->DEBUG.ForcePlayerAttackLevels, [service](bool isForced) {
    service->DEBUG.ForcePlayerAttackLevels = isForced;
    // The home screen is refreshed so that it can take up the forced setting at once.
    CheatDebugPanel::TryRefreshHomeScreenUI();
  });
  AddTutorial(screen, service);
  screen.Button("Reroll attacked players", [service] {
    service->DEBUG_RerollAttackedPlayers();
    const auto ui = ServiceLocator::FindGlobal<UIService>();
    // The reroll happens in any case. The popup is refreshed only if there is a UI service and it
    // returns that screen.
    if (const auto popup = ui ? ui->GetScreen(TypeOf<PregamePopup_PlayerAttack>()) : nullptr) popup->Refresh();
  });
}

void CheatDebugPanelFoldout_LootLair::OnSetup(debugger::Screen& screen) {
  if (!ABTestLoader::GetRemoteConfig<LootLairConfig>()->IsActive) return void(screen.Label(NotInCohort));
  const auto lair = FindOrTell<LootLairService>(screen, "LootLairService");
  if (!lair) return;
  const auto refresh = [&screen] { screen.RefreshWidgets(); };
  screen.Label("Chunk", [lair] { return Format("{0}", lair->CurrentMeshIndex()); });
  screen.Label("Slots Fill", [lair] { return Format("{0:F2}", lair->CurrentSlotsFillProgress()); });
  screen.Label("Levels Completed", [lair] { return Format("{0}", lair->PersistedData().LevelsCompleted); });
  screen.Button("Clear Loot Lair Data", [=] {
    lair->DEBUG_ClearPersistedData();
    refresh();
    lair->DEBUG_ForcePileTypeChangeIfNeeded();
  });
  // The pointer to a member picks the number to override, so one helper serves all three. The
  // value is stored before apply runs, because apply takes only the service and must find the new
  // number there, and the refresh comes last to show the result.
  const auto addOverride = [&](const char* title, int LootLairDebugModule::*value, void (*apply)(LootLairService&)) {
    const auto submit = [=](int number) {
      (*lair->LootLairDebugModule()).*value = number;
      apply(*lair);
      refresh();
    };
    // Serves both as the number first offered for input and, called again, as the text that shows
    // the current override.
    const auto get = [=] { return (*lair->LootLairDebugModule()).*value; };
    screen.ButtonWithIntegerInput(title, get(), submit, [get] { return std::to_string(get()); });
  };
  // This number is only stored; nothing is applied at once, hence the empty function.
  addOverride("Override Objects Falling", &LootLairDebugModule::OverrideNumberOfObjectsFallingToThePile, [](LootLairService&) {});
  addOverride("Override Current Pile Type", &LootLairDebugModule::OverrideCurrentPileType,
              [](LootLairService& service) { service.DEBUG_ForcePileTypeChangeIfNeeded(); });
  addOverride("Override Pile Sticked Objects % (0-100)", &LootLairDebugModule::OverrideCurrentPileSlotsProgress,
              [](LootLairService& service) { service.DEBUG_ForcePileSlotsProgressChangeIfNeeded(); });
  screen.Button("Clear Loot Lair Debug Overrides", [=] {
    // The overrides are reset before the pile type is checked, so the check no longer sees the old
    // ones.
    lair->LootLairDebugModule()->Reset();
    lair->DEBUG_ForcePileTypeChangeIfNeeded();
    refresh();
  });
}

void CheatDebugPanelFoldout_Revenge::OnSetup(debugger::Screen& screen) {
  // Wraps an action so that the service is looked up at the press. The buttons are thus there even
  // without the service, and then do nothing. The action is a plain function pointer, so the
  // lambdas passed in can't capture anything.
  const auto with = [](void (*act)(RevengeService&)) {
    return [act] {
      if (const auto revenge = ServiceLocator::FindGlobal<RevengeService>()) act(*revenge);
    };
  };
  screen.Button("Create player attack with revenge", with([](RevengeService& revenge) { revenge.DEBUG_AddPlayerAttackWithRevenge(1); }));
  screen.Button("Clear All Attacks", with([](RevengeService& revenge) { revenge.DEBUG_ClearAllAttacks(); }));
  screen.Button("Cycle Opponents", with([](RevengeService& revenge) {
                  // Clearing first keeps earlier attacks from mixing with the new ones.
                  revenge.DEBUG_ClearAllAttacks();
                  revenge.DEBUG_AddPlayerAttackWithRevenge(5);
                }));
  screen.Button("Schedule Info popup", with([](RevengeService& revenge) {
                  // The attack is added before the popup is scheduled, so there is at least one
                  // when that happens.
                  revenge.DEBUG_AddPlayerAttackWithRevenge(1);
                  revenge.DEBUG_ForceScheduleAttackPopup(true);
                }));
  // The action ignores the revenge service, yet without that service no notification is scheduled
  // either.
  screen.Button("Schedule Notification in 5 seconds",
                with([](RevengeService&) { LocalNotificationManager::Instance()->Scheduler->DEBUG_ScheduleRevengeNotificationsNow(5); }));
}

// ---- The map that is no longer there

void CheatDebugPanelFoldout_Map4X::OnSetup(debugger::Screen& screen) {
  screen.Button("Set feature as previously unlocked and restart", [] {
    // Written before Quit, as code after it may not run. The app is only closed here and has to be
    // opened again by hand.
    Preferences::Set("Map4XSaveFile", "force_enable");
    Application::Quit();
  });
}

}  // namespace game
