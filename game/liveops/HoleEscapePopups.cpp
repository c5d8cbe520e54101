/*
 * Runs the popups around an escape: the info popup, the gathering of players, the prize and the
 * rules, plus the view and the tutorial for the perk of time without adverts. Joining in the info
 * popup opens the matchmaking popup, which in turn opens HoleEscapeScreen; each closes only after
 * the next one has been opened. The popups keep little state of their own and read the event
 * instance they were given. The rewards popup also changes it: it completes the milestone,
 * acknowledges the end and claims what is pending.
 */
#include "game/liveops/HoleEscapePopups.h"

#include <cmath>

#include "engine/ui/Button.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/UIParticles.h"
#include "game/core/LogChannels.h"
#include "game/economy/ResourceView.h"
#include "game/economy/RewardView.h"
#include "game/feel/SoundManager.h"
#include "game/liveops/HoleEscapeScreen.h"
#include "game/meta/PerksService.h"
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
static std::string ShortNumber(int number) { return NumberFormattingUtils::FormatBigNumber(number, 2, 0); }
// The amount is divided by 60 and rounded down: 1800 shows as 30, and 90 as 1.
static std::string Minutes(const RewardCurrency& perk) { return Number(perk.Amount() / 60); }
// Keeps the phrase the text already has and only replaces its placeholders, in the order given.
static void Fill(const Ref<LocalizedText>& text, std::vector<std::string> replacements) {
  text->Show(text->phrase, std::move(replacements));
}
static bool CanSkip() { return ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures; }

// Gives the first currency among the shared rewards, or null. An empty list is passed over in
// silence; only a list without any currency is logged. Callers have to test the result.
static Ptr<RewardCurrency> FirstSharedCurrency(const HoleEscapeEventInstance& event) {
  const std::vector<Ptr<IReward>> shared = event.GetSharedRewards();
  for (const Ptr<IReward>& reward : shared)
    if (auto currency = reward.As<RewardCurrency>()) return currency;
  if (!shared.empty())
    LogChannels::UI.LogError("Given Hole Escape event with Id " + event.Config->Id +
                             " has no shared reward of type currency - that is unexpected");
  return {};
}

// ---- Where the escape stands

void HoleEscapeInfoPopup::DebugModule::Describe(Fields& f) { f(NAMED(Root))(NAMED(InstanceText))(NAMED(SkipButton)); }

void HoleEscapeInfoPopup::Describe(Fields& f) {
  f(NAMED(m_stateToggle))(NAMED(m_joinInfoText))(NAMED(m_joinTimedNoAdsInfoText))(NAMED(m_endedText))(NAMED(m_timerView));
  f(NAMED(m_joinButton))(NAMED(m_closeButton))(NAMED(m_fullScreenCloseButton))(NAMED(m_debugPanel));
  UIPopupOf::Describe(f);
}

void HoleEscapeInfoPopup::OnInitialize() {
  m_fullScreenCloseButton->object->SetActive(CanSkip());
  m_closeButton->clicked.Add(this, &HoleEscapeInfoPopup::Close);
  m_fullScreenCloseButton->clicked.Add(this, &HoleEscapeInfoPopup::Close);
  m_joinButton->clicked.Add(this, &HoleEscapeInfoPopup::OnJoinClick);
}

// When it returns false, popupState is left untouched, so a caller may read it only after true.
bool HoleEscapeInfoPopup::TryGetPopupStateFromEventState(LiveEventState state, PopupState& popupState) const {
  switch (state) {
    case LiveEventState::NotStarted:
      popupState = PopupState::Announced;
      return true;
    case LiveEventState::NotJoined:
      popupState = HoleEscapeTimedNoAdsPerkRewardView::GetTimedNoAdsRewardFromEvent() ? PopupState::Join_TimedNoAds : PopupState::Join;
      return true;
    case LiveEventState::Finished:
    case LiveEventState::WaitingAcknowledge:
    case LiveEventState::Deactivated:
      popupState = PopupState::Ended;
      return true;
    case LiveEventState::Cooldown:
      popupState = PopupState::Cooldown;
      return true;
    default:
      return false;
  }
}

