/*
 * Fills two foldouts of the cheat panel with buttons that change currencies, lives, energy, skins,
 * maps and daily rewards. Each OnSetup builds the screen and returns, while the buttons' callbacks
 * run later, so these carry copies or shared ownership of what they need. The services for
 * refills, lives and energy are looked up at the press, and those buttons do nothing if the
 * service is absent. Daily reward changes go to the data first and are then announced through the
 * scene's service, if there is one.
 */
#include "game/devtools/EconomyCheats.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/CurrenciesManager.h"
#include "game/economy/DailyRewardsService.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/RefillableResourceService.h"
#include "game/economy/SkinsManager.h"
#include "game/levels/MapManager.h"
#include "game/publisher/LocalNotificationManager.h"
#include "game/system/ITimeService.h"

namespace game {

void CheatDebugPanelFoldout_Currencies::OnSetup(debugger::Screen& screen) {
  using enum ResourceType;
  // The outer call fixes type and amount; the inner lambda copies them, since it runs after these
  // locals are gone.
  const auto add = [](ResourceType type, int amount) { return [=] { InventoryCheats::AddResource(type, amount); }; };
  const auto clear = [](ResourceType type) { return [=] { InventoryCheats::ClearResource(type); }; };
  const auto hurry = [](ResourceType type) {
    return [=] {
      if (const auto refills = ServiceLocator::FindGlobal<RefillableResourceService>()) refills->DEBUG_RemoveSecondsToNextRefill(type, 10);
    };
  };
  AddButtonsRow(screen, {{"+10k coins", add(Coins, 10000)}, {"+10k gems", add(Gems, 10000)}, {"+10 tickets", add(SkipIts, 10)}});
  AddButtonsRow(screen, {{"Remove all coins", clear(Coins)}, {"Remove all gems", clear(Gems)}, {"Remove all tickets", clear(SkipIts)}});
  AddButtonsRow(screen, {{"Remove all lives", clear(Lives)}, {"Remove all energy", clear(EnergyGameplay)}});
  // The text is chosen while the screen is built, and the buttons below are added either way.
  screen.Label(LivesSystemService::FindActive() ? "Lives" : "Lives are off: none refill, none are lost");
  AddButtonsRow(screen, {{"Add Live", add(Lives, 1)}, {"Remove Live", [] { InventoryCheats::RemoveResource(Lives, 1); }}});
  AddButtonsRow(screen,
                {{"Reduce 10 seconds of refill", hurry(Lives)}, {"Refill Lives", [] {
                                                                   if (const auto lives = ServiceLocator::FindGlobal<LivesSystemService>())
                                                                     lives->DEBUG_REFILL();
                                                                 }}});
  screen.Label(EnergySystemService::FindActive() ? "Energy Gameplay" : "Energy is off: none refills, none is used");
  AddButtonsRow(screen,
                {{"Add Energy", add(EnergyGameplay, 1)}, {"Remove Energy", [] { InventoryCheats::RemoveResource(EnergyGameplay, 1); }}});
  AddButtonsRow(screen, {{"Reduce 10 seconds of refill", hurry(EnergyGameplay)},
                         {"Refill Energy", [] {
                            if (const auto energy = ServiceLocator::FindGlobal<EnergySystemService>()) energy->DEBUG_REFILL();
                          }}});
  screen.Label("Other");
  AddButtonsRow(screen, {{"Unlock all skins", [] { SkinsManager::Instance()->UnlockAllSkins(); }},
                         {"Remove all skins", [] { SkinsManager::Instance()->LockAllSkins(); }}});
  screen.Button("Unlock random map", [] { MapManager::Instance()->PurchaseRandomMap(true); });
}

void CheatDebugPanelFoldout_DailyRewards::OnSetup(debugger::Screen& screen) {
  const auto time = ServiceLocator::FindGlobal<ITimeService>();
  // DateTime::UtcNow stands in when there is no time service. The buttons below keep this moment
  // of setup, not that of the press.
  const DateTime utcNow = time ? time->CurrentDateTimeUtc() : DateTime::UtcNow();
  // Shared, because the callbacks keep using it after OnSetup has returned.
  const auto days = std::make_shared<DailyRewardsDataController>();
  // Holds the screen by reference, so the Screen must outlive its buttons. In a scene without the
  // service the data still changes, but no notification is rescheduled and Changed is not raised.
  const auto finish = [&screen] {
    Ptr<DailyRewardsService> service;
    if (ServiceLocator::TryGetSceneService(service)) {
      service->ScheduleNewNotification();
      service->Changed.Raise();
    }
    screen.RefreshWidgets();
    Debugger::TryClose();
  };
  const auto nextDay = [days] { return std::to_string(days->TotalClaimedDays() + 1); };
  screen.Label("Day reward index is counting from 1 for GD purpose :). Note, when exceeding limit it will loop.");
  screen.ButtonWithIntegerInput(
      "Set reward day", days->TotalClaimedDays() + 1,
      [=](int day) {
        // Day 1 is index 0: an input of 3 stores 2, while 0 or less stores 0.
        days->SetRewardIndex(std::max(0, day - 1), utcNow);
        finish();
      },
      nextDay);
  screen.Button("Set current reward claimable", [=] {
    days->SetCurrentRewardClaimable(utcNow);
    finish();
  });
  screen.Separator(10);
  Ptr<DailyRewardsService> service;
  // The test button needs the scene's service, so the rest of the screen is left out without it.
  if (!ServiceLocator::TryGetSceneService(service)) {
    screen.Label("To test notifications please go to the home scene.");
    return;
  }
  screen.Label("Schedules a notification in 10 seconds. Please close the app to see notification.");
  screen.Button("Test notification now", [service] {
    const auto scheduler = LocalNotificationManager::Instance()->Scheduler;
    service->IsLastDay() ? scheduler->ScheduleDailyLastDayRewardsNotificationsNow() : scheduler->ScheduleDailyRewardsNotificationsNow();
    Debugger::TryClose();
  });
}

}  // namespace game
