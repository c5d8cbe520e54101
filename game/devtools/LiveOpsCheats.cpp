/*
 * Fills four foldouts of the cheat panel with buttons, toggles and labels for timed events and
 * notifications. Each press goes to a service, scheduler or data controller, and many then refresh
 * the page so that it shows the outcome. The hole escape and level race foldouts show only a
 * message when their feature isn't active. The callbacks outlive OnSetup, so they copy the
 * pointers they need but hold the page by reference, and several look their service up again at
 * the press because it may have gone since.
 */
#include "game/devtools/LiveOpsCheats.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "engine/ui/Image.h"
#include "game/core/ServiceLocator.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/LiveLabel.h"
#include "game/devtools/LocalNotificationsDebugWidget.h"
#include "game/liveops/HoleEscapeDebugScreen.h"
#include "game/liveops/HoleEscapeEventInstance.h"
#include "game/liveops/HoleEscapePopups.h"
#include "game/liveops/LevelRaceConfigs.h"
#include "game/liveops/LevelRaceService.h"
#include "game/liveops/LiveOpsEventPopup.h"
#include "game/liveops/LiveOpsEventScheduler.h"
#include "game/liveops/WeeklyEventsController.h"
#include "game/player/GameData.h"
#include "game/publisher/LocalNotificationManager.h"
#include "game/system/ABTestLoader.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

// ---- Hole escape

static std::string FormatTimer(Duration time) {
  using Utils = TimeFormattingUtils;
  // Dashes stand for a duration of exactly zero, rather than a row of zeros.
  if (time == Duration()) return "--:--:--";
  return Utils::FormatTime(time.Seconds(), Utils::Format::DigitsPadWithZeros, 3, Utils::Precision::Years, false, 0,
                           Utils::Precision::Minutes);
}

void CheatDebugPanelFoldout_HoleEscape::OnSetup(debugger::Screen& screen) {
  const auto service = ServiceLocator::FindGlobal<HoleEscapeService>();
  if (!service) return void(screen.Label("HoleEscapeService not registered. Please check the service installer."));
  // One active event is enough to go on. Inactive events beside it are then listed too, but get no
  // buttons that change them.
  bool isAnyActive = false;
  for (const auto& [id, event] : service->Events) isAnyActive |= event->Config->IsActive;
  if (!isAnyActive) return void(screen.Label(NotInCohort));
  bool isFirst = true;
  for (const auto& [id, event] : service->Events) {
    // True from the second event on, so the separators stand between events and not above the
    // first.
    if (!std::exchange(isFirst, false)) {
      screen.Separator(10);
      screen.Space(30);
      screen.Separator(10);
    }
    AddStatus(screen, event);
    if (event->Config->IsActive) AddButtons(screen, event);
  }
}

void CheatDebugPanelFoldout_HoleEscape::AddStatus(debugger::Screen& screen, Ref<HoleEscapeEventInstance> event) {
  // Turns a function that opens a screen into a button callback. The debugger is closed after the
  // opening so that it doesn't cover the new screen.
  const auto open = [event](auto openScreen) {
    return [=] {
      openScreen(*ServiceLocator::Global()->Get<UIService>(), HoleEscapeParams(event));
      Debugger::TryClose();
    };
  };
  AddLiveLabel(screen, "Instance ", [event] { return event->Config->Id; });
  if (event->Config->IsActive) {
    const auto show = [](UIService& ui, HoleEscapeParams params) { ui.OpenScreen<HoleEscapeDebugScreen>(params, UILayer::Popups); };
    screen.Button("Open Debug Screen", open(show))->Button()->Get<Image>()->color = {0.8f, 0.65f, 0.9f, 1};
    screen.Toggle("Toggle UI debug panels", event->DebugModule().ShowUIDebugPanels(),
                  [event](bool isOn) { event->DebugModule().SetShowUIDebugPanels(isOn); });
  }
  screen.Space(10);
  AddLiveLabel(screen, "State", [event] { return EnumName(event->State()); });
  AddLiveLabel(screen, "Challenge Index", [event] { return Format("{0}", event->DEBUG_GetCurrentChallengeIndex()); });
  AddLiveLabel(screen, "Progress", [event] {
    // The run data is fetched once per refresh, so both numbers come from the same state.
    const HoleEscapeRuntimeData run = event->RuntimeData();
    return Format("{0}/{1}", run.CurrentLevel.LevelIndex, run.TotalLevelsCount);
  });
  AddLiveLabel(screen, "Surviving Players", [event] {
    const HoleEscapeRuntimeData run = event->RuntimeData();
    return Format("{0}/{1}", run.CurrentLevel.SurvivingPlayersCount, run.TotalPlayersCount);
  });
  // Counts the profiles in the current level, which is a separate figure from the survivors above.
  AddLiveLabel(screen, "Displayed Players",
               [event] { return Format("{0}", int(event->RuntimeData().CurrentLevel.OtherPlayerProfiles.size())); });
  AddLiveLabel(screen, "Player Lost?", [event] { return Format("{0}", event->RuntimeData().PlayerLost); });
  screen.Space(10);
  AddLiveLabel(screen, "Start Time", [event] { return event->GetStartDate().ToLocal().Text("G", Culture::Current()); });
  AddLiveLabel(screen, "End Time", [event] { return event->GetEndDate().ToLocal().Text("G", Culture::Current()); });
  AddLiveLabel(screen, "Remaining Time", [event] { return FormatTimer(event->GetRemainingTime()); });
  AddLiveLabel(screen, "Remaining Cooldown", [event] { return FormatTimer(event->GetRemainingCooldownTime()); });
  screen.Space(10);
}