void HoleEscapeInfoPopup::OnOpenPreAnimation() {
  HoleEscapeEventInstance& event = *m_holeEscapeEventInstance;
  PopupState state;
  // A state without a page closes the popup before anything is subscribed or marked as displayed.
  if (!TryGetPopupStateFromEventState(event.State(), state)) {
    LogChannels::UI.LogError("Hole Escape Info Popup: Unsupported event state " + EnumName(event.State()) + ".");
    return Close();
  }
  m_debugPanel.Enable(*this, event);
  SetState(state);
  event.OnStateChanged.Add(this, &HoleEscapeInfoPopup::OnEventStateChanged);
  if (state == PopupState::Join || state == PopupState::Join_TimedNoAds) event.NotifyJoinPopupDisplayed();
}

// Undoes what opening set up. The event may be gone by now, so it is tested before its listeners
// are removed.
void HoleEscapeInfoPopup::OnClosePostAnimation() {
  AnalyticsController::TrackHomeWidgetClose();
  m_debugPanel.Disable(*this, m_holeEscapeEventInstance);
  if (!m_holeEscapeEventInstance) return;
  m_holeEscapeEventInstance->OnStateChanged.RemoveAll(this);
  const LiveEventState state = m_holeEscapeEventInstance->State();
  // Only a player who was shown the ended page acknowledges the end. In the Finished state that
  // page is shown too, but closing it then acknowledges nothing.
  if (m_popupState == PopupState::Ended && (state == LiveEventState::WaitingAcknowledge || state == LiveEventState::Deactivated))
    m_holeEscapeEventInstance->RegisterEventAcknowledge();
}

// Keeps an open popup in step with its event: from Announced it turns to a join page once joining
// is possible, and it closes when the new state has no page.
void HoleEscapeInfoPopup::OnEventStateChanged(LiveEventState, LiveEventState newState) {
  PopupState state;
  if (TryGetPopupStateFromEventState(newState, state))
    SetState(state);
  else
    Close();
}

void HoleEscapeInfoPopup::SetState(PopupState state) {
  m_popupState = state;
  // The toggle finds its state by the enumerator's name, so renaming one means renaming the
  // toggle's state as well.
  m_stateToggle->SetState(EnumName(state));
  const HoleEscapeEventInstance& event = *m_holeEscapeEventInstance;
  const std::string levels = Number(HoleEscapeLiveEventConfig::LevelsToComplete);
  if (state == PopupState::Announced) m_timerView->StartTimer(event.GetRemainingAnnouncementTime());
  if (state == PopupState::Cooldown) m_timerView->StartTimer(event.GetRemainingCooldownTime());
  if (state == PopupState::Ended) m_endedText->Show(event.RuntimeData().PlayerLost ? "TXT_HOLE_ESCAPE_LOST" : "TXT_HOLE_ESCAPE_ENDED");
  if (state == PopupState::Join) Fill(m_joinInfoText, {levels});
  // The perk is used without a test because both callers have just chosen this state through the
  // same lookup.
  if (state == PopupState::Join_TimedNoAds)
    Fill(m_joinTimedNoAdsInfoText, {levels, Minutes(*HoleEscapeTimedNoAdsPerkRewardView::GetTimedNoAdsRewardFromEvent())});
}

Task<> HoleEscapeInfoPopup::OnJoinClickAsync() {
  const Ref<HoleEscapeEventInstance> event = m_holeEscapeEventInstance;
  if (!event || event->State() != LiveEventState::NotJoined) co_return;  // a second tap, or too late
  event->OnStateChanged.RemoveAll(this);                                 // it stays until the next popup stands
  event->JoinEvent();
  co_await ServiceLocator::Global()->Get<UIService>()->OpenScreenAsync<HoleEscapeMatchmakingPopup>(HoleEscapeParams(event), UILayer::Popups,
                                                                                                   Lifetime());
  // The popup may have been destroyed while the next one was loading, so it must not be touched
  // before this test.
  if (IsAlive()) Close();
}

