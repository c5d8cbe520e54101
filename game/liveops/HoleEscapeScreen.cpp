/*
 * Plays what has happened in an escape run since the player last looked, then either lets the
 * screen be closed or leads to the result. LaunchProgressAnimationAsync copies the run's data and
 * draws the level to start from; a level not yet displayed goes on to PlayNewLevel, which moves
 * the avatars, the stage behind them and the counters. Tweens are awaited through Run, where
 * m_activeAnimations and m_animationSkipped let one tap finish what is running and what follows.
 * The main steps check after an await that the screen and its event are still there, since
 * OnFinalize empties the event.
 */
#include "game/liveops/HoleEscapeScreen.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/UIParticles.h"
#include "game/core/LogChannels.h"
#include "game/economy/ResourceView.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/player/PlayerProfileView.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/TimerView.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

static std::string Number(int number) { return NumberFormattingUtils::FormatNumber(number); }
// Keeps the text's own phrase and changes only the values put into it, so the same text can be
// filled again as the numbers move.
static void Fill(const Ref<LocalizedText>& text, std::vector<std::string> replacements) {
  text->Show(text->phrase, std::move(replacements));
}

void HoleEscapeScreen::DebugModule::Describe(Fields& f) {
  f(NAMED(Root))(NAMED(InstanceIdText))(NAMED(AdvanceToLastLevelButton))(NAMED(WinLevelButton))(NAMED(LoseLevelButton));
  f(NAMED(RestartMilestoneButton))(NAMED(RestartInstanceButton))(NAMED(EndEventButton));
}

void HoleEscapeScreen::Describe(Fields& f) {
  // Lists the screen's parts and its tuning values. What is built or tracked while it runs, such
  // as m_playerAvatar and m_activeAnimations, is left out.
  f(NAMED(m_stateToggle))(NAMED(m_totalPrizeView))(NAMED(m_timerView))(NAMED(m_infoText))(NAMED(m_levelsProgressText));
  f(NAMED(m_playersProgressText))(NAMED(m_closeButton))(NAMED(m_infoButton))(NAMED(m_tapToContinueButton))(NAMED(m_skipAnimationButton));
  f(NAMED(m_closeButtonAnimator))(NAMED(m_tapToContinueAnimator))(NAMED(m_stagePills))(NAMED(m_playerAvatarPrefab));
  f(NAMED(m_otherPlayerAvatarPrefab))(NAMED(m_initialDelay))(NAMED(m_delayBetweenPlayers))(NAMED(m_avatarJumpPower));
  f(NAMED(m_avatarJumpDuration))(NAMED(m_avatarJumpEase))(NAMED(m_levelChangedVFX))(NAMED(m_playersChangedVFX))(NAMED(m_debugPanel));
  UIPopupOf::Describe(f);
}

bool HoleEscapeScreen::ShouldShowSkipAnimation() const {
  // One remote switch decides three things: whether the skip button shows, whether a tap may close
  // the screen, and whether PlayNewLevel leaves input open while it plays.
  return ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures;
}
bool HoleEscapeScreen::ShouldShowTapToContinue() const { return ScreenParams().ShowTapToContinue || ShouldShowSkipAnimation(); }

// ---- Opening and closing

game::BackButtonAction HoleEscapeScreen::BackButtonAction() const {
  // ToggleCloseButtonsAsync hides the close button while progress plays, so the back key does
  // nothing during that time either.
  return m_closeButtonAnimator->IsVisible() ? game::BackButtonAction::CloseScreen : game::BackButtonAction::None;
}

void HoleEscapeScreen::OnConfigureWithParams() {
  m_holeEscapeEventInstance = ScreenParams().Instance;
  // The screen can be configured again before it is finalized; without this a second avatar of the
  // player would be left on the first stage.
  if (m_playerAvatar) Destroy(m_playerAvatar->object);
  for (const Ref<HoleEscapeStagePill>& pill : m_stagePills) pill->SetupInstance(m_holeEscapeEventInstance);
  m_playerAvatar = Instantiate(m_playerAvatarPrefab, {.parent = m_stagePills.at(0)->object->transform});
}

