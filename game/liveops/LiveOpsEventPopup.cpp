/*
 * Runs the tournament popup from its offer on the home screen to the collecting of a prize. The
 * trigger strategies and LiveOpsEventOffer decide when it opens, and OnOpenPreAnimation picks
 * intro, leaderboard or results from the scheduler's record. JoinEvent leads from the intro to the
 * leaderboard, and OnFrame from there to the results, both under the cover of Crossover.
 * m_currentState tells which part counts, and with it what closing does. Both ways to collect end
 * in CollectAction, which m_isCollecting lets through once per opening.
 */
#include "game/liveops/LiveOpsEventPopup.h"

#include "engine/base/Json.h"
#include "engine/device/Preferences.h"
#include "engine/physics/RigidBody.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/core/UIExtensions.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/feel/SoundManager.h"
#include "game/liveops/WeeklyEventsController.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AddressablesService.h"
#include "game/system/Brindle.h"
#include "game/system/GameStateController.h"
#include "game/system/LocalizationService.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/UIService.h"

namespace game {

using Phase = LiveOpsEventData::State;

static constexpr float FadeTime = 0.175f;

static void Fade(const Ref<CanvasGroup>& group, bool shown, float duration) {
  CanvasGroupExtensions::Fade(*group, shown ? 1 : 0, {}, duration);
}
// Whole seconds, so that OnFrame can tell a new second from one it has dealt with.
static int64_t CurrentSecond() {
  return TimeServiceStaticProvider::TimeService()->CurrentDateTimeUtc().Ticks() / Duration::FromSeconds(1).ticks;
}

// ---- When it comes

LiveOpsEventDataPtr LiveOpsEventOffer::GetTodayEvent() {
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  return scheduler ? scheduler->TodayReadyToStartEvent() : nullptr;
}

bool LiveOpsEventOffer::ShouldShow(LiveOpsEventFlowType flowOrigin) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  // Nothing is offered while the popup is already open or when another flow is configured.
  if (!ui || ui->IsScreenOpen<LiveOpsEventPopup>() || !LiveOpsEventScheduler::RemoteConfig()->IsFlowActive(flowOrigin)) return false;
  const LiveOpsEventDataPtr event = GetTodayEvent();
  // An offer isn't repeated once the tournament's window has been opened.
  return event && !event->DidOpenWindow;
}

// The config and the token are taken by value because a coroutine can outlive its caller's
// variables. Without UI or config it ends at once.
static Task<> ShowUntilClosed(LiveOpsEventConfigPtr config, Token token) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (ui && config)
    co_await Quietly(ui->OpenScreenAndWaitForCloseAsync<LiveOpsEventPopup>(LiveOpsEventPopupParams{{}, config}, UILayer::Popups, token));
}

// Not a coroutine itself: today's tournament is picked at the call, and a null config makes the
// task end without a popup.
Task<> LiveOpsEventOffer::ShowAndWaitForCloseAsync(Token token) {
  const LiveOpsEventDataPtr event = GetTodayEvent();
  return ShowUntilClosed(event ? LiveOpsConfig::Instance().TryGetConfigFor(event->EventId) : nullptr, std::move(token));
}

bool LiveOpsEventPopup::HomeScreenTriggerStrategy::ShouldTrigger() const {
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  // The first unlock is tried whatever screen the player comes from; the other offer needs him to
  // come out of a match.
  if (scheduler && scheduler->IsLiveOpsEventAvailable() && ShouldShow(LiveOpsEventFlowType::OfferOnFirstUnlock)) return true;
  const Ref<GameStateController> state = GameStateController::Instance();
  return state && state->DidComeFromGamePlayState() && ShouldShow(LiveOpsEventFlowType::OfferOnAfterMatch);
}