// Both handlers are registered under the popup, which is the key Disable removes them by. Without
// a Root there is no panel, and both methods do nothing.
void HoleEscapeInfoPopup::DebugModule::Enable(HoleEscapeInfoPopup& popup, HoleEscapeEventInstance& event) {
  if (!Root) return;
  const Ref<HoleEscapeEventInstance> run = &event;
  event.DebugModule().OnShowUIDebugPanelsChanged.Add(&popup, [&popup, run](bool show) { popup.m_debugPanel.ShowRoot(show, run); });
  InstanceText->text = event.Config->Id;
  ShowRoot(true, run);
  SkipButton->clicked.Add(&popup, [run] { run->DEBUG_SkipCooldown(); });
}

// Asking for the panel is not enough: the event must exist, have its debug panels switched on and
// be in cooldown. That makes it fine for Enable to ask with true every time.
void HoleEscapeInfoPopup::DebugModule::ShowRoot(bool show, const Ref<HoleEscapeEventInstance>& event) const {
  Root->SetActive(show && event && event->DebugModule().ShowUIDebugPanels() && event->State() == LiveEventState::Cooldown);
}

void HoleEscapeInfoPopup::DebugModule::Disable(HoleEscapeInfoPopup& popup, const Ref<HoleEscapeEventInstance>& event) {
  if (!Root) return;
  // With false the condition stops at once, so a null event does no harm here.
  ShowRoot(false, event);
  if (event) event->DebugModule().OnShowUIDebugPanelsChanged.RemoveAll(&popup);
  SkipButton->clicked.RemoveAll(&popup);
}

// ---- The others gather

void HoleEscapeMatchmakingPopup::Describe(Fields& f) {
  f(NAMED(m_progressText))(NAMED(m_totalPrizeView))(NAMED(m_playerAvatar))(NAMED(m_otherPlayersAvatars))(NAMED(m_skipAnimationButton));
  f(NAMED(m_continueButton))(NAMED(m_continueButtonAnimator))(NAMED(m_initialDelay))(NAMED(m_totalDuration))(NAMED(m_totalEase));
  f(NAMED(m_avatarDuration))(NAMED(m_avatarEase));
  UIPopupOf::Describe(f);
}

void HoleEscapeMatchmakingPopup::OnInitialize() {
  m_skipAnimationButton->object->SetActive(false);
  m_continueButton->clicked.Add(this, &HoleEscapeMatchmakingPopup::Continue);
  m_skipAnimationButton->clicked.Add(this, &HoleEscapeMatchmakingPopup::OnSkipAnimationClick);
}

void HoleEscapeMatchmakingPopup::OnOpenPreAnimation() {
  m_isLeaving = false;
  if (const auto prize = FirstSharedCurrency(*ScreenParams().Instance)) m_totalPrizeView->Setup(prize->ResourceType(), prize->Amount());
  InitAvatars();
  LaunchAnimation();
}

void HoleEscapeMatchmakingPopup::OnClosePostAnimation() { KillAnimation(); }

void HoleEscapeMatchmakingPopup::InitAvatars() {
  HoleEscapeEventInstance& event = *ScreenParams().Instance;
  m_playerAvatar->Setup(event.GetLocalPlayerProfile(), true);
  // Guarantees at least one other player for each avatar, which keeps others[i] below in range. It
  // has to come before the list is read.
  event.FillUpOtherPlayers(int(m_otherPlayersAvatars.size()));
  const std::vector<PlayerProfile>& others = event.EventPersistedData().OtherPlayers;
  for (size_t i = 0; i < m_otherPlayersAvatars.size(); ++i) m_otherPlayersAvatars[i]->Setup(event.GetProfileByName(others[i].m_Name), true);
}

