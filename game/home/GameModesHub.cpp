/*
 * Offers matches in other modes from a popup, each paid for with a video or a ticket. ShouldShow
 * decides whether the way in appears at all. The popup sets up one pill for each mode in its
 * dictionary; a pill whose payment succeeds raises PlayRequested with a finished MatchRequest, and
 * the popup closes and hands it to HomeManager. Handlers on buttons are added and removed in
 * pairs, with enabling or with focus.
 */
#include "game/home/GameModesHub.h"

#include "game/core/GameModeParameters.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/economy/RefillableResourceService.h"
#include "game/home/HomeManager.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelsService.h"
#include "game/player/GameData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

static bool IsListed(GameMode mode) {  // an unknown one gives the usual match
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  // Without a manager this is an empty Ref, and the mode counts as not listed.
  const Ref<GameModeParameters> found = modes ? modes->GetMode(mode) : Ref<GameModeParameters>();
  return found && found->Mode() == mode && found->showInPopup;
}

void GameModesHubConfig::Describe(Fields& f) { f(NAMED(Active))(NAMED(FirstLevel)); }

// The subtraction leaves the levels done past the first-time ones. With 10 of those and FirstLevel
// 1, index 10 gives 0 and hides the hub, while index 11 gives 1 and shows it. One listed mode of
// the two is enough.
bool GameModesHubConfig::ShouldShow() {
  const auto config = ABTestLoader::GetRemoteConfig<GameModesHubConfig>();
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  return config && config->Active && RVButton::IsInUse() && levels && GameData::IsFTUECompleted() &&
         GameData::CurrentLevelIndex() - levels->FTUE_LevelsCount() >= config->FirstLevel &&
         (IsListed(GameMode::BattleRoyale) || IsListed(GameMode::SpeedRun));
}

// ---- A mode

void GameModePill::Describe(Fields& f) { f(NAMED(m_titleText))(NAMED(m_descriptionText))(NAMED(m_playButton)); }

void GameModePill::InitForMode(GameMode mode) {
  m_mode = mode;
  object->SetActive(IsListed(mode));
  // A hidden pill gets no texts and no conditions. The parameters below are used unchecked because
  // IsListed has already found them.
  if (!IsListed(mode)) return;
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  const GameModeParameters& parameters = *modes->GetMode(mode);
  m_titleText->Show(parameters.title);
  // The duration is handed over as an argument, for the localized description to put in its place.
  m_descriptionText->Show(parameters.description, {TimeFormattingUtils::FormatTime(modes->GetGameModeDuration(mode),
                                                                                   TimeFormattingUtils::Format::WordsWithoutZeroValues)});
  m_playButton->RVTrackingId = "game_mode_hub_" + EnumName(mode);
  m_playButton->HandleSkipItInventoryTransactionBeforeRVCallback(true);
  // Chests cost energy, too. Whoever has none is asked before he has paid.
  m_playButton->SetupConditions([mode] { return mode != GameMode::Event || RefillableResourcePrecondition::CheckConditionsMet({}); });
}

void GameModePill::OnEnabled() { m_playButton->OnRVCompleted.Add(this, &GameModePill::OnRVCompleted); }
void GameModePill::OnDisabled() { m_playButton->OnRVCompleted.RemoveAll(this); }
// A failed or broken-off video raises nothing, and the popup stays open. On success, the result of
// GiveBackTicket travels inside the request as far as TryStartGame.
void GameModePill::OnRVCompleted(RVButton&, bool success) {
  if (success) PlayRequested.Raise({GameModeManager::Instance()->GetMode(m_mode), true, {}, m_playButton->GiveBackTicket()});
}

// ---- All of them

void GameModesHubPopup::Describe(Fields& f) {
  f(NAMED(m_pillsByMode))(NAMED(m_closeButton));
  UIPopup::Describe(f);
}

void GameModesHubPopup::OnInitialize() {
  for (auto [mode, pill] : m_pillsByMode) {
    pill->InitForMode(mode);
    // Added once for the popup's whole life, unlike the close button's handler, which comes and
    // goes with the focus.
    pill->PlayRequested.Add(this, &GameModesHubPopup::LaunchGameMode);
  }
}

void GameModesHubPopup::OnGetFocus() {
  // Puts the ticket counter in front under this popup's name; OnLoseFocus has to give it back
  // under the same one.
  CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
  m_closeButton->clicked.Add(this, &GameModesHubPopup::OnCloseClicked);
}

void GameModesHubPopup::OnLoseFocus() {
  CurrencyBarUIService::ReturnToBack(this);
  m_closeButton->clicked.RemoveAll(this);
}

// Only the close button counts as a close in the analytics. A launch closes the popup too, but is
// tracked as a purchase.
void GameModesHubPopup::OnCloseClicked() {
  AnalyticsController::TrackHomeWidgetClose();
  Close();
}

void GameModesHubPopup::LaunchGameMode(const MatchRequest& match) {
  AnalyticsController::TrackHomeWidgetTapBuy();
  // Set before PlayOther, so that the location is already right when the match begins.
  AnalyticsController::GameStartLocation = AnalyticsController::GameStartLocations::SpecialModeScreen;
  Close();
  HomeManager::Instance()->PlayOther(match);
}

// ---- A plain button to it

void GameModesHubButtonController::Describe(Fields& f) { f(NAMED(m_buttonRoot))(NAMED(m_button)); }

void GameModesHubButtonController::OnEnabled() {
  // Asked on enabling alone: a config or level that changes later shows its effect the next time
  // this object is enabled.
  const bool isShown = GameModesHubConfig::ShouldShow();
  m_buttonRoot->SetActive(isShown);
  if (isShown) m_button->clicked.Add(this, &GameModesHubButtonController::Open);
}

void GameModesHubButtonController::OnDisabled() {
  m_buttonRoot->SetActive(false);
  m_button->clicked.RemoveAll(this);
}

// The Popups layer matters: while the hub is open there, HomeManager regards home as covered and
// starts no pregame popups.
void GameModesHubButtonController::Open() { ServiceLocator::Global()->Get<UIService>()->OpenScreen<GameModesHubPopup>(UILayer::Popups); }

}  // namespace game
