/*
 * Runs the screens of the level race, from the invitation over the lanes to the result and its
 * rewards, and the small view of the race before a match. Joining starts the stage in
 * LevelRaceService and opens the lanes, which move from the progress seen last to the present one.
 * Once they stand still and the stage is over, the lanes open the result with a copy of all it
 * shows. The result leads through the rewards, closes the lanes and only then reports the claim to
 * the service.
 */
#include "game/liveops/LevelRaceScreens.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/home/PregamePopup.h"
#include "game/liveops/LevelRaceService.h"
#include "game/player/PlayerProfileView.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/LocalizationService.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

static Ptr<UIService> Ui() { return ServiceLocator::Global()->Get<UIService>(); }
// The screens have a member of the same name that hides this one, so they call it as
// game::Describe.
static std::string Describe(int target, Color highlight) {
  return LocalizationService::Text("TXT_LEVEL_RACE_INFO_DESCRIPTION", target, ColorUtils::ColorToHex(highlight));
}

// ---- Somebody in the race

void LevelRaceAvatar::Describe(Fields& f) {
  f(NAMED(m_playerProfileView))(NAMED(m_backgroundImage))(NAMED(m_progressText))(NAMED(m_uiState))(NAMED(m_playerBackgroundSprite));
}

// The background is swapped for the player and never swapped back here, so one avatar should serve
// either him or rivals.
void LevelRaceAvatar::Setup(const PlayerProfile& profile, bool isThisPlayer) {
  m_playerProfileView->Setup(profile, true);
  if (isThisPlayer && m_backgroundImage) m_backgroundImage->sprite = m_playerBackgroundSprite;
}

void LevelRaceAvatar::UpdateText(int progress, int target) { m_progressText->text = Format("{0}/{1}", progress, target); }

// State 0 is the one without a place, so rank 0 shows state 1 and rank 2 shows state 3.
void LevelRaceAvatar::UpdateState(int rank) {
  if (rank >= 0) m_uiState->SetStateByIndex(rank + 1);
}

void LevelRaceAvatar::ClearState() { m_uiState->SetStateByIndex(0); }

// ---- A lane

static bool IsAbout(float a, float b) { return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b)); }

void LevelRaceProgressSlider::Describe(Fields& f) { f(NAMED(m_progressSlider))(NAMED(m_avatar))(NAMED(animationDuration)); }

// Puts the lane where the player saw it last and leaves the way to go to Animate. With 3 seen, 5
// now and a target of 10 it stands at 0.3 with "3/10" and later moves to 0.5.
void LevelRaceProgressSlider::Setup(int lastSeenProgress, int currentProgress, int target, const PlayerProfile& profile, int rank,
                                    bool isThisPlayer) {
  m_currentProgress = currentProgress;
  m_lastSeenProgress = lastSeenProgress;
  // Share divides by the target, so this has to be set before the first use of Share below.
  m_target = target;
  m_avatar->Setup(profile, isThisPlayer);
  m_progressSlider->SetValue(Share(lastSeenProgress));
  m_avatar->UpdateText(lastSeenProgress, target);
  // Slider and text move together. The text cuts the fraction of a level off, so a value just
  // short of 5 levels still reads 4; that is why the exact numbers are written once more at the
  // end.
  m_sliderAnimation = {[this] { return m_progressSlider->Value(); },
                       [this](float value) {
                         m_progressSlider->SetValue(value);
                         m_avatar->UpdateTextBasedOnProgress(value, m_target);
                       }};
  m_progressTween = nullptr;
  m_avatar->ClearState();
  // A lane with nowhere to go shows its medal at once; the others get it from AnimateLane on
  // arrival.
  if (!IsAbout(Share(lastSeenProgress), Share(currentProgress))) return;
  SliderIsSetToEndValue();
  m_avatar->UpdateState(rank);
}

// Measures from where the slider stands now, not from the progress seen last, so a call after
// arrival starts no new movement.
bool LevelRaceProgressSlider::Animate() {
  m_progressTween = nullptr;
  if (IsAbout(m_progressSlider->Value(), Share(m_currentProgress))) return false;
  m_progressTween = Tween::To(Property<float>{this, m_sliderAnimation.Get, m_sliderAnimation.Set}, Share(m_currentProgress),
                              animationDuration, {.onComplete = [this] { SliderIsSetToEndValue(); }});
  return true;
}