// Lets the avatars pop up one after another while the counter climbs to the full number of
// players, then offers the button. An animation still running from before is completed first, so
// two never work on the same avatars.
void HoleEscapeMatchmakingPopup::LaunchAnimation() {
  KillAnimation();
  const int players = ScreenParams().Instance->RuntimeData().TotalPlayersCount;
  // The local player comes first, so his avatar is the first to appear.
  std::vector<Ref<PlayerProfileView>> views{m_playerAvatar};
  views.insert(views.end(), m_otherPlayersAvatars.begin(), m_otherPlayersAvatars.end());
  m_continueButtonAnimator->ForceHide(true);
  m_skipAnimationButton->object->SetActive(CanSkip());

  const Ptr<Sequence> sequence = Sequence::Make({.owner = this});
  m_animationSequence = sequence;
  for (size_t k = 1; k <= views.size(); ++k) {
    Transform& place = *views[k - 1]->object->transform;
    // The ease spreads the starting times, and the avatar's own duration is taken off so that the
    // last one ends on time. With a delay of 0.5, a total of 3, avatars of 0.5 and a linear ease,
    // the first of 10 starts at 0.5 + 0.1 * 2.5 = 0.75 and the last at 3, done at 3.5.
    const float time = m_initialDelay + m_totalEase(float(k) / views.size()) * (m_totalDuration - m_avatarDuration);
    // Shrunk at once, or the avatar would be visible until its tween starts.
    place.SetLocalScale(Vec3(0));
    sequence->Insert(time, [] { SoundManager::PlaySound("Points_2"); });
    sequence->Insert(time, Tween::To(ScaleOf(place), Vec3(1), m_avatarDuration, {.ease = m_avatarEase}));
  }
  const double duration = sequence->Duration();
  // Starting from -1 makes the first step write the text even when the count is 0. After that it
  // is written only when the number changes.
  sequence->options.onStep = [this, players, duration, last = -1]() mutable {
    const float progress = m_animationSequence ? float(m_animationSequence->Elapsed() / duration) : 1;
    // Rounded up, so a player counts as soon as he is begun: 0.304 of 100 gives 31. Progress is
    // capped at 1 before the ease.
    const int found = int(std::ceil(m_totalEase(std::min(progress, 1.f)) * players));
    if (std::exchange(last, found) != found) Fill(m_progressText, {Number(found), Number(players)});
  };
  sequence->Append([this] {
    m_skipAnimationButton->object->SetActive(false);
    m_continueButtonAnimator->Show();
    // Whoever knows the rules already is taken on without a tap; a newcomer gets the button and
    // can take his time.
    if (HoleEscapeEventInstance::IsTutorialCompleted()) Start(WhenLeftAlone(1, [this] { Continue(); }));
  });
}

// The local pointer holds the sequence while it completes. The member is cleared only afterwards,
// because the step callback reads the elapsed time through it.
void HoleEscapeMatchmakingPopup::KillAnimation() {
  if (const Ptr<Sequence> sequence = m_animationSequence) sequence->Complete();
  m_animationSequence = nullptr;
}

// Skipping takes an experienced player straight on, while a newcomer only gets the finished
// picture and the button.
void HoleEscapeMatchmakingPopup::OnSkipAnimationClick() {
  KillAnimation();
  if (HoleEscapeEventInstance::IsTutorialCompleted())
    Continue();
  else
    m_continueButtonAnimator->ForceShow();
}

// The flag lets only the first call through, and it stays set until OnOpenPreAnimation clears it
// for the next opening.
Task<> HoleEscapeMatchmakingPopup::OpenNextScreenAndCloseThisAsync() {
  if (std::exchange(m_isLeaving, true)) co_return;  // a tap, while the next screen loads
  co_await ServiceLocator::Global()->Get<UIService>()->OpenScreenAsync<HoleEscapeScreen>(
      HoleEscapeScreenParameters(ScreenParams().Instance, true), UILayer::Popups, Lifetime());
  if (IsAlive()) Close();
}

// ---- The prize

void HoleEscapeRewardsPopup::Describe(Fields& f) {
  f(NAMED(m_rewardsContainer))(NAMED(m_claimButton))(NAMED(m_shareRewardInfoText))(NAMED(m_playerNameText))(NAMED(m_confettiVFX));
  f(NAMED(m_playerAvatar))(NAMED(m_otherPlayersAvatars));
  UIPopupOf::Describe(f);
}

