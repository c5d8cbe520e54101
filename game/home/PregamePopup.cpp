/*
 * Prepares a level start: shows the level's number and difficulty, lets the player pick boosters
 * and hands the play button to the action in the screen's parameters. Opening first gives a free
 * booster if a tutorial is due, then refreshes texts, difficulty and boosters, and the tutorial
 * starts once the animation is over. Each booster view passes its choice straight to
 * BoostersService, so nothing has to be collected on play. Buying more closes the popup, and it is
 * opened again afterwards with the same parameters.
 */
#include "game/home/PregamePopup.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/home/PregamePopupTutorials.h"
#include "game/levels/HardLevelService.h"
#include "game/liveops/LevelRaceService.h"
#include "game/meta/BoostersService.h"
#include "game/player/GameData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

class StoreScreen;

// The event carries the enumerator's own name, so renaming one changes what the analytics receive.
void PregameAnalytics::SendPlayPressed(PregameSourceType source) {
  LogChannels::Debug.LogTimedDebug("[PregameAnalytics] SendPlayPressed: " + EnumName(source));
  Brindle::TrackCustomEvent("play_pressed", {{"pregame_source_type", EnumName(source)}});
}

static BoostersService& Boosters() { return *ServiceLocator::Global()->Get<BoostersService>(); }

// ---- A booster

void PregameBoosterUIView::Describe(Fields& f) {
  f(NAMED(m_selectButton))(NAMED(m_icon))(NAMED(m_background))(NAMED(m_amountText))(NAMED(m_unlockLevelText))(NAMED(m_lock))(NAMED(m_plus));
  f(NAMED(m_selectedMarker));
}

// The amount has to be stored before Apply, which writes it into the text.
void PregameBoosterUIView::Init(BoosterType type, int amount) {
  m_type = type;
  m_amount = amount;
  Apply(Boosters().ResolvePregameBoosterState(type));
}

// Makes the state visible and tells the service about it. Selected and Free select the booster and
// Unselected deselects it, while Locked and Plus leave the service's choice alone.
void PregameBoosterUIView::Apply(PregameBoosterState state) {
  using enum PregameBoosterState;
  m_state = state;
  BoostersService& boosters = Boosters();
  const bool isChosen = state == Selected || state == Free;
  if (isChosen || state == Unselected) boosters.SelectPregameBooster(m_type, isChosen);
  const auto texts = ServiceLocator::Global()->Get<LocalizationService>();
  m_icon->sprite = boosters.GetBoosterIcon(m_type);
  m_icon->color = state == Locked ? Color(1, 1, 1, 0.45f) : Color(1, 1, 1, 1);
  m_lock->SetActive(state == Locked);
  m_plus->SetActive(state == Plus);
  m_selectedMarker->SetActive(isChosen);
  m_background->sprite =
      isChosen ? boosters.BoostersData().SelectedItemBackgroundSliced : boosters.BoostersData().NormalItemBackgroundSliced;
  m_amountText->object->SetActive(state != Locked);
  // A free booster shows the word instead of a number; otherwise an amount of 3 reads "x3".
  m_amountText->text = state == Free ? texts->GetTranslation(TextKeys::Free) : "x" + std::to_string(m_amount);
  m_unlockLevelText->object->SetActive(state == Locked);
  m_unlockLevelText->text =
      texts->GetTranslation(TextKeys::RequiredLevel, std::to_string(BoostersService::Config()->PregameBoosterUnlockStage(m_type)));
  // A free booster can't be tapped, so the player can't deselect the gift.
  m_selectButton->interactable = state != Locked && state != Free;
}

// A tap switches between Selected and Unselected, and on Plus it leads to buying. OnBuyMoreOpen is
// raised first, so the popup is told to close before the buying popup is asked for.
void PregameBoosterUIView::OnSelected() {
  using enum PregameBoosterState;
  if (m_state == Unselected) return Apply(Selected);
  if (m_state == Selected) return Apply(Unselected);
  if (m_state != Plus) return;
  Log::Write(LogType::Log, "PregameBoosterUIView - OnSelected - Plus!");
  OnBuyMoreOpen.Raise(*this);
  Boosters().ShowBuyMorePreGameBoosterPopup(m_type, [self = Ref<PregameBoosterUIView>(this)] {
    // The view may be destroyed while the player is buying, so the callback checks its reference
    // before using it.
    if (self) self->OnBuyMoreClose.Raise(*self);
  });
}