// Returns at once when nothing moves. It also returns when the wait is cut short, so the caller
// has to check that the lane still exists.
Task<> LevelRaceProgressSlider::WaitForCompletion() {
  if (IsMoving()) co_await Quietly(m_progressTween->Finished(Lifetime()));
}

// ---- All lanes

void LevelRaceProgressScreen::Describe(Fields& f) {
  f(NAMED(m_timeLeftText))(NAMED(m_descriptionText))(NAMED(m_descriptionHighlightColor))(NAMED(m_closeButton));
  f(NAMED(m_infoButton))(NAMED(m_playerProgressSlider))(NAMED(m_botProgressSliders))(NAMED(delayBetweenEachLaneAnimation));
  UIPopup::Describe(f);
}

void LevelRaceProgressScreen::OnInitialize() {
  m_infoButton->clicked.Add(this, &LevelRaceProgressScreen::OpenTutorial);
  m_closeButton->clicked.Add(this, &LevelRaceProgressScreen::OnCloseButtonClicked);
}

void LevelRaceProgressScreen::OnOpenPreAnimation() {
  m_levelRaceService = ServiceLocator::GetSceneService<LevelRaceService>();
  // ValidateRanks lifts this at the end of the show, so each opening has to set it again. Until
  // then the close, info and back buttons do nothing.
  blockInput = true;
  SetupTexts();
  SetupProfiles();  // from what was seen last time, which is overwritten next
  m_levelRaceService->OnProgressionScreenOpened();
  // Read and cleared in one step, so that only the first opening after joining counts as the
  // introduction.
  m_isIntroduction = std::exchange(m_levelRaceService->HasJustJoined, false);
  m_levelRaceService->Analytics().OpenProgressScreen();
}

void LevelRaceProgressScreen::OnClosePostAnimation() {
  AnalyticsController::TrackHomeWidgetClose();
  m_levelRaceService->Refresh(false);
}

void LevelRaceProgressScreen::OpenTutorial() {
  if (!blockInput) Ui()->OpenScreen<LevelRaceTutorialPopup>(UILayer::Popups);
}

void LevelRaceProgressScreen::OnCloseButtonClicked() {
  if (!blockInput) Close();
}

void LevelRaceProgressScreen::SetupTexts() {
  m_descriptionText->text = game::Describe(m_levelRaceService->GetCurrentStageTarget(), m_descriptionHighlightColor);
  const std::optional<Duration> left = m_levelRaceService->GetTimeDifference();
  // Without a time difference the text stays as it is.
  if (!left) return;
  using Time = TimeFormattingUtils;
  // Past the end the difference is negative and is shown as zero.
  m_timeLeftText->text =
      Time::FormatTime(std::max(left->Seconds(), 0.0), Time::Format::AbbreviationsWithoutZeroValues, 2, Time::Precision::Days);
}

// Rivals go to the lanes by index. With three rivals and four lanes the last lane is hidden;
// rivals beyond the lanes aren't shown.
void LevelRaceProgressScreen::SetupProfiles() {
  const LevelRaceService& race = *m_levelRaceService;
  const int target = race.GetCurrentStageTarget();
  m_playerProgressSlider->Setup(race.LastSeenProgress(), race.CurrentProgress(), target, race.PlayerProfile(), race.PlayerRank(), true);
  const std::vector<LevelRaceBotProgress>& bots = race.GetBotsProgress();
  for (int i = 0; i < int(m_botProgressSliders.size()); ++i) {
    m_botProgressSliders[i]->object->SetActive(i < int(bots.size()));
    if (i < int(bots.size()))
      m_botProgressSliders[i]->Setup(bots[i].PreviousLevel, bots[i].CurrentLevel, target, bots[i].PlayerProfile, bots[i].Rank, false);
  }
}

// Static and given a Ref, because the lane may be gone once the wait is over. The medal comes only
// after the arrival.
Task<> LevelRaceProgressScreen::AnimateLane(Ref<LevelRaceProgressSlider> slider, int rank) {
  slider->Animate();
  co_await slider->WaitForCompletion();
  if (slider) slider->Avatar()->UpdateState(rank);
}