void HoleEscapeRewardsPopup::OnInitialize() { m_claimButton->clicked.Add(this, &HoleEscapeRewardsPopup::OnClaim); }

// Starts afresh for each set of parameters: the claim flag is cleared and the views of an earlier
// prize are destroyed, or they would stand beside the new ones.
void HoleEscapeRewardsPopup::OnConfigureWithParams() {
  m_rewardsClaimed = false;
  for (const Ref<RewardView>& view : m_rewardViews)
    if (view) Destroy(view->object);
  m_rewardViews.clear();
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  // Without the factory no rewards are displayed, but they can still be claimed, since
  // ClaimRewards doesn't need the views.
  if (!looks) return;
  const RewardsListParser::List rewards = RewardsPopup::Merged(ScreenParams().Instance->EventPersistedData().PendingRewards);
  const bool isOne = rewards.size() == 1;  // it has the room for itself
  const Ref<GridLayout> grid = m_rewardsContainer->object->Get<GridLayout>();
  grid->cellSize = isOne ? Vec2(600) : Vec2(290, 330);
  // Views with an animator start hidden; OnOpenPreAnimation brings them in one by one.
  for (const Ptr<IReward>& reward : rewards)
    if (const Ref<RewardView> view =
            looks->SpawnRewardByContext(reward, isOne ? RewardContext::CurrencyBig : RewardContext::Default, m_rewardsContainer)) {
      m_rewardViews.push_back(view);
      if (view->Animator()) view->Animator()->Hide(true);
    }
}

void HoleEscapeRewardsPopup::OnOpenPreAnimation() {
  HoleEscapeEventInstance& event = *ScreenParams().Instance;
  // The surviving count includes the local player, so 8 survivors mean 7 others to share with.
  const int otherSurvivors = event.RuntimeData().CurrentLevel.SurvivingPlayersCount - 1;
  Fill(m_shareRewardInfoText, {Number(otherSurvivors)});
  const PlayerProfile player = event.GetLocalPlayerProfile();
  m_playerNameText->text = Text::Plain(player.m_Name);
  m_playerAvatar->Setup(player);
  // Only as many profiles are needed as can be displayed. With 2 others and 5 avatars two are
  // filled and three hidden; with 7 others all five are filled. Either way the loop reads no
  // further than what was asked for here.
  event.FillUpOtherPlayers(std::min(otherSurvivors, int(m_otherPlayersAvatars.size())));
  const std::vector<PlayerProfile>& others = event.EventPersistedData().OtherPlayers;
  for (int i = 0; i < int(m_otherPlayersAvatars.size()); ++i) {
    m_otherPlayersAvatars[i]->object->SetActive(i < otherSurvivors);
    if (i < otherSurvivors) m_otherPlayersAvatars[i]->Setup(event.GetProfileByName(others[i].m_Name));
  }
  // The rewards appear at 0.4, 0.5, 0.6 seconds and so on. A view without an animator still takes
  // up its turn.
  float delay = 0.4f;
  for (const Ref<RewardView>& view : m_rewardViews) {
    if (view->Animator()) Tween::Wait(delay, {.clock = Clock::Unscaled, .owner = view, .onComplete = [view] { view->Animator()->Show(); }});
    delay += 0.1f;
  }
  if (m_confettiVFX) {
    m_confettiVFX->object->SetActive(true);
    m_confettiVFX->Play();
  }
  SoundManager::PlaySound("Victory");
}

void HoleEscapeRewardsPopup::OnClosePreAnimation() {
  const Ref<HoleEscapeScreen> islands = ServiceLocator::Global()->Get<UIService>()->GetScreen<HoleEscapeScreen>();
  if (islands) islands->Get<UIAnimator>()->Hide(true);  // else they would flash up
}

// Claiming here as well pays the prize when the popup closes by another way than the claim button.
void HoleEscapeRewardsPopup::OnClosePostAnimation() { ClaimRewards(); }
void HoleEscapeRewardsPopup::OnClaim() {
  ClaimRewards();
  Close();
}