bool LiveOpsEventPopup::FinishedLiveOpsHomeScreenTriggerStrategy::ShouldTrigger() const {
  // Cleared first, so that ExecuteAndAwaitAsync can't show the pick of an earlier check.
  m_eventToShow = nullptr;
  const Ref<WeeklyEventsController> week = WeeklyEventsController::Instance();
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  if (!week || !scheduler) return false;
  for (const Ref<LiveOpsDailyEventButtonBase>& button : week->EventButtons()) {
    const LiveOpsEventConfigPtr config = button->EventConfig();  // its button may not have been shown yet
    LiveOpsEventDataPtr event;
    if (!config || !scheduler->TryGetEventDataFor(*config, event) || event->CurrentState() != Phase::Finished) continue;
    scheduler->IncrementHomeScreenCounter(event->EventId);
    // The result is held back until the counter has reached 2: if it goes from 0 to 1 now, the
    // next check is the one that goes on. This ends the whole search, so a finished tournament
    // behind a later button waits as well.
    if (event->HomeScreenCounter < 2) return false;
    if (event->HasWon()) {
      m_eventToShow = config;
      return true;
    }
    // A lost tournament is wound up without a popup, and its button goes.
    button->SetActive(false);
    Start(scheduler->CollectEventsReward(*config, {}));  // which is none; its record keeps today's hunt from being offered anew
    return false;
  }
  return false;
}

Task<> LiveOpsEventPopup::FinishedLiveOpsHomeScreenTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  return ShowUntilClosed(m_eventToShow, std::move(token));
}

// ---- Opening and closing

void LiveOpsEventPopup::OnInitialize() {
  // Just one of the two join buttons is shown. Where videos aren't in use, joining is free even if
  // a video is configured.
  const bool costsVideo = LiveOpsEventScheduler::RemoteConfig()->EntryRV && RVButton::IsInUse();
  m_joinDefaultButton->object->SetActive(!costsVideo);
  m_joinWithRVButton->object->SetActive(costsVideo);
  for (const Ref<RVButton>& button : {m_joinWithRVButton, m_resultsRvButton})
    button->HandleSkipItInventoryTransactionBeforeRVCallback(true);
  m_backgroundCloseButton->SetEnabled(ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures);
  for (const Ref<Button>& button : {m_closeButton, m_backgroundCloseButton}) button->clicked.Add(this, &LiveOpsEventPopup::CloseOrCollect);
  m_resultsButton->clicked.Add(this, &LiveOpsEventPopup::CollectReward);
  m_joinDefaultButton->clicked.Add(this, &LiveOpsEventPopup::JoinEvent);
  m_joinWithRVButton->OnRVCompleted.Add(this, &LiveOpsEventPopup::OnJoinRVCompleted);
  // Keeps the video from being started once collecting has begun.
  m_resultsRvButton->SetupConditions([this] { return !m_isCollecting; });
  m_resultsRvButton->OnRVCompleted.Add(this, &LiveOpsEventPopup::OnResultsRVCompleted);
}

void LiveOpsEventPopup::OnOpenPreAnimation() {
  // Marks from an earlier opening would do harm: with m_isCollecting still set, CollectAction
  // would ignore the claim.
  m_isCollecting = m_unknownResourceExceptionTriggered = false;
  const std::vector<Ref<AudioClip>>& sounds = Config().Setting.WindowSounds;
  if (SoundManager::IsSfxEnabled() && !sounds.empty()) m_audioSource->PlayOneShot(CollectionsExtensions::GetRandom(sounds));
  m_contentCrossover->interactable = m_contentCrossover->catchesTouch = false;
  Fade(m_contentCrossover, false, 0);
  // Told to the shared scheduler only if the popup wasn't given one of its own.
  if (!ScreenParams().Scheduler) LiveOpsEventScheduler::Instance()->OpenedEventWindow(Config());
  LiveOpsEventDataPtr event;
  // No record and a record that is merely ready to start both count as not joined, and both lead
  // to the intro.
  const bool isJoined = Scheduler().TryGetEventDataFor(Config(), event) && event->CurrentState() != Phase::ReadyToStart;
  const bool isFinished = isJoined && event->CurrentState() == Phase::Finished;
  // Set before the parts, because each part that is shown puts its own state in place. For a
  // collected tournament none is shown, and Intro remains, with which closing merely closes.
  m_currentState = InternalState::Intro;
  ShowHeader(isFinished);
  ShowSeparator(isFinished, isFinished && event->HasWon(), 0);
  ShowIntro(!isJoined);
  ShowLeaderboard(isJoined && event->CurrentState() == Phase::InProgress);
  ShowResults(isFinished);
  m_tutorial->object->SetActive(false);
  // The tutorial comes either here, before joining, or in JoinEvent; the setting chooses which.
  if (!isJoined && !LiveOpsEventScheduler::RemoteConfig()->ShowTutorialOnJoinFirstTime) m_tutorial->AutoShow(Config());
}