void CheatDebugPanelFoldout_HoleEscape::AddButtons(debugger::Screen& screen, Ref<HoleEscapeEventInstance> event) {
  // Wraps each action so that the page refreshes after it. The row is taken by value since its
  // actions are replaced, and the new lambda copies the old action before it takes its place.
  const auto add = [&screen](ButtonsRow buttons) {
    for (auto& [caption, action] : buttons)
      action = [&screen, action] {
        action();
        screen.RefreshWidgets();
      };
    return AddButtonsRow(screen, buttons);
  };
  screen.Label("Levels and challenges can be won or lost while the state is Running");
  add({{"Advance to Last Level", [event] { event->DEBUG_AdvanceToLastLevel(); }}});
  const auto level = add({{"<color=#CC0000>Lose Level</color>", [event] { event->DEBUG_SimulateGameFinished(false); }},
                          {"<color=#0CA600>Win Level</color>", [event] { event->DEBUG_SimulateGameFinished(true); }}});
  for (const Ref<Button>& button : level->object->GetAllBelow<Button>()) button->Get<Image>()->color = {1, 1, 1, 1};  // to be readable
  add({{"Lose Challenge", [event] { event->DEBUG_LoseChallenge(); }}, {"Win Challenge", [event] { event->DEBUG_WinChallenge(); }}});
  // The caption and the call state the same times separately: 5 seconds until the end, and 60
  // seconds for the restart in 1min. Change them together.
  add({{Format("End event in {0}s\n<size=50%>(restarts in 1min)</size>", 5), [event] { event->DEBUG_EndInstance(5, 60); }},
       {"Clear Start/End Overrides", [event] { event->DEBUG_ClearStartAndEndOverrides(); }},
       {"Restart challenge", [event] { event->DEBUG_RestartMilestone(false); }},
       {"Restart from first challenge", [event] { event->DEBUG_RestartInstance(); }}});
  add({{"Skip Cooldown Timer", [event] { event->DEBUG_SkipCooldown(); }}});
  // The setter is a static function and isn't told which event the toggle belongs to, while the
  // starting value is read from this event.
  screen.Toggle("Tutorial Seen?", event->IsTutorialCompleted(), HoleEscapeEventInstance::SetTutorialCompleted);
  screen.Button("Open Matchmaking Popup", [event] {
    ServiceLocator::Global()->Get<UIService>()->OpenScreen<HoleEscapeMatchmakingPopup>(HoleEscapeParams(event), UILayer::Popups);
    Debugger::TryClose();
  });
}

// ---- Level race

static void RefreshRace(debugger::Screen& screen) {
  // Away from home there is no race to refresh, and only the page is brought up to date.
  if (const auto race = LevelRaceService::AtHome()) race->Refresh(true);
  screen.RefreshWidgets();
}

// Each call makes a new controller, so OnSetup and AddBots work with separate ones. Neither is the
// running race itself, which is why edits are followed by RefreshRace.
static Ptr<LevelRaceDataController> RaceData() { return Make<LevelRaceDataController>(TimeServiceStaticProvider::TimeService()); }