Task<> LevelRaceProgressScreen::StartShowSequenceAsync() {
  constexpr const char* SeenTutorialPopupPrefKey = "levelrace_seen_tutorial_popup";
  const Token life = Lifetime();
  if (Preferences::GetInt(SeenTutorialPopupPrefKey) <= 0) {
    // If the wait is cut short the key isn't written, so the tutorial comes up again next time.
    if (co_await Quietly(Ui()->OpenScreenAndWaitForCloseAsync<LevelRaceTutorialPopup>(UILayer::Popups, life))) co_return;
    Preferences::Set(SeenTutorialPopupPrefKey, 1);
    m_isIntroduction = false;  // a newcomer has to read it first
  }
  if (!IsAlive() || !IsOpen()) co_return;
  struct Lane {
    Ref<LevelRaceProgressSlider> slider;
    int rank, place;  // place: those without a rank come last, by chance
  };
  // The ranks are copied into the lanes, so nothing below has to read the service's list again
  // after a wait, when it may have changed.
  std::vector<Lane> lanes{{m_playerProgressSlider, m_levelRaceService->PlayerRank(), 0}};
  const std::vector<LevelRaceBotProgress>& bots = m_levelRaceService->GetBotsProgress();
  for (size_t i = 0; i < std::min(bots.size(), m_botProgressSliders.size()); ++i)
    lanes.push_back({m_botProgressSliders[i], bots[i].Rank, 0});
  // Drawn before sorting, since a comparison that rolled the dice itself would give std::sort no
  // steady order. Ranks -1, 1, 0, -1 start with the 0, then the 1, then the two others in either
  // order.
  for (Lane& lane : lanes) lane.place = lane.rank >= 0 ? lane.rank : Random::Range(1000, INT_MAX);
  std::sort(lanes.begin(), lanes.end(), [](const Lane& a, const Lane& b) { return a.place < b.place; });

  std::vector<Task<>> animations;
  for (const Lane& lane : lanes) {
    animations.push_back(AnimateLane(lane.slider, lane.rank));
    // Only a lane that moves holds up the next one. This relies on AnimateLane having called
    // Animate by now.
    if (lane.slider->IsMoving() && co_await Quietly(Delay(delayBetweenEachLaneAnimation, Clock::Scaled, life))) co_return;
  }
  // The movements overlap, so all of them are awaited before the result may cover the lanes.
  for (const Task<>& animation : animations) co_await Quietly(Attach(animation, life));
  if (IsAlive() && IsOpen()) ValidateRanks();
}

// Ends the show: opens the result if the stage is over, then lets the buttons work. Only ranks 0
// to 2 win, so -1 and 3 both lose. An introduction closes by itself when the player leaves it
// alone.
void LevelRaceProgressScreen::ValidateRanks() {
  const LevelRaceService& race = *m_levelRaceService;
  if (race.CurrentState() == LevelRaceState::Claim || race.CurrentState() == LevelRaceState::Ended) {
    LevelRaceFinishPopupArguments result;
    result.Rank = race.PlayerRank();
    result.DidWin = result.Rank >= 0 && result.Rank <= 2;
    result.ThreeOpponentsAlreadyFinished = race.ThreeOpponentsAlreadyFinished();
    result.LocalPlayerProfile = race.PlayerProfile();
    result.PlayerProgress = race.CurrentProgress();
    result.RaceTarget = race.GetCurrentStageTarget();
    result.Rewards = race.GetCurrentStageReward(result.Rank);
    result.BotProgresses = race.GetBotsProgress();
    Ui()->OpenScreen<LevelRaceFinishPopup>(std::move(result), UILayer::Popups);
  }
  blockInput = false;
  if (m_isIntroduction) Start(WhenLeftAlone(TimeToLook, [this] { Close(); }));
}

// ---- The invitation

void LevelRaceInfoPopup::Describe(Fields& f) {
  f(NAMED(m_descriptionText))(NAMED(m_descriptionHighlightColor))(NAMED(m_joinButton));
  UIPopupOf::Describe(f);
}

void LevelRaceInfoPopup::OnInitialize() { m_joinButton->clicked.Add(this, &LevelRaceInfoPopup::OnJoinButtonClicked); }