void HoleEscapeRewardsPopup::ClaimRewards() {
  const Ref<HoleEscapeEventInstance> event = ScreenParams().Instance;
  // The button and the closing both arrive here, so the flag is set before anything else and a
  // second call stops at once. The prize is paid only while the event still has pending rewards.
  if (std::exchange(m_rewardsClaimed, true) || !event || !event->HasPendingRewards()) return;
  event->CompleteMilestone(false, "", 1);
  event->RegisterEventAcknowledge();
  event->ClaimPendingRewards();
  RewardView::BurstGains(*object);
  AnalyticsController::TrackHomeWidgetClose();
}

// ---- The rules

void HoleEscapeTutorialPopup::Describe(Fields& f) {
  f(NAMED(m_playersText))(NAMED(m_levelsText))(NAMED(m_levels2Text))(NAMED(m_bigLevelsText))(NAMED(m_rewardCurrencyIcon));
  f(NAMED(m_rewardCurrencyValue))(NAMED(m_rewardsText))(NAMED(m_closeButton))(NAMED(m_skipAnimationButton))(NAMED(m_variantsStateToggle));
  UIPopupOf::Describe(f);
}

void HoleEscapeTutorialPopup::OnInitialize() {
  m_closeButton->clicked.Add(this, &HoleEscapeTutorialPopup::Close);
  m_skipAnimationButton->clicked.Add(this, &HoleEscapeTutorialPopup::OnSkipAnimationButtonClick);
}

// Picks the layout and the reward text by whether the event offers the perk. Without an event the
// default layout is set and the text stays as it is.
void HoleEscapeTutorialPopup::ApplyVariantForEvent(const Ref<HoleEscapeEventInstance>& event) {
  if (!event) return m_variantsStateToggle->SetState(VariantState::Default);
  const Ptr<RewardCurrency> perk = HoleEscapeTimedNoAdsPerkRewardView::PerkIn(*event), prize = FirstSharedCurrency(*event);
  m_variantsStateToggle->SetState(perk ? VariantState::TimedNoAdsPerk : VariantState::Default);
  // A missing prize still takes the first place with an empty text, so that the minutes stay the
  // second replacement.
  std::vector<std::string> replacements{prize ? ShortNumber(prize->Amount()) : ""};
  if (perk) replacements.push_back(Minutes(*perk));
  m_rewardsText->Show(perk ? "TXT_HOLE_ESCAPE_TUTORIAL_REWARDS_NO_ADS" : "TXT_HOLE_ESCAPE_TUTORIAL_REWARDS", std::move(replacements));
}

void HoleEscapeTutorialPopup::OnOpenPreAnimation() {
  const HoleEscapeEventInstance& event = *ScreenParams().Instance;
  const HoleEscapeRuntimeData run = event.RuntimeData();
  const std::string levels = Number(run.TotalLevelsCount);
  Fill(m_playersText, {Number(run.TotalPlayersCount)});
  Fill(m_levelsText, {levels});
  if (m_levels2Text) Fill(m_levels2Text, {levels});
  if (m_bigLevelsText) m_bigLevelsText->text = levels;
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  if (const auto prize = FirstSharedCurrency(event)) {
    // If the factory or the look is missing, the icon keeps its sprite and only the amount is
    // updated.
    if (const ResourceViewData* look = looks ? looks->GetInventoryResource(prize->ResourceType()) : nullptr)
      m_rewardCurrencyIcon->sprite = look->sprite;
    m_rewardCurrencyValue->text = ShortNumber(prize->Amount());
  }
  m_skipAnimationButton->object->SetActive(CanSkip());
  // A tap has to reach the skip button while the popup is still opening, so the block is lifted,
  // but only where skipping is allowed.
  if (CanSkip()) ServiceLocator::Global()->Get<UIService>()->BlockUI(false, "HoleEscapeTutorialPopup_AllowSkipAnimation");
  // The rules count as known once they open, not when they are closed. From then on the
  // matchmaking popup moves on by itself.
  HoleEscapeEventInstance::SetTutorialCompleted(true);
}

// Once the opening animation is over there is nothing left to skip.
void HoleEscapeTutorialPopup::OnOpenPostAnimation() { m_skipAnimationButton->object->SetActive(false); }