void HoleEscapeScreen::OnOpenPreAnimation() {
  m_screenShowAnimationFinished = false;
  // Read before the tutorial can open, because IsTutorialCompleted may answer differently
  // afterwards. ToggleCloseButtonsAsync needs the earlier answer to know whether the screen may
  // close by itself.
  m_isFirst = !HoleEscapeEventInstance::IsTutorialCompleted();
  m_debugPanel.Enable(*this, *m_holeEscapeEventInstance);
  // Undoes the Lost state that an earlier opening may have left.
  m_stateToggle->SetState(EnumName(ScreenState::Running));
  m_closeButton->clicked.Add(this, &HoleEscapeScreen::Close);
  m_tapToContinueButton->clicked.Add(this, &HoleEscapeScreen::OnTapToContinue);
  m_infoButton->clicked.Add(this, &HoleEscapeScreen::OnInfoClick);
  m_skipAnimationButton->clicked.Add(this, &HoleEscapeScreen::OnSkipAnimationButtonClicked);
  m_holeEscapeEventInstance->OnStateChanged.Add(this, &HoleEscapeScreen::OnHoleEscapeEventStateChanged);
  m_holeEscapeEventInstance->SchedulingChanged.Add(this, &HoleEscapeScreen::OnHoleEscapeSchedulingChanged);
  LaunchProgressAnimation();
}

void HoleEscapeScreen::OnClosePostAnimation() {
  AnalyticsController::TrackHomeWidgetClose();
  for (const Ref<Button>& button : {m_closeButton, m_tapToContinueButton, m_infoButton, m_skipAnimationButton})
    button->clicked.RemoveAll(this);
  m_debugPanel.Disable(*this, m_holeEscapeEventInstance);
  if (!m_holeEscapeEventInstance) return;
  // Closing counts as having seen the progress, even when the screen goes before PlayNewLevel has
  // got as far as reporting it.
  m_holeEscapeEventInstance->NotifyEventProgressDisplayed();
  m_holeEscapeEventInstance->OnStateChanged.RemoveAll(this);
  m_holeEscapeEventInstance->SchedulingChanged.RemoveAll(this);
}

void HoleEscapeScreen::OnFinalize() {
  if (m_playerAvatar) Destroy(m_playerAvatar->object);
  for (auto& [name, avatar] : m_avatarsByName)
    if (avatar) Destroy(avatar->object);
  m_avatarsByName.clear();
  m_holeEscapeEventInstance = nullptr;
}

void HoleEscapeScreen::OnTapToContinue() {
  // The button is subscribed at every opening, whatever the settings, so the permission is checked
  // at the tap.
  if (ShouldShowTapToContinue()) Close();
}

void HoleEscapeScreen::OnInfoClick() {
  ServiceLocator::Global()->Get<UIService>()->OpenScreen<HoleEscapeTutorialPopup>(HoleEscapeParams(m_holeEscapeEventInstance),
                                                                                  UILayer::Popups);
}

void HoleEscapeScreen::OnHoleEscapeEventStateChanged(LiveEventState, LiveEventState state) {
  // A run may end while its last level is still being played here. Finished, WaitingAcknowledge
  // and Cooldown therefore keep the screen open, so that the result can follow; a change to
  // another state, such as NotJoined, closes it.
  if (state != LiveEventState::Running && state != LiveEventState::Finished && state != LiveEventState::WaitingAcknowledge &&
      state != LiveEventState::Cooldown)
    Close();
}

void HoleEscapeScreen::OnHoleEscapeSchedulingChanged() {
  // With 90 minutes left the timer shows and counts from 90 minutes; with nothing left it is
  // hidden. An event whose end date is DateTime::Max() has no end to count to, so its timer is
  // hidden and not started.
  const Duration remaining = m_holeEscapeEventInstance->GetRemainingTime();
  const bool isEndless = m_holeEscapeEventInstance->GetEndDate() == DateTime::Max();
  m_timerView->object->SetActive(remaining > Duration() && !isEndless);
  if (!isEndless) m_timerView->StartTimer(remaining);
}