void LevelRaceInfoPopup::OnConfigureWithParams() {
  m_descriptionText->text = game::Describe(ScreenParams().LevelTarget, m_descriptionHighlightColor);
}

void LevelRaceInfoPopup::OnClosePostAnimation() { AnalyticsController::TrackHomeWidgetClose(); }

void LevelRaceInfoPopup::OnJoinButtonClicked() {
  if (!IsOpen()) return;  // a second tap
  // Has to come before the lanes open, since they read target, rivals and HasJustJoined from the
  // service as they do.
  ServiceLocator::GetSceneService<LevelRaceService>()->StartStage();
  OpenRaceProgressScreen();
}

void LevelRaceInfoPopup::OpenRaceProgressScreen() {
  Close();
  // The same task is started here and handed to the callback, so whoever opened the invitation can
  // wait until the lanes are closed as well.
  const Task<> closed = Ui()->OpenScreenAndWaitForCloseAsync<LevelRaceProgressScreen>(UILayer::Popups);
  Start(closed);
  if (ScreenParams().OnProgressScreenOpened) ScreenParams().OnProgressScreenOpened(closed);
}

// ---- The result

void LevelRaceFinishPopup::Describe(Fields& f) {
  f(NAMED(m_uiState))(NAMED(m_claimButton))(NAMED(m_tapToContinueButton))(NAMED(m_wonText))(NAMED(m_rankColors))(NAMED(m_playerAvatar));
  f(NAMED(m_botAvatars));
  UIPopupOf::Describe(f);
}

void LevelRaceFinishPopup::OnInitialize() {
  m_claimButton->clicked.Add(this, &LevelRaceFinishPopup::OnClaim);
  m_tapToContinueButton->clicked.Add(this, &LevelRaceFinishPopup::OnContinue);
}

void LevelRaceFinishPopup::OnOpenPreAnimation() {
  m_levelRaceService = ServiceLocator::GetSceneService<LevelRaceService>();
  // Finish sets this and doesn't clear it, so each opening has to, or the buttons would stay dead.
  m_isFinishing = false;
  SetupUsers();
  SetState();
  SetTexts();
}

void LevelRaceFinishPopup::SetupUsers() {
  const LevelRaceFinishPopupArguments& result = ScreenParams();
  const auto show = [&](LevelRaceAvatar& avatar, const PlayerProfile& profile, int progress, int rank, bool isThisPlayer) {
    avatar.Setup(profile, isThisPlayer);
    avatar.UpdateText(progress, result.RaceTarget);
    // A negative rank leaves the state alone, so without this a medal shown before would stay.
    avatar.ClearState();
    avatar.UpdateState(rank);
  };
  show(*m_playerAvatar, result.LocalPlayerProfile, result.PlayerProgress, result.Rank, true);
  for (size_t i = 0; i < m_botAvatars.size(); ++i) {
    m_botAvatars[i]->object->SetActive(i < result.BotProgresses.size());
    if (i >= result.BotProgresses.size()) continue;
    const LevelRaceBotProgress& bot = result.BotProgresses[i];
    show(*m_botAvatars[i], bot.PlayerProfile, bot.CurrentLevel, bot.Rank, false);
  }
}

// Unlike the avatars, this toggle begins with the first place, so rank 1 is state 1. Without a
// rank, three faster rivals give state 4 and a time that ran out gives the named state.
void LevelRaceFinishPopup::SetState() {
  if (ScreenParams().Rank >= 0) return m_uiState->SetStateByIndex(ScreenParams().Rank);
  ScreenParams().ThreeOpponentsAlreadyFinished ? m_uiState->SetStateByIndex(4) : m_uiState->SetState(EndedState);
}

// Winning implies a rank from 0 to 2, so the index can't be negative. A rank without a color of
// its own is written in white.
void LevelRaceFinishPopup::SetTexts() {
  if (!ScreenParams().DidWin) return;
  const int rank = ScreenParams().Rank;
  const Color color = rank < int(m_rankColors.size()) ? m_rankColors[rank] : Color(1, 1, 1, 1);
  m_wonText->text = LocalizationService::Text(YouWonLocalizationKey, LocalizationService::Place(rank), "#" + ColorUtils::ColorToHex(color));
}