void LiveOpsEventPopup::OnClosePostAnimation() {
  AnalyticsController::TrackHomeWidgetClose();
  m_leaderboardScrollView->ClearEverything();
  m_leaderboardScrollView->DataSource.clear();
  m_headerItemPreviewCamera->SetActive(false);
  m_audioSource->Stop();
}

void LiveOpsEventPopup::OnLoseFocus() { CurrencyBarUIService::ReturnToBack(this); }

// Looks at which buttons are active now, so it has to be called after they have been switched;
// Crossover does so after its change.
void LiveOpsEventPopup::ShowTickets() {
  const auto isAsked = [](const Ref<RVButton>& button) { return button->object->IsActive() && button->CostsTicket(); };
  if (isAsked(m_joinWithRVButton) || isAsked(m_resultsRvButton))
    CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
  else
    CurrencyBarUIService::ReturnToBack(this);
}

void LiveOpsEventPopup::CloseOrCollect() {
  // Closing the results also collects, so a prize isn't left behind by tapping the cross. That
  // holds from the start of the crossover to them.
  if (m_currentState == InternalState::Results || m_currentState == InternalState::ResultsCrossover)
    CollectReward();
  else
    Close();
}

// ---- Its parts

void LiveOpsEventPopup::ShowHeader(bool isFinished) {
  m_headerTitleText->Show(Config().Setting.Texts.EventTitleFormatKey, {Config().ItemName()});
  m_headerItemPreviewCamera->SetActive(true);
  m_headerItemPreview->Setup(Config());
  Fade(m_infoButtonCanvas, !isFinished, 0);
}

void LiveOpsEventPopup::ShowSeparator(bool isFinished, bool hasWon, float duration) {
  Fade(m_timerCanvas, !isFinished, duration);
  Fade(m_eventIsOverCanvas, isFinished, duration);
  m_eventIsOverText->text = LocalizationService::Text(hasWon ? TextKeys::WinnerTitle : TextKeys::LoserTitle);
  m_eventIsOverImage->color = hasWon ? m_eventIsOverWinnerColor : m_eventIsOverLoserColor;
  // What is previewed is the prize for the first place. Without any configured the amounts are 0
  // and both parts stay hidden.
  const LiveOpsEventRewardData prize = Config().RewardData.empty() ? LiveOpsEventRewardData() : Config().RewardData[0];
  m_rewardPreviewCoins->text = std::to_string(prize.Coins);
  m_rewardPreviewGems->text = std::to_string(prize.Gems);
  m_rewardPreviewCoinsContent->SetActive(prize.Coins > 0);
  m_rewardPreviewGemsContent->SetActive(prize.Gems > 0);
  Fade(m_rewardPreviewCanvas, !isFinished, duration);
}

void LiveOpsEventPopup::RefreshTimer(const char* titleKey, const std::string& time) {
  m_timerTitleText->text = LocalizationService::Text(titleKey);
  m_timerText->text = time;
}

// Changes the height alone and keeps the width that the layout has.
void LiveOpsEventPopup::SetHeight(float height) { m_mainContent->SetSizeDelta({m_mainContent->SizeDelta().x, height}); }

void LiveOpsEventPopup::ShowIntro(bool shown) {
  m_introContent->SetActive(shown);
  // Hiding leaves m_currentState alone, since the part that is shown next sets it.
  if (!shown) return;
  m_currentState = InternalState::Intro;
  SetHeight(m_introContentHeight);
  m_introTitle->text = LocalizationService::Text(Config().Setting.Texts.EventIntroFormatKey, Config().ItemName());
  using Utils = TimeFormattingUtils;
  // Nothing runs yet, so this is the full length and not a time left: 28800 seconds, for example,
  // stand for eight hours.
  RefreshTimer(TextKeys::IntroTimerTitle, Utils::FormatTime(Config().DurationInSeconds, Utils::Format::AbbreviationsWithoutZeroValues, 3));
}

static std::string TimeLeft(const ILiveOpsEventScheduler& scheduler, const LiveOpsEventData& event) {
  return LiveOpsDailyEventButtonBase::GetFormattedTimeText(std::max(scheduler.TimeLeftFor(event).Seconds(), 0.));
}