// ---- What it shows

void HoleEscapeScreen::RefreshEventInfo(const LevelData& shown, const HoleEscapeRuntimeData& run) {
  // Only the first shared reward is displayed, and only if it is a currency. With no rewards the
  // prize view stays as it was, without an error; a first reward of another kind is logged.
  const std::vector<Ptr<IReward>> shared = m_holeEscapeEventInstance->GetSharedRewards();
  if (const auto prize = shared.empty() ? Ptr<RewardCurrency>() : shared[0].As<RewardCurrency>())
    m_totalPrizeView->Setup(prize->ResourceType(), prize->Amount());
  else if (!shared.empty())
    LogChannels::UI.LogError("Hole Escape defined reward is not a currency. Got " + Classes::nameOf(*shared[0].Base()) + " instead.");
  OnHoleEscapeSchedulingChanged();
  Fill(m_infoText, {Number(run.TotalLevelsCount)});
  // These come from the level being shown, not the one reached. If the player went from level 2 to
  // 3 of 7, this writes 2 and 7, and AnimateLevelsAsync writes the 3 later.
  Fill(m_levelsProgressText, {Number(shown.LevelIndex), Number(run.TotalLevelsCount)});
  Fill(m_playersProgressText, {Number(shown.SurvivingPlayersCount), Number(run.TotalPlayersCount)});
}

Ref<PlayerProfileView> HoleEscapeScreen::AvatarOf(const PlayerProfile& profile) {
  // The map's operator[] makes an empty entry for a new name, and the reference lets the code
  // below fill it in place. The name is the whole key: profiles with equal names would share one
  // avatar.
  Ref<PlayerProfileView>& avatar = m_avatarsByName[profile.m_Name];
  if (!avatar) {
    avatar = Instantiate(m_otherPlayerAvatarPrefab, {.parent = m_stagePills.at(0)->object->transform});
    avatar->Setup(m_holeEscapeEventInstance->GetProfileByName(profile.m_Name));
  }
  return avatar;
}

void HoleEscapeScreen::RefreshAvatars(const LevelData& shown) {
  HoleEscapeStagePill& pill = *m_stagePills.at(shown.LevelIndex);
  m_playerAvatar->Setup(m_holeEscapeEventInstance->GetLocalPlayerProfile());
  pill.PlaceAvatar(m_playerAvatar, true);
  pill.ResetAvailableAnchors();
  // Hides everyone first, then shows those still in the level. With avatars for A, B and C and
  // only A and C in the list, B stays hidden but is kept for later use.
  for (auto& [name, avatar] : m_avatarsByName)
    if (avatar) avatar->object->SetActive(false);
  for (const PlayerProfile& profile : shown.OtherPlayerProfiles) {
    const Ref<PlayerProfileView> avatar = AvatarOf(profile);
    avatar->object->SetActive(true);
    pill.PlaceAvatar(avatar, false);
  }
}

// ---- How it moves

namespace {
// Calls BlockUI only when the value changes, so an early Set(false) and the destructor together
// release the block once. Don't copy it: each copy would release the block in its own destructor.
struct InputBlock {  // however it ends, the player can touch again
  Ptr<UIService> ui;
  const char* source;
  bool isOn = false;
  void Set(bool on) {
    if (std::exchange(isOn, on) != on) ui->BlockUI(on, source);
  }
  ~InputBlock() { Set(false); }
};
}  // namespace