void PregameBoostersWidget::Describe(Fields& f) { f(NAMED(m_boostersParent))(NAMED(m_boosterViewTemplate)); }

void PregameBoostersWidget::InitializeWithCurrentBoosters() {
  // Hides all views first, so a type that has left the configuration doesn't stay on screen.
  for (const auto& [type, view] : m_boosterViewsByType) view->object->SetActive(false);
  for (const BoosterType type : BoostersService::Config()->PregameBoosterTypes()) {
    // A reference into the map: the new view is stored by the assignment below, and later calls
    // find it and only refresh it. That also keeps the two listeners from being added again.
    Ref<PregameBoosterUIView>& view = m_boosterViewsByType[type];
    if (!view) {
      view = Instantiate(m_boosterViewTemplate, {.parent = m_boostersParent})->Get<PregameBoosterUIView>();
      view->OnBuyMoreOpen.Add(this, [this](PregameBoosterUIView& one) { OnBuyMoreOpen.Raise(one.Type()); });
      view->OnBuyMoreClose.Add(this, [this](PregameBoosterUIView& one) { OnBuyMoreClose.Raise(one.Type()); });
    }
    view->object->SetActive(true);
    view->Init(type, Boosters().GetBoosterQuantity(type));
  }
}

// Uses find, because operator[] would leave an empty entry for an unknown type, and the hiding
// loop above would then call through a null view.
Ref<PregameBoosterUIView> PregameBoostersWidget::GetBoosterView(BoosterType type) const {
  const auto found = m_boosterViewsByType.find(type);
  return found == m_boosterViewsByType.end() ? Ref<PregameBoosterUIView>() : found->second;
}

// ---- The popup

void PregamePopup::Describe(Fields& f) {
  f(NAMED(m_titleText))(NAMED(m_difficultyText))(NAMED(m_boosterPromptText))(NAMED(m_boostersWidget))(NAMED(m_tutorial));
  f(NAMED(m_playButton))(NAMED(m_hardLevelDecorations))(NAMED(m_awning))(NAMED(m_playImage))(NAMED(m_normalAwning))(NAMED(m_hardAwning));
  f(NAMED(m_playLabel))(NAMED(m_normalOutline))(NAMED(m_hardOutline))(NAMED(m_normalPlay))(NAMED(m_hardPlay));
  f(NAMED(m_featuresContainer));
  UIPopupOf::Describe(f);
}

void PregamePopup::OnInitialize() {
  if (!m_boostersWidget) return;
  m_boostersWidget->OnBuyMoreOpen.Add(this, [this](BoosterType type) { OnBuyMoreOpen(type); });
  m_boostersWidget->OnBuyMoreClose.Add(this, [this](BoosterType type) { OnBuyMoreClose(type); });
}

// The one-argument SetDifficulty is the step that subclasses replace. It is skipped when the scene
// has no HardLevelService, and the look then stays as it was.
void PregamePopup::OnRefresh() {
  UpdateTexts();
  Ptr<HardLevelService> levels;
  if (ServiceLocator::TryGetSceneService(levels)) SetDifficulty(levels->GetCurrentLevelDifficulty());
  UpdatePreGameBoosters();
}

void PregamePopup::UpdateTexts() {
  // The index counts from zero, so index 0 is shown as level 1.
  m_titleText->Show("TXT_LEVEL_X", {NumberFormattingUtils::FormatNumber(GameData::CurrentLevelIndex() + 1, 0, false)});
}

void PregamePopup::SetDifficulty(LevelDifficulty difficulty) {
  Ptr<HardLevelService> levels;
  if (ServiceLocator::TryGetSceneService(levels)) SetDifficulty(difficulty, *levels->Settings());
}