void LiveOpsEventPopup::ShowLeaderboard(bool shown) {
  m_leaderboardScrollView->object->SetActive(shown);
  LiveOpsEventDataPtr event;
  // To hide the list the line above is enough; state, height and timer belong to the part that is
  // shown.
  if (!shown || !Scheduler().TryGetEventDataFor(Config(), event)) return;
  m_currentState = InternalState::InProgress;
  SetHeight(m_inProgressContentHeight);
  RefreshTimer(TextKeys::InProgressTimerTitle, TimeLeft(Scheduler(), *event));
  Start(FillLeaderboard());
}

Task<> LiveOpsEventPopup::FillLeaderboard() {
  // The rows are made later in the frame and not at once; if the popup's lifetime ends before
  // that, nothing is filled.
  if (co_await Quietly(Reach(Moment::LateEnd, Lifetime()))) co_return;
  LiveOpsEventDataPtr event;
  // Asked for again, since the record may have changed during the wait.
  if (!Scheduler().TryGetEventDataFor(Config(), event)) co_return;
  int playerIndex = 0;
  const std::vector<LiveOpsLeaderboardCellData> rows = DataList(*event, playerIndex);
  if (rows.empty()) co_return;
  m_leaderboardScrollView->Generate(rows, true, false);
  m_leaderboardScrollView->ScrollTo(rows[playerIndex], 0, SlotScrollView::ScrollToType::Middle);
}

// Returns the rows in order of rank and sets playerIndex to the player's own, counted from 0. A
// missing icon leaves the rows without a picture but doesn't hold them back.
std::vector<LiveOpsLeaderboardCellData> LiveOpsEventPopup::DataList(LiveOpsEventData& event, int& playerIndex) {
  const std::vector<LiveOpsPlayerData> players = Scheduler().PlayersRank(event, playerIndex);
  Ref<Sprite> icon;
  if (event.LiveOpsTournamentsResourceType != LiveOpsTournamentsResourceType::Unknown) {
    const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
    const ResourceViewData* look = looks ? looks->GetLiveOpsTournamentsResource(event.LiveOpsTournamentsResourceType) : nullptr;
    if (look) icon = look->sprite;
  } else if (!std::exchange(m_unknownResourceExceptionTriggered, true)) {
    // Reported once per opening. The rows are rebuilt every few seconds, and without the flag each
    // time would send another report.
    Brindle::LogException(std::make_exception_ptr(Error("LiveOpsEventPopup.DataList: LiveOpsTournamentsResourceType is Unknown\nEventId: " +
                                                        event.EventId + Format("\nCurrentState: {0}", event.CurrentState()))));
  }
  std::vector<LiveOpsLeaderboardCellData> rows;
  for (size_t i = 0; i < players.size(); ++i) {  // only the first place is paid, so it alone shows a prize
    const LiveOpsEventRewardData prize = i == 0 && !Config().RewardData.empty() ? Config().RewardData[0] : LiveOpsEventRewardData();
    // Ranks are counted from 1, indices from 0: the row at index 0 has rank 1.
    rows.push_back({players[i], int(i) + 1, int(i) == playerIndex, event.TargetScore, icon, Config().LeaderboardScoreFormat, prize});
  }
  return rows;
}