Task<> HoleEscapeScreen::LaunchProgressAnimationAsync() {
  m_animationSkipped = false;
  // Forgets tweens of an earlier launch without completing them; the developers' buttons can
  // launch again while the screen is open.
  m_activeAnimations.clear();
  const Ref<HoleEscapeEventInstance> event = m_holeEscapeEventInstance;
  // A copy, so the figures stay the same across the awaits below even if the event moves on. The
  // reference to the shown level points into this copy and lives as long as it does.
  const HoleEscapeRuntimeData run = event->RuntimeData();
  const int level = run.CurrentLevel.LevelIndex;
  // If level 2 was displayed last and the run is now at 3, the screen is drawn as it was at the
  // previous level and PlayNewLevel brings it up to date. If both are 3, the current level is
  // drawn at once.
  const bool isNew = event->EventPersistedData().LastDisplayedLevel != level;
  const LevelData& shown = isNew ? run.PreviousLevel : run.CurrentLevel;
  RefreshEventInfo(shown, run);
  RefreshAvatars(shown);
  for (int i = 0; i < int(m_stagePills.size()); ++i) m_stagePills[i]->CalculateAndSetState(i, level);
  Start(ToggleCloseButtonsAsync(false, false));
  m_skipAnimationButton->object->SetActive(ShouldShowSkipAnimation());

  if (!HoleEscapeEventInstance::IsTutorialCompleted()) co_await ShowTutorialOnce();
  if (!IsAlive() || !m_holeEscapeEventInstance) co_return;
  if (isNew) co_return co_await PlayNewLevel(run);

  // Nothing new to play, so the stage behind the player is already gone and is hidden without
  // animation. Level 0 has no stage behind it.
  if (level > 0) m_stagePills.at(run.PreviousLevel.LevelIndex)->EatStageAnimator()->Hide(true);
  if (event->State() == LiveEventState::WaitingAcknowledge) {
    {
      // The inner scope ends the block before ShowResult opens its popup; otherwise the player
      // couldn't touch the popup that ShowResult waits for.
      InputBlock block{ServiceLocator::Global()->Get<UIService>(), "Hole Escape Finished"};
      block.Set(true);
      if (co_await Quietly(Delay(2, Clock::Scaled, Lifetime()))) co_return;
    }
    co_return co_await ShowResult();
  }
  m_skipAnimationButton->object->SetActive(false);
  co_await ToggleCloseButtonsAsync(true, true);
}

Task<> HoleEscapeScreen::ShowTutorialOnce() {
  const auto atMost = [](double seconds) { return Time::now + seconds; };
  // Both waits have a limit, so the progress still plays if the tutorial is slow or stays open.
  // Started at second 10, the first wait ends by 12; if the opening animation is done at 10.4, the
  // tutorial opens then and is waited for until about 15.4.
  const double shownBy = atMost(2);
  if (co_await Quietly(Until([this, shownBy] { return m_screenShowAnimationFinished || Time::now >= shownBy; }, Lifetime()))) co_return;
  const Task<> tutorial = ServiceLocator::Global()->Get<UIService>()->OpenScreenAndWaitForCloseAsync<HoleEscapeTutorialPopup>(
      HoleEscapeParams(m_holeEscapeEventInstance), UILayer::Popups, Lifetime());
  const double closedBy = atMost(5);
  co_await Quietly(Until([tutorial, closedBy] { return tutorial.IsDone() || Time::now >= closedBy; }, Lifetime()));
}