static void AddFlag(debugger::Screen& screen, const char* title, const char* key) {
  // Passed twice below, as a value for the start and as a function for later refreshes. Any number
  // above zero counts as on, while the toggle writes 1 or 0.
  const auto isOn = [key] { return Preferences::GetInt(key) > 0; };
  screen.Toggle(
      title, isOn(), [key](bool on) { Preferences::Set(key, int(on)); }, isOn);
}

void CheatDebugPanelFoldout_LevelRace::OnSetup(debugger::Screen& screen) {
  if (!ABTestLoader::GetRemoteConfig<LevelRaceConfig>()->IsActive) return void(screen.Label(NotInCohort));
  const Ptr<LevelRaceDataController> data = RaceData();
  // Made empty and above the buttons, as a place for messages from finishLevel.
  const Ref<debugger::DebugTextPair> error = screen.Label("");
  error->SetStyle({1, 0, 0, 1}, false);
  const auto finishLevel = [error, &screen](bool won) {
    // Looked up at each press, because the player can leave the home screen while the page exists.
    const auto race = LevelRaceService::AtHome();
    if (!race) return error->SetLabel("This service is not available -- are you in the home screen?");
    try {
      race->OnLevelFinished(won);
    } catch (const std::exception& problem) {
      // The message is shown instead of passing the exception on to the debugger, and the refresh
      // below still runs.
      error->SetLabel(problem.what());
    }
    RefreshRace(screen);
  };
  screen.Button("Simulate level won", [=] { finishLevel(true); });
  screen.Button("Simulate level failed", [=] { finishLevel(false); });
  // Both functions are copied into the callbacks, so they stay valid after OnSetup returns. The
  // getter supplies the number at the start and again at each refresh.
  const auto addNumber = [&screen](const char* title, std::function<int()> get, std::function<void(int)> set) {
    const auto submit = [set, &screen](int value) {
      set(value);
      RefreshRace(screen);
    };
    screen.ButtonWithIntegerInput(title, get(), submit, [get] { return std::to_string(get()); });
  };
  addNumber(
      "Set progress", [data] { return data->CurrentProgress(); }, [data](int value) { data->SetCurrentProgress(value); });
  // Stages are shown from 1 but kept from 0: index 2 appears as 3, and entering 3 sets 2. Entering
  // 0 or less gives index 0; there is no upper limit here.
  addNumber(
      "Set stage", [data] { return data->StageIndex() + 1; }, [data](int value) { data->SetStage(std::max(0, value - 1)); });
  screen.Button("End in 30 seconds", [data, &screen] {
    // The end is counted from the time service's UTC clock, not from the device's local time.
    data->SetEndDate(TimeServiceStaticProvider::TimeService()->CurrentDateTimeUtc() + Duration::FromSeconds(30));
    RefreshRace(screen);
  });
  AddFlag(screen, "Seen tutorial", "levelrace_seen_tutorial_popup");
  AddFlag(screen, "Seen feature first time", "levelrace_seen_feature");
  // Whether the button or the label appears is settled at setup. The button checks for the race
  // again, since it may be pressed after leaving home.
  if (LevelRaceService::AtHome())
    screen.Button("Reset to first stage", [&screen] {
      if (const auto race = LevelRaceService::AtHome()) race->Reset();
      screen.RefreshWidgets();
    });
  else
    screen.Label("To reset, go to the home screen");
  AddBots(screen);
  AddNotifications(screen);
  screen.Label("Resets");
  // Works on the stored data instead of the race, so unlike the reset above it is offered away
  // from home too.
  screen.Button("Reset current stage", [data, &screen] {
    data->Reset();
    RefreshRace(screen);
  });
  screen.Button("Clear all data", [data, &screen] {
    data->ClearAll();
    RefreshRace(screen);
  });
}