void LiveOpsEventPopup::ShowResults(bool shown) {
  m_resultsContent->SetActive(shown);
  LiveOpsEventDataPtr event;
  if (!shown || !Scheduler().TryGetEventDataFor(Config(), event)) return;
  m_currentState = InternalState::Results;
  SetHeight(m_finalContentHeight);
  int index = 0;
  const std::vector<LiveOpsPlayerData> players = Scheduler().PlayersRank(*event, index);
  if (index >= int(players.size())) return;
  // A prize needs a win, an entry for that rank and an amount in it. With one entry of 500 coins
  // and 30 gems, index 0 gets it, while index 1 is past the end and leads to the content without a
  // reward.
  const bool hasWon = event->HasWon(),
             hasPrize = hasWon && index < int(Config().RewardData.size()) && !Config().RewardData[index].IsEmpty();
  const LiveOpsEventRewardData prize = hasPrize ? Config().RewardData[index] : LiveOpsEventRewardData();
  // The winner sees a medal in place of his rank in words.
  m_resultsMedal->SetActive(hasWon);
  m_resultsRankText->object->SetActive(!hasWon);
  m_resultsRankText->text = LocalizationService::Place(index);
  m_resultsScoreTitleText->text = Config().ItemName();
  m_resultsScoreText->text = std::to_string(event->LocalPlayer->EventScore);
  m_rewardCoinsContent->SetActive(prize.Coins > 0);
  m_rewardCoinsText->text = std::to_string(prize.Coins);
  m_rewardGemsContent->SetActive(prize.Gems > 0);
  m_rewardGemsText->text = std::to_string(prize.Gems);
  m_rewardContent->SetActive(hasPrize);
  m_noRewardContent->SetActive(!hasPrize);
  m_resultsButtonText->text = LocalizationService::Text(hasWon ? TextKeys::WinnerButton : TextKeys::LoserButton);
  // A video to raise the prize makes sense only where there is one.
  m_resultsRvButton->object->SetActive(hasPrize && Config().ShowCollectRv);
}

// Fades a cover in, makes the change once nothing can be seen, and fades it out again. The cover
// catches touches meanwhile, so that no button of the old part is pressed. The change is captured
// by value because it runs after this method has returned.
void LiveOpsEventPopup::Crossover(std::function<void()> change) {
  m_contentCrossover->interactable = m_contentCrossover->catchesTouch = true;
  CanvasGroupExtensions::Fade(
      *m_contentCrossover, 1,
      [this, change] {
        change();
        if (IsFocused()) ShowTickets();  // else he has closed it meanwhile
        m_contentCrossover->interactable = m_contentCrossover->catchesTouch = false;
        Fade(m_contentCrossover, false, FadeTime);
      },
      FadeTime);
}

// ---- What goes on

void LiveOpsEventPopup::OnFrame() {
  const int64_t second = CurrentSecond();
  // Lets one frame through per new second. While no tournaments are active the second isn't noted
  // either.
  if (!Scheduler().LiveOpsEventActive() || second == std::exchange(m_lastSecondUpdate, second)) return;
  LiveOpsEventDataPtr event;
  if (m_currentState != InternalState::InProgress || !IsOpen() || !Scheduler().TryGetEventDataFor(Config(), event)) return;
  if (event->CurrentState() == Phase::Finished) {
    // Leaves InProgress at once; otherwise the next second would find the tournament finished
    // again and start another crossover during the fade.
    m_currentState = InternalState::ResultsCrossover;
    Fade(m_infoButtonCanvas, false, FadeTime);
    ShowSeparator(true, event->HasWon(), FadeTime);
    return Crossover([this] {
      ShowLeaderboard(false);
      ShowResults(true);
    });
  }
  if (event->CurrentState() != Phase::InProgress) return;
  m_timerText->text = TimeLeft(Scheduler(), *event);
  // The clock moves each second, the rows every third: at 9 and 12 they are rebuilt, at 10 and 11
  // not.
  if (second % 3) return;
  int playerIndex = 0;
  m_leaderboardScrollView->DataSource = DataList(*event, playerIndex);
  // Refreshes without the ScrollTo of FillLeaderboard, which would move the list away from the
  // place the player is reading.
  m_leaderboardScrollView->RefreshAll();
}

void LiveOpsEventPopup::JoinEvent() {
  LiveOpsEventDataPtr event;
  // If it can't be started the intro stays as it is and nothing is tracked.
  if (!Scheduler().TryStartEvent(Config(), event)) return;
  if (LiveOpsEventScheduler::RemoteConfig()->ShowTutorialOnJoinFirstTime) m_tutorial->AutoShow(Config());
  Brindle::TrackCustomEvent("live_ops_event_join", {{"event_name", Config().EventId()}}, "custom");
  // Holds OnFrame off the leaderboard until ShowLeaderboard has set InProgress under the cover.
  m_currentState = InternalState::InProgressCrossover;
  Fade(m_infoButtonCanvas, true, FadeTime);
  ShowSeparator(false, false, FadeTime);
  Crossover([this] {
    ShowIntro(false);
    ShowLeaderboard(true);
    ShowResults(false);
    CloseWhenSeen();
  });
  // Sent as soon as he has joined, without waiting for the crossover.
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<LiveOpsGameplayJoinEventSignal>();
}