Task<> HoleEscapeScreen::PlayNewLevel(HoleEscapeRuntimeData run) {
  const Ptr<UIService> ui = ServiceLocator::Global()->Get<UIService>();
  const Ref<HoleEscapeEventInstance> event = m_holeEscapeEventInstance;
  InputBlock block{ui, "Hole Escape Screen animation"};
  // A blocked interface would swallow the tap on the skip button too, so input stays open when
  // that button is offered.
  if (!ShouldShowSkipAnimation()) block.Set(true);
  co_await Run(CreateSequence(run));
  if (!IsAlive() || !m_holeEscapeEventInstance) co_return;
  // A loss changes only the state of the screen; the level and player counters keep the previous
  // level's numbers.
  if (run.PlayerLost) {
    m_stateToggle->SetState(EnumName(ScreenState::Lost));
  } else {
    co_await AnimateLevelsAsync(run.CurrentLevel.LevelIndex, run.TotalLevelsCount);
    if (!IsAlive()) co_return;
    co_await AnimatePlayersAsync(run.PreviousLevel.SurvivingPlayersCount, run.CurrentLevel.SurvivingPlayersCount, run.TotalPlayersCount);
  }
  if (!IsAlive() || !m_holeEscapeEventInstance) co_return;
  event->NotifyEventProgressDisplayed();
  m_skipAnimationButton->object->SetActive(false);
  // Read after the event has been told, so a change of state caused by that already counts here.
  const LiveEventState state = event->State();
  const bool isOver = state == LiveEventState::WaitingAcknowledge || state == LiveEventState::NotStarted ||
                      state == LiveEventState::NotJoined || state == LiveEventState::Cooldown;
  // After a skip the close buttons come half a second later, so a quick further tap doesn't land
  // on them.
  if (!isOver) co_return co_await ToggleCloseButtonsAsync(true, true, m_animationSkipped ? 0.5f : 0);
  if (!m_animationSkipped) co_await Quietly(Delay(1, Clock::Scaled, Lifetime()));  // nobody can close it and miss the result
  // Must come before ShowResult, which waits until its popup is closed; with input still blocked
  // the player couldn't close it. The destructor then has nothing left to do.
  block.Set(false);
  co_await ShowResult();
}

Task<> HoleEscapeScreen::ShowResult() {
  if (!IsAlive() || !IsOpen() || !m_holeEscapeEventInstance) co_return;
  const Ref<HoleEscapeEventInstance> event = m_holeEscapeEventInstance;
  // The prize popup needs all three: a run waiting to be acknowledged, no loss, and rewards not
  // yet taken. A lost run, or a won one whose rewards are gone, gets the information popup.
  const bool isWon = event->State() == LiveEventState::WaitingAcknowledge && !event->RuntimeData().PlayerLost && event->HasPendingRewards();
  const Ptr<UIService> ui = ServiceLocator::Global()->Get<UIService>();
  const HoleEscapeParams params(event);
  co_await Quietly(isWon ? ui->OpenScreenAndWaitForCloseAsync<HoleEscapeRewardsPopup>(params, UILayer::Popups, Lifetime())
                         : ui->OpenScreenAndWaitForCloseAsync<HoleEscapeInfoPopup>(params, UILayer::Popups, Lifetime()));
  if (IsAlive()) Close();
}

Ptr<Sequence> HoleEscapeScreen::CreateSequence(const HoleEscapeRuntimeData& run) {
  HoleEscapeStagePill& pill = *m_stagePills.at(run.CurrentLevel.LevelIndex);
  pill.ResetAvailableAnchors();
  const Ptr<Sequence> sequence = Sequence::Make({.owner = this});
  sequence->Append(Tween::Wait(m_initialDelay));
  // A player who lost gets no jump: the avatar stays on the previous stage and goes down with it.
  if (!run.PlayerLost) sequence->Append(CreateAvatarJumpTween(m_playerAvatar, pill.LocalPlayerAnchor()));
  // With the default values the player's jump ends at 0.5 + 1 = 1.5 s. Three others then start at
  // 1.5, 1.6 and 1.7 s, and the last lands at 2.7 s. After a loss they start at 0.5 s. Those who
  // dropped out are not in the list and stay behind.
  float time = float(sequence->Duration());
  for (const PlayerProfile& profile : run.CurrentLevel.OtherPlayerProfiles) {
    const Ref<PlayerProfileView> avatar = AvatarOf(profile);
    avatar->object->SetActive(true);
    sequence->Insert(time, CreateAvatarJumpTween(avatar, pill.GetRandomPlayerAnchor()));
    time += m_delayBetweenPlayers;
  }
  if (run.CurrentLevel.LevelIndex <= 0) return sequence;
  const Ref<UIAnimator> eaten = m_stagePills.at(run.PreviousLevel.LevelIndex)->EatStageAnimator();
  // The skip flag is read when this step runs, not when the sequence is built, so a skip halfway
  // also makes the stage vanish at once.
  sequence->Append([this, eaten] {
    SoundManager::PlaySound("KillSwallow");
    eaten->Hide(m_animationSkipped);
  });
  // The hiding runs outside this sequence, so a wait of the same length is added to keep Run from
  // ending too soon. The hide sequence must exist before its duration can be asked.
  eaten->HideSequence.RecreateIfNeeded(*eaten);
  sequence->Append(Tween::Wait(float(eaten->HideSequence.Sequence()->Duration())));
  return sequence;
}

