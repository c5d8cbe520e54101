/*
 * Fills the progress, offers and tutorials sections of the debug panel. Their buttons and toggles
 * change game state through GameData's static functions or through services from the
 * ServiceLocator. After a forced level the open panel and the home screen are refreshed, so that
 * both show the new state. GameData counts levels from 0 and the panel shows them from 1, with the
 * conversion done at the edge of the screen. Snapshots are shared from and deleted in one common
 * folder.
 */
#include "game/devtools/ProgressCheats.h"

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/CheatDebugPanelFoldout_Tutorial.h"
#include "game/devtools/PersistencySnapshot.h"
#include "game/economy/BoosterType.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/PremiumOfferService.h"
#include "game/hud/GoalReminderService.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/StageData.h"
#include "game/match/StageProgressionController.h"
#include "game/meta/BiomesService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProfileService.h"
#include "game/publisher/NativeShareService.h"
#include "game/publisher/SupportUtils.h"
#include "game/ui/UIService.h"

namespace game {

// Stays an incomplete type here, which is enough for TypeOf to name it when the popup is opened.
class LevelDataDebugPopup;

// ---- Progress

static Task<> EraseAllDataAndQuit() {
  Destroy(PlayerData::Instance()->object);  // it would store itself again
  // The wiping starts only after this wait, so whatever the destroyed object still stores in the
  // meantime is wiped too.
  co_await NextFrame();
  // Sent while the services are still running, so that listeners can clear their own data before
  // the app quits.
  ServiceLocator::Global()->Get<SignalService>()->DispatchSignal<ClearAllPersistentDataSignal>();
  GameData::EraseData();
  Preferences::DeleteAll();
  Application::Quit();
}

// Shared by the share and delete buttons. If they used different folders, stored snapshots would
// never be found for deletion.
static std::filesystem::path SnapshotFolder() { return Files::Data() / "snapshots"; }

// Takes a snapshot, writes it to a file and hands that file to the native share service. The file
// isn't removed afterwards, which is what the delete button is for.
static void ShareSnapshot() {
  const PersistencySnapshotData data = PersistencySnapshotUtil::CreateSnapshot();
  // The tripled braces print a literal brace around each count: 12 game entries, 3 engine entries
  // and a save file of 2048 bytes give "{12}, {3}, 2048". Without a save file the last number is
  // 0.
  LogChannels::Debug.LogDebug(Format("[0] Snapshot data: {{{0}}}, {{{1}}}, {2}", data.userDefList.size(), data.engineDefList.size(),
                                     data.saveFileData.value_or("").size()));
  const auto [success, path] = PersistencySnapshotUtil::CreateSnapshotFileFromData(data, SnapshotFolder());
  LogChannels::Debug.LogDebug(Format("[1] Snapshot file created at: {0}, success={1}", path.string(), success));
  if (!success) return;
  const auto [subject, body] = SupportUtils::GetDefaultSupportEmailSubjectAndBody(false);
  Start(ServiceLocator::Global()->Get<NativeShareService>()->ShareFiles({{path.string()}}, body, subject));
  LogChannels::Debug.LogDebug("[2] Snapshot file share invoked");
}

// The level must be set before UpdateCurrentStage, so that the stage is worked out from the new
// level, and the home screen is refreshed last to show the result.
void CheatDebugPanelFoldout_Progress::ForceCurrentLevel(int level) {
  GameData::ForceLevel(level);
  ServiceLocator::Global()->Get<LevelsService>()->UpdateCurrentStage();
  CheatDebugPanel::TryRefreshHomeScreenUI();
}

// Adds a label and a number field for one list of levels. Both functions work from 0 and the field
// from 1: a count of 4 is shown as 5, and entering 5 calls force(4). The callback holds the screen
// by reference, so the screen has to outlive its widgets.
static void AddRegistry(debugger::Screen& screen, const std::string& title, const std::string& name, const std::string& button,
                        int (*count)(), void (*force)(int)) {
  screen.Label(title, name);
  screen.ButtonWithIntegerInput(
      button, count() + 1,
      [&screen, force](int number) {
        force(number - 1);
        screen.RefreshWidgets();
        CheatDebugPanel::TryRefreshHomeScreenUI();
      },
      [count] { return std::to_string(count() + 1); });
}

void CheatDebugPanelFoldout_Progress::OnSetup(debugger::Screen& screen) {
  const auto levels = ServiceLocator::Global()->Get<LevelsService>();
  screen.Label("Actions:");
  screen.Button("Erase all data & kill app", [] { Start(EraseAllDataAndQuit()); });
  screen.Button("Share snapshot data", &ShareSnapshot);
  screen.Button("Delete stored snapshots", [] {
    const int count = PersistencySnapshotUtil::DeleteSnapshots(SnapshotFolder());
    LogChannels::Debug.LogDebug(Format("Deleted {0} stored snapshot files.", count));
  });
  screen.Label(
      "NOTE: we count from 1. Forcing levels changes Ftue, Main list and End game levels accordingly to ensure immediate playability.");
  // Without FTUE levels there is nothing to force, so a note takes the place of the number field.
  if (levels->FTUE_LevelsCount() < 1)
    screen.Label("No FTUE is configured. Can't force FTUE, please load different AB.");
  else
    AddRegistry(screen, "FTUE registry:", levels->FTUE_RegistryName(), "Force FTUE level", &GameData::FTUEGameCount, &GameData::ForceFTUE);
  AddRegistry(screen, "Main registry:", levels->MainList_RegistryName(), "Force Main list level", &GameData::MainListGameCount,
              &GameData::ForceMainList);
  AddRegistry(screen, "End Game registry:", levels->EndGame_RegistryName(), "Force End Game list level", &GameData::EndGameCount,
              &GameData::ForceEndGameList);
  // Makes a click handler for a step up or down. The current index is read at the click, not at
  // setup, so repeated clicks keep moving: from index 4, "Next level" forces 5 and then 6.
  const auto step = [&screen](int by) {
    return [&screen, by] {
      ForceCurrentLevel(GameData::CurrentLevelIndex() + by);
      screen.RefreshWidgets();
    };
  };
  AddButtonsRow(screen, {{"Previous level", step(-1)}, {"Next level", step(1)}});
  // Unlike "Next level", this doesn't call ForceLevel. It passes the level data straight to the
  // MapManager, and the current level index isn't changed here.
  screen.Button("Try the next level in one match, without progress", [] {
    const int next = GameData::CurrentLevelIndex() + 1;
    MapManager::Instance()->PrepareLevel(ServiceLocator::Global()->Get<LevelsService>()->GetLevelData(next), true);
  });
  screen.Button("Show current level data", [] {
    Debugger::TryClose();
    ServiceLocator::Global()->Get<UIService>()->OpenScreen(TypeOf<LevelDataDebugPopup>(), UILayer::Popups);
  });

  // The label gets a function instead of a finished text, so a refresh can show the present value.
  // The number in first is added for display: with 1, index 0 reads as "1", while the plain totals
  // use 0. The inner function copies count and first because it outlives this helper.
  const auto live = [&screen](const char* title, int (*count)(), int first = 0) {
    screen.Label(title, [count, first] { return std::to_string(count() + first); });
  };
  const auto liveFlag = [&screen](const char* title, bool (*flag)()) {
    screen.Label(title, [flag] { return std::string(flag() ? "True" : "False"); });
  };
  screen.Label("Game Data:");
  live("Total Games Played:", &GameData::GameCount);
  live("Session count:", &GameData::SessionCount);
  live("Current level:", &GameData::CurrentLevelIndex, 1);
  screen.Space(10);
  live("FTUE levels played:", &GameData::FTUEGameCount, 1);
  liveFlag("is FTUE completed:", &GameData::IsFTUECompleted);
  screen.Space(10);
  live("Main levels played:", &GameData::MainListGameCount, 1);
  liveFlag("is Main completed:", &GameData::IsMainListCompleted);
  screen.Space(10);
  live("Game loop levels played:", &GameData::EndGameCount, 1);
}

// ---- Offers

void CheatDebugPanelFoldout_Offers::OnSetup(debugger::Screen& screen) {
  screen.Label("Premium Offer (Chrome Promotion)");
  const auto title = [] { return std::string("Force Show: ") + (PremiumOfferService::DEBUG_ForceShowOffer ? "ON" : "OFF"); };
  // Created with an empty callback, because the real handler changes the button's own title and so
  // needs the button to exist first.
  const Ref<debugger::DebugButtonWithInputField> button = screen.Button(title(), {});
  button->Button()->clicked.Add(button.Get(), [button, title] {
    PremiumOfferService::DEBUG_ForceShowOffer = !PremiumOfferService::DEBUG_ForceShowOffer;
    button->SetTitle(title());
  });
}

// ---- Tutorials

static void SetBoosterTutorial(BoosterType booster, bool isOn) {
  BoosterType& forced = CheatDebugPanelFoldout_Tutorial::ForceBoosterTutorial;
  if (isOn)
    forced = booster;
  else if (forced == booster)
    forced = BoosterType::None;
}

void CheatDebugPanelFoldout_Tutorial::OnSetup(debugger::Screen& screen) {
  screen.Label("Is tutorial completed?");
  const auto offers = ServiceLocator::Global()->Get<ContinueOfferService>();
  using enum ContinueOfferService::TutorialId;
  for (const auto id : {TimeUp, Eaten})
    screen.Toggle(Format("Continue Offer: {0}", EnumName(id)), offers->IsTutorialCompleted(id),
                  [=](bool isOn) { offers->SetTutorialCompleted(id, isOn); });
  screen.Space(10);
  using enum HintType;
  for (const HintType hint : {CollectItems, EatEverything, Eat100Percent, LootCurrency})
    screen.Toggle(Format("Stage Progression Hint: {0}", EnumName(hint)), StageProgressionController::IsHintCompleted(hint),
                  [hint](bool isOn) { StageProgressionController::SetHintCompleted(hint, isOn); });
  screen.Space(10);
  // Walks the enum's own names, so a newly added goal type gets its toggle without a change here.
  // None is no real goal and is skipped.
  for (const EnumEntry& entry : EnumNames<LevelGoalType>()) {
    const LevelGoalType goal = LevelGoalType(entry.value);
    if (goal == LevelGoalType::None) continue;
    screen.Toggle(Format("Goal Reminder: {0}", entry.name), GoalReminderService::DEBUG_IsGoalTypeTutorialCompleted(goal),
                  [goal](bool isOn) { GoalReminderService::DEBUG_SetGoalTypeTutorialCompleted(goal, isOn); });
  }

  screen.Space(10);
  screen.Label("Force Pregame Tutorials?");
  // The hard level and booster choices share one radio group, although they are kept in two
  // separate static values.
  screen.CreateRadioGroup();
  screen.RadioButton("Hard Level", [](bool isOn) { ForceLevelDifficultyTutorial = isOn; })
      ->SetValueWithoutCallingCallback(ForceLevelDifficultyTutorial);
  for (const BoosterType booster : {BoosterType::Bigger, BoosterType::Sandglass})
    screen.RadioButton(EnumName(booster) + " Booster", [booster](bool isOn) { SetBoosterTutorial(booster, isOn); })
        ->SetValueWithoutCallingCallback(ForceBoosterTutorial == booster);
  screen.CloseRadioGroup();

  screen.Space(10);
  screen.Button("Reset Player Name", [] {
    // The name and its "changed" flag are both reset before Save, so that they are stored
    // together.
    const auto profile = ServiceLocator::Global()->Get<MainPlayerProfileService>();
    profile->SetName(PlayerData::DEFAULT_PLAYER_NAME);
    profile->SetNameChanged(false);
    profile->Save();
  });
  screen.Space(10);
  screen.Label("Biomes Progress Bar Tutorials");
  // Both biome buttons look up the service at the click, so building this section doesn't depend
  // on it.
  screen.Button("Reset First Biome Progress Bar Seen Tutorial",
                [] { ServiceLocator::Global()->Get<BiomesService>()->DEBUG_ResetFirstBiomeProgressBarTutorial(); });
  screen.Button("Reset First Biome Progress Bar Unlocked Tutorial",
                [] { ServiceLocator::Global()->Get<BiomesService>()->DEBUG_ResetFirstBiomeUnlockedProgressBarTutorial(); });
}

}  // namespace game