// Closes the popup by itself after joining, once the player has left it alone for TimeToLook. The
// very first time it just notes that he has been here and stays open.
void LiveOpsEventPopup::CloseWhenSeen() {
  constexpr const char* SeenRivalsPrefKey = "live_ops_event_seen_rivals";
  if (Preferences::GetInt(SeenRivalsPrefKey) == 0) return Preferences::Set(SeenRivalsPrefKey, 1);  // a newcomer has to read it first
  Start(WhenLeftAlone(TimeToLook, [this] {
    if (m_currentState == InternalState::InProgress) Close();  // else its results have come
  }));
}

void LiveOpsEventPopup::OnJoinRVCompleted(RVButton&, bool success) {
  // After a video that failed the popup stays on the intro, and he can try again.
  if (success) JoinEvent();
}

void LiveOpsEventPopup::OpenTutorial() {
  HideAllHintBalloons();
  m_tutorial->Show(Config(), FadeTime);
}

void LiveOpsEventPopup::HideAllHintBalloons() {
  // A place in the listing can be without a row, so each is checked.
  for (const Ref<LiveOpsLeaderboardCell>& row : m_leaderboardScrollView->Listing())
    if (row) row->HideRewards();
}

void LiveOpsEventPopup::CollectReward() { CollectAction({UserAction::Claim, 1, {}}); }

void LiveOpsEventPopup::OnResultsRVCompleted(RVButton& button, bool success) {
  AnalyticsController::TrackHomeWidgetTapBuy();
  // A video that failed still collects, at the plain amount: a prize of 500 coins is asked for
  // twice over after a success and once otherwise.
  CollectAction({UserAction::RV, success ? 2.f : 1.f, RewardsTransactionMetadataRV{button.RVTrackingId, button.ImpressionId, {}}});
}

void LiveOpsEventPopup::CollectAction(RewardsTransactionInfo info) {
  // The first call wins. The close button, the results button and the video can each lead here,
  // and a second one mustn't collect again.
  if (std::exchange(m_isCollecting, true)) return;
  LiveOpsEventDataPtr event;
  // Read before collecting begins, since that may change the record which the tracking below
  // reports on.
  const bool hasEvent = Scheduler().TryGetEventDataFor(Config(), event), hasWon = hasEvent && event->HasWon();
  Start(Scheduler().CollectEventsReward(Config(), std::move(info)));
  // The bursts start from the places of the reward texts, so they are asked for while the popup is
  // still open.
  CurrencyBarUIService::BurstFrom(ResourceType::Coins, m_rewardCoinsText->Rectangle());
  CurrencyBarUIService::BurstFrom(ResourceType::Gems, m_rewardGemsText->Rectangle());
  Close();
  Brindle::TrackCustomEvent("live_ops_event_finish",
                            {{"event_name", Config().EventId()},
                             {"rank", hasEvent ? Scheduler().LocalPlayerRank(*event) : -1},
                             {"outcome", hasWon ? "win" : "lose"}},
                            "custom");
}

void LiveOpsEventPopup::Describe(Fields& f) {
  f(NAMED(m_headerTitleText))(NAMED(m_headerItemPreview))(NAMED(m_headerItemPreviewCamera))(NAMED(m_infoButtonCanvas));
  f(NAMED(m_closeButton))(NAMED(m_backgroundCloseButton))(NAMED(m_mainContent));
  f(NAMED(m_timerCanvas))(NAMED(m_timerTitleText))(NAMED(m_timerText))(NAMED(m_eventIsOverCanvas))(NAMED(m_eventIsOverImage));
  f(NAMED(m_eventIsOverText))(NAMED(m_rewardPreviewCanvas))(NAMED(m_rewardPreviewCoinsContent))(NAMED(m_rewardPreviewCoins));
  f(NAMED(m_rewardPreviewGemsContent))(NAMED(m_rewardPreviewGems));
  f(NAMED(m_introContent))(NAMED(m_introTitle))(NAMED(m_joinDefaultButton))(NAMED(m_joinWithRVButton))(NAMED(m_leaderboardScrollView));
  f(NAMED(m_resultsContent))(NAMED(m_resultsMedal))(NAMED(m_resultsRankText))(NAMED(m_resultsScoreTitleText))(NAMED(m_resultsScoreText));
  f(NAMED(m_rewardContent))(NAMED(m_rewardCoinsContent))(NAMED(m_rewardCoinsText))(NAMED(m_rewardGemsContent))(NAMED(m_rewardGemsText));
  f(NAMED(m_noRewardContent))(NAMED(m_resultsButton))(NAMED(m_resultsButtonText))(NAMED(m_resultsRvButton));
  f(NAMED(m_contentCrossover))(NAMED(m_tutorial))(NAMED(m_introContentHeight))(NAMED(m_inProgressContentHeight));
  f(NAMED(m_finalContentHeight))(NAMED(m_eventIsOverLoserColor))(NAMED(m_eventIsOverWinnerColor))(NAMED(m_audioSource));
  // Makes the method known by name, as no method of this class calls it.
  f.Operation<&LiveOpsEventPopup::OpenTutorial>("OpenTutorial");
  UIPopupOf::Describe(f);
}

