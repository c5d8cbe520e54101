/*
 * Runs two popups for developers: one sets the game's time to a picked date, the other shows the
 * current level's data as text. Both add their click handlers when they open and remove them after
 * they have closed. The level's text is put together from three parts, the level itself, its stage
 * and its map, and can be had without opening the popup.
 */
#include "game/devtools/DebugScreens.h"

#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelGoalData.h"
#include "game/match/StageProgressionController.h"
#include "game/ui/CalendarWidget.h"
#include "game/ui/DatePickerUI.h"

namespace game {

// ---- TimersDebugScreen

void TimersDebugScreen::OnInitialize() {
  m_datePickerUI = Instantiate(m_datePickerPrefab, {.parent = m_datePickerContent});
  // Ticked at first, so saving a date closes the screen unless the developer unticks it.
  m_closeOnSaveToggle->SetValueSilently(true);
}

void TimersDebugScreen::OnOpenPreAnimation() {
  // Done at opening rather than in OnInitialize, so that the calendar starts from the time as it
  // is then.
  m_calendarWidget->Initialize(m_datePickerUI, ServiceLocator::Global()->Get<ITimeService>()->CurrentDateTimeUtc());
  m_closeButton->clicked.Add(this, [this] { Close(); });
  m_datePickerUI->DateSaved.Add(this, &TimersDebugScreen::OnDateSaved);
}

void TimersDebugScreen::OnClosePostAnimation() {
  // Removed by owner, to match the adding at opening; otherwise a screen opened twice would handle
  // one click twice.
  m_closeButton->clicked.RemoveAll(this);
  m_datePickerUI->DateSaved.RemoveAll(this);
}

void TimersDebugScreen::OnDateSaved(DateTime date) {
  // The time is changed before the box is looked at, so the date counts even if the screen stays
  // open for another try.
  ServiceLocator::Global()->Get<ITimeOffsetProvider>()->SetCheatTimeOffset(date);
  if (m_closeOnSaveToggle->Value()) Close();
}

void TimersDebugScreen::Describe(Fields& f) {
  f(NAMED(m_datePickerPrefab))(NAMED(m_calendarWidget))(NAMED(m_datePickerContent))(NAMED(m_closeButton))(NAMED(m_closeOnSaveToggle));
  UIPopup::Describe(f);
}

// ---- LevelDataDebugPopup

static Json Tell(const LevelConfig& level) {
  // Made an array from the start, so that a level without goals shows an empty list and not null.
  Json goals = Json::array();
  for (const Ptr<LevelGoalData>& goal : level.goals) goals.push_back(goal->ToString());
  // The fields are picked by hand, so a new one in LevelConfig appears only when added here. Enums
  // are written by name to be readable.
  return {{"name", level.name},
          {"goals", goals},
          {"difficulty", EnumName(level.LevelDifficulty())},
          {"duration", level.Duration()},
          {"endOfLevelType", EnumName(level.EndOfLevelType())},
          {"eatEverythingTolerance", level.EatEverythingTolerance()},
          {"restrictedFallingObjects", level.RestrictedFallingObjects()},
          {"enableBots", level.EnableBots()},
          {"botCount", level.BotCount()},
          {"biggerBotCount", level.BiggerBotCount()},
          {"botLevelCap", level.BotLevelCap()},
          {"botXPGivenModifier", level.BotXPGivenModifier()},
          {"spawnIndex", level.SpawnIndex()},
          {"spawnGroupIndex", level.SpawnGroupIndex()},
          {"mapRotation", level.MapRotation()},
          {"vehiclesCap", level.VehiclesCap()},
          {"instantPlay", level.InstantPlay()},
          {"isAttackLevel", level.IsAttackLevel()}};
}

std::string LevelDataDebugPopup::CurrentLevelText() {
  const Ref<LevelConfig> level = StageProgressionController::Instance()->CurrentLevel();
  if (!level) return "There is no level";
  const Ref<StageData> stage = level->StageData();
  const Ref<MapParameters> map = level->MapParameters();
  // A level without a stage or map keeps the heading, with null below it.
  return "LEVEL CONFIG:\n" + JsonText(Tell(*level), 2) + "\n\nSTAGE DATA:\n" + JsonText(stage ? ToJson(*stage) : Json(), 2) +
         "\n\nMAP PARAMETERS:\n" + JsonText(map ? ToJson(*map) : Json(), 2);
}

void LevelDataDebugPopup::OnOpenPreAnimation() {
  // Taken at opening: the text doesn't follow a change of level while the popup is up.
  m_text->text = CurrentLevelText();
  m_closeButton->clicked.Add(this, [this] { Close(); });
  // Copies the text on display instead of building it anew, so the clipboard holds just what was
  // read.
  m_copyButton->clicked.Add(this, [this] { Device::SetClipboard(m_text->text); });
}

void LevelDataDebugPopup::OnClosePostAnimation() {
  m_closeButton->clicked.RemoveAll(this);
  m_copyButton->clicked.RemoveAll(this);
}

void LevelDataDebugPopup::Describe(Fields& f) {
  f(NAMED(m_closeButton))(NAMED(m_copyButton))(NAMED(m_text));
  UIPopup::Describe(f);
}

}  // namespace game