// Takes the first tap only. What is needed later is copied into locals first, since the popup
// closes itself before the rewards are shown. The lanes close and Claimed is called even without
// rewards, or when waiting for them is cut short.
Task<> LevelRaceFinishPopup::Finish(bool won) {
  if (std::exchange(m_isFinishing, true)) co_return;
  const Ptr<UIService> ui = Ui();
  const Ptr<LevelRaceService> race = m_levelRaceService;
  const std::vector<Ptr<IReward>> rewards = ScreenParams().Rewards;
  ui->CloseScreen(Ref<IUIScreen>(this));
  if (won && !rewards.empty()) co_await Quietly(RewardsPopups::Show<LevelRaceRewardsPopup>(race->CreateClaim(rewards)));
  ui->CloseScreen<LevelRaceProgressScreen>();
  race->Claimed(won);
}

// Finish closes the lanes only after this popup, so they are still open beneath it and are hidden
// here first.
void LevelRaceRewardsPopup::OnClosePreAnimation() {
  RewardsPopup_Chest::OnClosePreAnimation();
  if (const auto lanes = Ui()->GetScreen<LevelRaceProgressScreen>()) lanes->Get<UIAnimator>()->Hide(true);  // else they would flash up
}

// ---- Before a match

void LevelRacePregameWidget::Describe(Fields& f) { f(NAMED(m_startButton))(NAMED(m_uiState))(NAMED(m_avatars))(NAMED(m_finishLine)); }

// State 0 offers the start, 1 shows a race under way. All is read once here, and nothing in the
// widget updates it later.
void LevelRacePregameWidget::OnStarted() {
  m_startButton->clicked.Add(this, &LevelRacePregameWidget::OnStartButtonClicked);
  m_levelRaceService = ServiceLocator::GetSceneService<LevelRaceService>();
  m_uiState->SetStateByIndex(m_levelRaceService->CurrentState() == LevelRaceState::Start ? 0 : 1);
  SetupAvatars();
  SetFinishLinePosition();
}

void LevelRacePregameWidget::OnStartButtonClicked() {
  // The stage may have begun since the button was shown, and starting it twice would begin it
  // anew.
  if (m_levelRaceService->CurrentState() != LevelRaceState::Start) return;
  m_levelRaceService->StartStage();
  for (const Ref<IUIScreen>& popup : Ui()->GetScreensInLayer(UILayer::Popups))
    if (popup.As<PregamePopup>()) Ui()->CloseScreen(popup);
  Ui()->OpenScreen<LevelRaceProgressScreen>(UILayer::Popups);
}

// The ongoing ranks hold the player first, so entry i is rival i - 1. The leader takes the last
// avatar: with five of them rank 0 goes to index 4 and rank 4 to index 0. Ranks have to be 0 or
// more, and places nobody holds stay hidden.
void LevelRacePregameWidget::SetupAvatars() {
  const LevelRaceService& race = *m_levelRaceService;
  const std::vector<int> ranks = race.GetOnGoingRanks();
  const int target = race.GetCurrentStageTarget(), count = int(m_avatars.size());
  for (const Ref<LevelRaceAvatar>& avatar : m_avatars) avatar->object->SetActive(false);
  for (int i = 0; i < int(ranks.size()); ++i) {
    if (ranks[i] >= count) continue;
    LevelRaceAvatar& avatar = *m_avatars[count - 1 - ranks[i]];
    const bool isPlayer = i == 0;
    avatar.object->SetActive(true);
    avatar.Setup(isPlayer ? race.PlayerProfile() : race.GetBotsProgress()[i - 1].PlayerProfile, isPlayer);
    const int progress = isPlayer ? race.CurrentProgress() : race.GetBotsProgress()[i - 1].CurrentLevel;
    avatar.UpdateText(progress, target);
    if (progress > 0) avatar.UpdateState(ranks[i]);  // no medal without a win
  }
}

// Counts back from the last child, one step for each rank already taken. With six children and 2
// as the next free rank the line goes to index 3, leaving two children behind it for those who
// have finished.
void LevelRacePregameWidget::SetFinishLinePosition() {
  m_finishLine->SetSiblingIndex(m_finishLine->Parent()->ChildCount() - 1 - m_levelRaceService->GetNextAvailableRank());
}

}  // namespace game