// ---- A row

void LiveOpsLeaderboardCell::Init(LiveOpsLeaderboardCellData data) {
  _bg->sprite = data.IsPlayer ? _playerBg : _botBg;
  _scoreBg->sprite = data.IsPlayer ? _playerScoreBg : _botScoreBg;
  if (const auto profiles = ServiceLocator::FindGlobal<PlayerProfilesProviderService>()) {
    // The player is looked up as himself and a rival by his name. If that is unknown, a profile is
    // put together from the name and the default picture.
    PlayerProfile profile;  // one whom an update has removed keeps his name
    if (data.IsPlayer)
      profile = profiles->GetLocalPlayerProfile();
    else if (!profiles->TryGetProfileByName(data.PlayerData.Name, profile))
      profile = {data.PlayerData.Name, profiles->GetDefaultProfilePicture(), {}, Color(1)};
    _playerProfileView->Setup(profile, true);
  }
  _playerProfileView->SetTextColor(data.IsPlayer ? m_playerTextColor : m_textColor);
  // With three medals, rank 3 takes m_medals[2], while rank 4 has none and shows its number
  // instead.
  const bool hasMedal = data.Rank <= int(m_medals.size());
  _rank->text = hasMedal ? "" : std::to_string(data.Rank);
  _rank->color = _scoreText->color = data.IsPlayer ? m_playerTextColor : m_textColor;
  m_medal->object->SetActive(hasMedal);
  if (hasMedal) m_medal->sprite = m_medals[data.Rank - 1];
  if (_avatarBg)
    _avatarBg->color = data.Rank == 1 ? _goldColor : data.Rank == 2 ? _silverColor : data.Rank == 3 ? _bronzeColor : _defaultColor;
  _scoreIcon->sprite = data.ScoreIcon;
  // The format gets the score first and the target second, so it may leave the target out.
  _scoreText->text = Format(data.ScoreTextFormat, data.PlayerData.EventScore, data.TargetScore);
  _rewardContent->SetActive(!data.RewardData.IsEmpty());
  std::vector<ResourceData> rewards{{ResourceType::Coins, data.RewardData.Coins}, {ResourceType::Gems, data.RewardData.Gems}};
  // Amounts below 1 are dropped, so that the balloon doesn't list a currency with nothing in it.
  std::erase_if(rewards, [](const ResourceData& reward) { return reward.amount < 1; });
  _rewardHintBalloon->Setup(rewards);
}

void LiveOpsLeaderboardCell::Describe(Fields& f) {
  f(NAMED(_bg))(NAMED(_rank))(NAMED(m_medal))(NAMED(m_medals))(NAMED(_playerProfileView))(NAMED(_avatarBg));
  f(NAMED(_scoreIcon))(NAMED(_scoreText))(NAMED(_scoreBg))(NAMED(_rewardContent))(NAMED(_rewardHintBalloon));
  f(NAMED(_goldColor))(NAMED(_silverColor))(NAMED(_bronzeColor))(NAMED(_defaultColor))(NAMED(m_textColor))(NAMED(m_playerTextColor));
  f(NAMED(_playerBg))(NAMED(_botBg))(NAMED(_playerScoreBg))(NAMED(_botScoreBg));
  f.Operation<&LiveOpsLeaderboardCell::ShowRewards>("ShowRewards");
}