void CheatDebugPanelFoldout_LevelRace::AddBots(debugger::Screen& screen) {
  const Ptr<LevelRaceDataController> data = RaceData();
  // The number of rows is fixed here, while the list of bots can change later.
  const int count = int(data->BotsProgress().size());
  if (!count) return void(screen.Label("No bots are available as there's no active race."));
  screen.Label("Bot cheats");
  screen.Label("Note; these bots will reset back when finishing a level. Keep that in mind :)");
  for (int i = 0; i < count; ++i) {
    // Guards the index at each use. If 4 rows were made and 2 bots are left, rows 2 and 3 show
    // "REFRESH!" and setting them only refreshes the race and the page.
    const auto isThere = [data, i] { return i < int(data->BotsProgress().size()); };
    const auto set = [=, &screen](int level) {
      if (isThere()) data->ForceBotProgress(i, level);
      RefreshRace(screen);
    };
    screen.ButtonWithIntegerInput(Format("Set bot {0} progress", i), data->BotsProgress()[i].CurrentLevel, set,
                                  [=] { return isThere() ? std::to_string(data->BotsProgress()[i].CurrentLevel) : "REFRESH!"; });
  }
}

void CheatDebugPanelFoldout_LevelRace::AddNotifications(debugger::Screen& screen) {
  screen.Label("Notifications");
  // Both buttons do nothing if no race is found, which is the case away from home.
  screen.Button("Simulate \"1h left\" notification (in 1 min)", [] {
    if (const auto race = LevelRaceService::AtHome()) race->DEBUG_ScheduleOneHourLeftNotification(2);
  });
  screen.Button("Simulate \"Bot Catch Up\" notification (in 1 min)", [] {
    if (const auto race = LevelRaceService::AtHome()) race->DEBUG_ScheduleBotCatchUpNotification();
  });
}

// ---- Tournaments

static void EvaluateVisibility() {  // of their buttons, which are at home
  // The controller may be absent from the current scene, and then there is nothing to update.
  if (const auto events = FindFirst<WeeklyEventsController>()) events->EvaluateVisibility();
}

void CheatDebugPanelFoldout_LiveOps::OnSetup(debugger::Screen& screen) {
  // Fetched at each press, so no button holds on to a scheduler from the time of setup.
  const auto scheduler = [] { return LiveOpsEventScheduler::Instance(); };
  screen.Button("Remove All Events", [=] { scheduler()->ResetPersistedData(); });
  screen.Button("Win All Events", [=] { scheduler()->DebugWinAllEvents(); });
  screen.Button("Schedule all events notifications", [=] { scheduler()->DebugScheduleAllEventNotifications(); });
  screen.Button("Mark all events as Unseen", [] {
    // The events change first, so that the visibility is worked out from their new state.
    GameData::MarkAllEventsAsUnseen();
    EvaluateVisibility();
  });
  screen.Button("Clear all events", [=] {
    scheduler()->ResetEvents();
    EvaluateVisibility();
  });
  screen.Button("Reset all events tutorial", LiveOpsEventTutorial::DEBUG_ResetTutorialForAllEvents);
  screen.CreateRadioGroup();
  constexpr const char* Days[] = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};
  // The controller gets days counted from Sunday as 0: Monday has i = 0 and gives 1, Saturday
  // gives 6, and Sunday has i = 6 and gives 7 % 7 = 0.
  for (int i = 0; i < 7; ++i)
    screen.RadioButton(Days[i], [day = (i + 1) % 7](bool isOn) {
      // The callback also runs for a button that is switched off, and that one must not change the
      // day.
      const auto events = isOn ? FindFirst<WeeklyEventsController>() : nullptr;
      if (events) events->DebugChangeDayOfWeek(day);
    });
  screen.ResetRadioGroups(false);
  screen.CloseRadioGroup();
}

// ---- Notifications

void CheatDebugPanelFoldout_LocalNotifications::OnSetup(debugger::Screen& screen) {
  const auto manager = [] { return LocalNotificationManager::Instance(); };
  // The request is a task that can take several frames, so it is started here and the press
  // doesn't wait for it.
  screen.Button("Request notifications permission", [=] { Start(manager()->RequestPermissionAndSchedule(true)); });
  screen.Button("Schedule all notifications", [=] { manager()->DEBUG_ScheduleAllNotifications(); });
  screen.Button("Test notification after 5 seconds", [=] {
    manager()->ScheduleNotification(NotificationType::Test, Duration::FromSeconds(5), "test",
                                    "This is a test notification after 5 seconds");
  });
  InstantiateCustomWidget<LocalNotificationsDebugWidget>(screen, CheatDebugPanel::Settings()->LocalNotificationsDebugWidgetTemplate);
}

}  // namespace game