// Sets both looks in full, decorations included, so a popup that showed a hard level turns back to
// normal on the next refresh.
void PregamePopup::SetDifficulty(LevelDifficulty difficulty, const HardLevelsServiceSettings& look) {
  const bool isHard = IsHard(difficulty);
  m_difficultyText->Show(difficulty == LevelDifficulty::Hard ? "TXT_PREGAME_DIFFICULTY_HARD" : "TXT_PREGAME_DIFFICULTY_SUPER_HARD");
  if (m_boosterPromptText) m_boosterPromptText->color = isHard ? look._levelTextHardColor : look._levelTextNormalColor;
  m_awning->sprite = isHard ? m_hardAwning : m_normalAwning;
  m_playImage->sprite = isHard ? m_hardPlay : m_normalPlay;
  m_playLabel->outlineColor = isHard ? m_hardOutline : m_normalOutline;
  for (const Ref<SceneObject>& decoration : m_hardLevelDecorations) decoration->SetActive(isHard);
}

void PregamePopup::UpdatePreGameBoosters() {
  if (!m_boostersWidget) return;
  m_boostersWidget->InitializeWithCurrentBoosters();
  // Comes after the boosters, so that their views exist when the tutorial gets the widget.
  if (m_tutorial) m_tutorial->Setup(m_boostersWidget);
}

// Returns None when no tutorial is due, and then nothing is given.
BoosterType PregamePopup::GiveFreePregameBoosterIfNeeded() {
  const BoosterType type = Boosters().PregameBoosterTutorialToBeShown();
  if (type != BoosterType::None) Boosters().GiveFreePreGameBooster(type);
  return type;
}

void PregamePopup::OnOpenPreAnimation() {
  // The gift comes before OnRefresh, so the booster views work out their state with it already
  // given. The type is kept for the tutorial after the animation.
  m_tutorialFreeBooster = GiveFreePregameBoosterIfNeeded();
  OnRefresh();
  ShowLevelRace();
  CurrencyBarUIService::BringToFront(ResourceType::EnergyGameplay, this);
}

void PregamePopup::ShowLevelRace() {
  if (!m_featuresContainer) return;
  // Removes the widget of an earlier opening; without this a reopened popup would collect one more
  // each time.
  for (const Ref<Transform>& old : m_featuresContainer->Children()) Destroy(old->object);
  Guard("the level race before a match", [&] {
    Ptr<LevelRaceService> race;
    if (!ServiceLocator::TryGetSceneService(race)) return;
    if (const Ref<SceneObject> widget = race->GetPregameWidget()) Instantiate(widget, {.parent = m_featuresContainer});
  });
}

void PregamePopup::OnOpenPostAnimation() {
  if (m_tutorial) m_tutorial->ShowTutorialsIfNeeded(m_tutorialFreeBooster);
}

// Undoes the BringToFront from the opening, with the same popup as its key.
void PregamePopup::OnClosePostAnimation() { CurrencyBarUIService::ReturnToBack(this); }

// The press is tracked before the action runs. The action may be empty, and then the press is only
// tracked.
void PregamePopup::OnPlayClick() {
  using enum PregameAnalytics::PregameSourceType;
  const bool isFromMap4X = AnalyticsController::GameStartLocation == AnalyticsController::GameStartLocations::Map4X;
  PregameAnalytics::SendPlayPressed(isFromMap4X ? map_4x : saga_map);
  if (ScreenParams().OnContinueAction) ScreenParams().OnContinueAction();
}

void PregamePopup::OnBuyMoreOpen(BoosterType) { Close(); }
void PregamePopup::OnBuyMoreClose(BoosterType) {
  const auto ui = ServiceLocator::Global()->Get<UIService>();
  if (ui->IsScreenOpen<StoreScreen>()) return;  // he was led there for more
  // GetType gives the actual class, so a win streak or attack popup comes back as itself and not
  // as the plain one.
  Start(ui->OpenScreenAndWaitForCloseAsync(GetType(), UIService::With(ScreenParams()), UILayer::Popups));
}

void PregamePopup_WinStreakBonus::Describe(Fields& f) {
  f(NAMED(m_streak));
  PregamePopup::Describe(f);
}

// The base paints the usual look first, then the streak widget gets the difficulty. Its callback
// goes through OnPlayClick, so a start from the widget is tracked like one from the play button.
void PregamePopup_WinStreakBonus::SetDifficulty(LevelDifficulty difficulty) {
  PregamePopup::SetDifficulty(difficulty);
  const bool isHard = IsHard(difficulty);
  if (m_streak) m_streak->SetupWidgetForCurrentStepAndLevel(isHard, [this] { OnPlayClick(); });
}

}  // namespace game