// ---- How it works

bool LiveOpsEventTutorial::HasSeenTutorial(const std::string& typeId) { return Preferences::GetInt(SeenTutorialKey(typeId)) != 0; }
// Kept by type and not by variant: whoever has seen it for Collect-Duck isn't shown it again for
// Collect-Chicken.
void LiveOpsEventTutorial::SetSeenTutorial(const std::string& typeId) { Preferences::Set(SeenTutorialKey(typeId), 1); }
void LiveOpsEventTutorial::DEBUG_ResetTutorialForAllEvents() {
  // Tournaments of the same type share a key, so it may be deleted more than once, which changes
  // nothing.
  for (const LiveOpsEventConfigPtr& config : LiveOpsConfig::Instance().GetConfigForAllDailyEvents())
    Preferences::Delete(SeenTutorialKey(config->EventTypeId));
}

void LiveOpsEventTutorial::AutoShow(const LiveOpsEventConfig& config) {
  if (!HasSeenTutorial(config.EventTypeId)) Show(config, 0);
}

void LiveOpsEventTutorial::Show(const LiveOpsEventConfig& config, float duration) {
  // Noted on opening and not on closing, and also when the player opened it himself, so AutoShow
  // won't bring it up again.
  SetSeenTutorial(config.EventTypeId);
  Fade(_canvasGroup, true, duration);
  _title->text = LocalizationService::Text(TITLE_KEY);
  _step1Text->text = LocalizationService::Text(STEP_1_KEY, config.ItemName());
  _step2Text->text = LocalizationService::Text(STEP_2_KEY, config.ItemName());
  _step3Text->text = LocalizationService::Text(STEP_3_KEY);
  _tapToContinueText->text = LocalizationService::Text(TAP_TO_CONTINUE_KEY);
}

void LiveOpsEventTutorial::Hide() { Fade(_canvasGroup, false, FadeTime); }

void LiveOpsEventTutorial::Describe(Fields& f) {
  f(NAMED(_canvasGroup))(NAMED(_title))(NAMED(_step1Text))(NAMED(_step2Text))(NAMED(_step3Text))(NAMED(_tapToContinueText));
  f.Operation<&LiveOpsEventTutorial::Hide>("Hide");
}

// ---- The item

void ItemPreview::Describe(Fields& f) { f(NAMED(_parent)); }

void ItemPreview::Setup(const LiveOpsEventConfig& config) {
  const Ref<SceneObject> original = Assets::Load<SceneObject>(config.PreviewObjectAssetPath);
  // Comes before the old preview is destroyed, so a path that can't be loaded leaves the old one
  // standing.
  if (!original)
    return LogChannels::LiveOps.LogError("Live Ops Item Preview: Could not find prefab for item " + config.ItemName() + " at path " +
                                         config.PreviewObjectAssetPath);
  DestroyItemPreview();
  itemPreview = Instantiate(original, {.parent = _parent});
  // Runs alongside: the item is there at once and its hat follows when loaded.
  Start(AddSeasonalThemeDecorationsIfNeeded(itemPreview));
  // A kinematic body isn't moved by gravity, so the item stays where it was put.
  if (const Ref<RigidBody> body = itemPreview->Get<RigidBody>()) body->kinematic = true;
}

void ItemPreview::DestroyItemPreview() {
  if (itemPreview) Destroy(itemPreview);
  // Emptied so that a second call finds nothing to destroy.
  itemPreview = {};
}

Task<> ItemPreview::AddSeasonalThemeDecorationsIfNeeded(Ref<SceneObject> instance) {
  const Ref<LiveOpsItemPreviewData> data = instance->Get<LiveOpsItemPreviewData>();
  AssetReference hat = LiveOpsConfig::Instance().GetSeasonalHatPrefab();
  // An item without the preview data has no place for a hat, and an empty key means that no hat is
  // to be worn.
  if (!data || hat.key.empty()) co_return;
  Loading loading = hat.Start();
  // While the hat was loading, another Setup may have destroyed this item, so it is checked again
  // before anything is hung on it.
  if (co_await Quietly(loading.Finished(Lifetime())) || !instance || !loading.Succeeded()) co_return;
  Instantiate(loading.Result<SceneObject>(), {.parent = data->ChristmasHatPivot()});
}

}  // namespace game