void HoleEscapeTutorialPopup::OnSkipAnimationButtonClick() {
  if (const Ref<UIAnimator> animator = Get<UIAnimator>()) animator->ForceShow(true);  // with all that it triggers
}

// ---- Time without adverts

static constexpr auto LockedOrCooling = {LiveEventState::Locked, LiveEventState::Cooldown};

void HoleEscapeTimedNoAdsPerkRewardView::Describe(Fields& f) {
  f(NAMED(m_rewardView));
  UIComponent::Describe(f);
}

// Gives the first reward of the event that is time without adverts, or null if it has none.
Ptr<RewardCurrency> HoleEscapeTimedNoAdsPerkRewardView::PerkIn(const HoleEscapeEventInstance& event) {
  for (const Ptr<IReward>& reward : event.GetRewards())
    if (auto currency = reward.As<RewardCurrency>(); currency && currency->ResourceType() == ResourceType::PerkTimedNoAds) return currency;
  return {};
}

// The first event that offers the perk decides, whichever popup is asking. The result is null when
// the service is missing or no event has the perk.
Ptr<RewardCurrency> HoleEscapeTimedNoAdsPerkRewardView::GetTimedNoAdsRewardFromEvent() {
  if (const auto escapes = ServiceLocator::FindGlobal<HoleEscapeService>())
    for (const auto& event : escapes->GetActiveEvents(LockedOrCooling))
      if (auto perk = PerkIn(*event)) return perk;
  return {};
}

// The view is hidden when no event offers the perk, and filled only if the factory is there too.
void HoleEscapeTimedNoAdsPerkRewardView::Refresh() {
  const Ptr<RewardCurrency> perk = GetTimedNoAdsRewardFromEvent();
  m_rewardView->object->SetActive(bool(perk));
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  if (perk && looks) m_rewardView->Initialize(perk, *looks);
}

void TimedNoAdsPerkTutorialPopup::Describe(Fields& f) {
  f(NAMED(m_closeButton));
  UIPopup::Describe(f);
}

void TimedNoAdsPerkTutorialPopup::OnInitialize() { m_closeButton->clicked.Add(this, &TimedNoAdsPerkTutorialPopup::Close); }
// Marked on opening, so ShouldTrigger is false from here on even if the popup is left at once.
void TimedNoAdsPerkTutorialPopup::OnOpenPreAnimation() {
  if (const auto perks = ServiceLocator::FindGlobal<PerksService>()) perks->SetTutorialCompletedForPerk(PerkType::TimedNoAds, true);
}

// Despite being a question it can write: in one case below it marks the tutorial as completed, and
// the test above that then answers false on later calls.
bool TimedNoAdsPerkTutorialPopup::HomeScreenTriggerStrategy::ShouldTrigger() const {
  const auto perks = ServiceLocator::FindGlobal<PerksService>();
  const auto escapes = ServiceLocator::FindGlobal<HoleEscapeService>();
  if (!perks || !perks->IsPerkEnabled(PerkType::TimedNoAds) || perks->IsTutorialCompletedForPerk(PerkType::TimedNoAds) || !escapes)
    return false;
  // With no events, or with the rules of the escape not yet seen, this popup is given up. The
  // rules popup has its own variant that names the perk and its minutes.
  if (escapes->Events.Count() == 0 || !HoleEscapeEventInstance::IsTutorialCompleted()) {
    perks->SetTutorialCompletedForPerk(PerkType::TimedNoAds, true);
    return false;
  }
  // Nothing is marked here, so while no event offers the perk the question stays open for the next
  // call.
  return bool(HoleEscapeTimedNoAdsPerkRewardView::GetTimedNoAdsRewardFromEvent());
}

Task<> TimedNoAdsPerkTutorialPopup::HomeScreenTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  co_await Quietly(
      ServiceLocator::Global()->Get<UIService>()->OpenScreenAndWaitForCloseAsync<TimedNoAdsPerkTutorialPopup>(UILayer::Popups, token));
}

}  // namespace game