Ptr<Tween> HoleEscapeScreen::CreateAvatarJumpTween(const Ref<PlayerProfileView>& avatar, const Ref<Transform>& anchor) const {
  Transform& place = *avatar->object->transform;
  const Ptr<Sequence> jump = Sequence::Make({.owner = avatar});
  // The height follows the avatar's scale on the screen: at a world scale of 0.5 the default power
  // of 150 becomes 75.
  jump->Append(Tween::Jump(PositionOf(place), anchor->Position(), m_avatarJumpPower * place.WorldScale().y, m_avatarJumpDuration,
                           {.ease = m_avatarJumpEase, .owner = avatar}));
  jump->Insert(0, [] {
    SoundManager::PlaySound("Points_1");
    HapticFeedback::TriggerHaptic(HapticForce::Light);
  });
  // Halfway, at 0.5 s of a 1 s jump, the avatar passes to the anchor it lands on, so it no longer
  // hangs on the stage it left.
  jump->Insert(m_avatarJumpDuration / 2, [avatar, anchor] { avatar->object->transform->SetParent(anchor); });
  return jump;
}

Task<> HoleEscapeScreen::Run(Ptr<Tween> tween) {
  // Registered so that OnSkipAnimationButtonClicked can reach it. A tween that arrives after the
  // skip is completed at once, which carries a single tap through the remaining steps.
  m_activeAnimations.push_back(tween);
  if (m_animationSkipped) tween->Complete();
  co_await Quietly(tween->Finished(Lifetime()));
  std::erase(m_activeAnimations, tween);
}

Task<> HoleEscapeScreen::Punch(Ref<LocalizedText> text) {
  if (!m_animationSkipped) co_await Run(Tween::Punch(*text->object->transform, 0.1f, 0.25f, 1, 0.1f));
}

Task<> HoleEscapeScreen::AnimateLevelsAsync(int targetLevel, int totalLevels) {
  SoundManager::PlaySound("Reward_small_01");
  if (m_levelChangedVFX) m_levelChangedVFX->Play();
  // Written even after a skip; only the punch is left out, so the text still ends on the right
  // level.
  Fill(m_levelsProgressText, {Number(targetLevel), Number(totalLevels)});
  co_await Punch(m_levelsProgressText);
}

Task<> HoleEscapeScreen::AnimatePlayersAsync(int from, int to, int total) {
  const auto show = [text = m_playersProgressText, total](int players) { Fill(text, {Number(players), Number(total)}); };
  if (!m_animationSkipped) {
    // The getter and the setter must see the same number, and it has to live as long as the tween
    // holds them, hence the shared pointer.
    const auto count = std::make_shared<int>(from);
    co_await Run(Tween::To(Property<int>{this, [count] { return *count; },
                                         [count, show](int players) {
                                           // The tween may set the same whole number several times
                                           // in a row. Going from 60 to 45, the text and the sound
                                           // respond only when the number differs from the last
                                           // one.
                                           if (std::exchange(*count, players) == players) return;
                                           show(players);
                                           SoundManager::PlaySound("Points_4");
                                         }},
                           to, 0.5f));
    if (!IsAlive()) co_return;
  }
  // After a skip the count above may not have run at all, so the final number is always written
  // here.
  show(to);
  SoundManager::PlaySound("Reward_small_01");
  if (m_playersChangedVFX) m_playersChangedVFX->Play();
  co_await Punch(m_playersProgressText);
}

void HoleEscapeScreen::OnSkipAnimationButtonClicked() {
  if (m_animationSkipped || !m_screenShowAnimationFinished) return;
  m_animationSkipped = true;
  // Completing a tween can resume Run, which erases it from m_activeAnimations; looping over a
  // copy keeps the iterators valid. The flag is set first, so the steps that resume already see
  // it.
  const std::vector<Ptr<Tween>> running = m_activeAnimations;
  for (const Ptr<Tween>& tween : running) tween->Complete();
}

Task<> HoleEscapeScreen::ToggleCloseButtonsAsync(bool toggle, bool animate, float delay) {
  if (delay > 0 && co_await Quietly(Delay(delay, Clock::Scaled, Lifetime()))) co_return;
  toggle ? m_closeButtonAnimator->Show(!animate) : m_closeButtonAnimator->Hide(!animate);
  toggle&& ShouldShowTapToContinue() ? m_tapToContinueAnimator->Show(!animate) : m_tapToContinueAnimator->Hide(!animate);
  // Closing by itself is only for screens opened with ShowTapToContinue. The remote switch alone
  // allows the tap, not this.
  if (toggle && ScreenParams().ShowTapToContinue && !m_isFirst) Start(WhenLeftAlone(TimeToLook, [this] { Close(); }));
}

// ---- For developers

void HoleEscapeScreen::DebugModule::Enable(HoleEscapeScreen& screen, HoleEscapeEventInstance& event) {
  if (!Root) return;
  Root->SetActive(event.DebugModule().ShowUIDebugPanels());
  // Subscribed under the screen's address, which is what Disable uses to remove it again.
  event.DebugModule().OnShowUIDebugPanelsChanged.Add(&screen, [root = Root](bool show) { root->SetActive(show); });
  InstanceIdText->text = event.Config->Id;
  const Ref<HoleEscapeEventInstance> run = &event;
  const auto onClick = [&](const Ref<Button>& button, auto action, bool replay) {
    // This handler outlives Enable, so it holds its own copies of the event's Ref, the action and
    // the flag. With replay set, the progress plays again from the data the action has just
    // changed.
    button->clicked.Add(&screen, [&screen, run, action, replay] {
      action(*run);
      if (replay) screen.LaunchProgressAnimation();
    });
  };
  onClick(
      AdvanceToLastLevelButton, [](HoleEscapeEventInstance& e) { e.DEBUG_AdvanceToLastLevel(); }, true);
  onClick(
      WinLevelButton, [](HoleEscapeEventInstance& e) { e.DEBUG_SimulateGameFinished(true); }, true);
  onClick(
      LoseLevelButton, [](HoleEscapeEventInstance& e) { e.DEBUG_SimulateGameFinished(false); }, true);
  onClick(
      RestartMilestoneButton, [](HoleEscapeEventInstance& e) { e.DEBUG_RestartMilestone(false); }, true);
  // Closes the screen itself, so there is nothing to replay.
  onClick(
      RestartInstanceButton, [&screen](HoleEscapeEventInstance& e) { e.DEBUG_RestartInstance(), screen.Close(); }, false);
  onClick(
      EndEventButton, [](HoleEscapeEventInstance& e) { e.DEBUG_EndInstance(5, 60); }, false);
}

void HoleEscapeScreen::DebugModule::Disable(HoleEscapeScreen& screen, const Ref<HoleEscapeEventInstance>& event) {
  if (!Root) return;
  Root->SetActive(false);
  if (event) event->DebugModule().OnShowUIDebugPanelsChanged.RemoveAll(&screen);
  // Enable adds handlers at every opening; if they stayed, one click after a second opening would
  // run its action twice.
  for (const Ref<Button>& button :
       {AdvanceToLastLevelButton, WinLevelButton, LoseLevelButton, RestartMilestoneButton, RestartInstanceButton, EndEventButton})
    button->clicked.RemoveAll(&screen);
}

}  // namespace game
