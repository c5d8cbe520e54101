/*
 * Lays out the popup of one tournament and what stands in it: the ranking with its cells, the
 * tutorial and the large preview of the item. The params bring the tournament's config and, if
 * wanted, another scheduler, and the popup reaches them through Config() and Scheduler(). From
 * there it moves through InternalState, from the offer to the ranking to the result. Two nested
 * strategies tell the home screen whether the popup is due, one for today's tournament and one for
 * a finished one.
 */
#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "game/levels/HintBalloonView.h"
#include "game/liveops/LiveOpsDailyEventButton.h"
#include "game/liveops/LiveOpsEventOffer.h"
#include "game/player/PlayerProfileView.h"
#include "game/ui/ConditionalTrigger.h"
#include "game/ui/DynamicScrollView.h"
#include "game/ui/UIScreen.h"

namespace game {

// A declaration is enough, as the class is named here only in Ref members and reference
// parameters.
class RVButton;

// ---- The ranking

struct LiveOpsLeaderboardCellData {
  LiveOpsPlayerData PlayerData;
  int Rank = 0;  // from 1
  bool IsPlayer = false;
  int TargetScore = 0;
  Ref<Sprite> ScoreIcon;
  std::string ScoreTextFormat = "{0}";
  LiveOpsEventRewardData RewardData;
  // Equality looks at the rank alone: two records with rank 3 are equal even if their scores or
  // names differ. To find out whether a score has changed, compare the fields themselves.
  bool operator==(const LiveOpsLeaderboardCellData& other) const { return Rank == other.Rank; }
};

class LiveOpsLeaderboardCell : public UIComponent, public IListingItem<LiveOpsLeaderboardCellData> {
public:
  void Init(LiveOpsLeaderboardCellData) override;
  void ShowRewards() { _rewardHintBalloon->ShowDuring(3, true); }
  void HideRewards() { _rewardHintBalloon->Hide(true); }
  void Describe(Fields&) override;

private:
  Ref<Image> _bg, _avatarBg, _scoreIcon, _scoreBg, m_medal;
  Ref<Text> _rank, _scoreText;
  Ref<PlayerProfileView> _playerProfileView;
  Ref<LayoutElement> _maskAvatarLayoutElement;
  Ref<SceneObject> _rewardContent;
  Ref<HintBalloonViewWithRewards> _rewardHintBalloon;
  Color _goldColor, _silverColor, _bronzeColor, _defaultColor, m_textColor, m_playerTextColor;
  Ref<Sprite> _playerBg, _botBg, _playerScoreBg, _botScoreBg;
  std::vector<Ref<Sprite>> m_medals;  // in place of the first numbers
};

// Adds nothing to the template, but gives this pairing of cell and data a class name of its own.
class LiveOpsLeaderboardDynamicScrollView : public DynamicScrollView<LiveOpsLeaderboardCell, LiveOpsLeaderboardCellData> {};

// ---- What stands in the popup

// Explains the tournaments; by itself only once.
class LiveOpsEventTutorial : public UIComponent {
public:
  static constexpr const char *AUTO_SHOW_PREFIX = "LiveOpsEventTutorial_AutoShow", *TITLE_KEY = "TXT_LIVE_OPS_TUTORIAL_HEADER",
                              *STEP_1_KEY = "TXT_LIVE_OPS_TUTORIAL_STEP_1", *STEP_2_KEY = "TXT_LIVE_OPS_TUTORIAL_STEP_2",
                              *STEP_3_KEY = "TXT_LIVE_OPS_TUTORIAL_STEP_3", *TAP_TO_CONTINUE_KEY = "TXT_LIVE_OPS_TUTORIAL_CONTINUE";
  // Joins prefix and type id, so "X" gives "LiveOpsEventTutorial_AutoShow_X". Each type of
  // tournament thus has its own key, and all of them share the prefix.
  static std::string SeenTutorialKey(const std::string& typeId) { return std::string(AUTO_SHOW_PREFIX) + "_" + typeId; }
  static bool HasSeenTutorial(const std::string& typeId);
  static void SetSeenTutorial(const std::string& typeId);
  static void DEBUG_ResetTutorialForAllEvents();
  void AutoShow(const LiveOpsEventConfig&);
  void Show(const LiveOpsEventConfig&, float duration);
  void Hide();
  void Describe(Fields&) override;

private:
  Ref<CanvasGroup> _canvasGroup;
  Ref<Text> _title, _step1Text, _step2Text, _step3Text, _tapToContinueText;
};

// What a tournament is about, large.
class ItemPreview : public UIComponent {
public:
  void Setup(const LiveOpsEventConfig&);
  void DestroyItemPreview();
  void Describe(Fields&) override;

private:
  // The instance comes by value, so the coroutine holds a Ref of its own while it is suspended,
  // even if itemPreview is replaced or cleared meanwhile.
  Task<> AddSeasonalThemeDecorationsIfNeeded(Ref<SceneObject> instance);
  // The end of the component takes the same way as an explicit call, so DestroyItemPreview can run
  // a second time and has to cope with a preview that is already gone.
  void OnDestroyed() override { DestroyItemPreview(); }
  Ref<Transform> _parent;
  Ref<SceneObject> itemPreview;
};

class LiveOpsItemPreview : public Component {  // the plate on which it stands
public:
  bool Active() const { return object->IsActiveSelf(); }
  void SetActive(bool active) { object->SetActive(active); }
};

// ---- The popup

struct LiveOpsEventPopupParams : IUIScreenParams {
  // Has to be set before the popup uses it, because Config() dereferences it without a check.
  LiveOpsEventConfigPtr EventConfig;
  ILiveOpsEventScheduler* Scheduler = nullptr;  // none: the real one; another one outlives the popup
};

// One tournament: the offer to join, then the ranking, then the result with the prize.
class LiveOpsEventPopup : public UIPopupOf<LiveOpsEventPopupParams>, public LiveOpsEventOffer {
public:
  // Go through this for a tournament's data rather than to the singleton, or a scheduler given in
  // the params is passed over. With none given, Instance() must already have an object.
  ILiveOpsEventScheduler& Scheduler() const {
    return ScreenParams().Scheduler ? *ScreenParams().Scheduler : *LiveOpsEventScheduler::Instance();
  }
  void JoinEvent(), OpenTutorial(), CollectReward(), HideAllHintBalloons();
  void OnJoinRVCompleted(RVButton&, bool success), OnResultsRVCompleted(RVButton&, bool success);
  void Describe(Fields&) override;

  struct HomeScreenTriggerStrategy : IConditionalTriggerStrategy {  // today's, once the player has come home
    std::string TriggerId() const override { return "LiveOpsEventPopup.HomeScreenTriggerStrategy"; }
    bool CanBePostponed() const override { return true; }
    bool ShouldTrigger() const override;
    Task<> ExecuteAndAwaitAsync(Token token) override { return ShowAndWaitForCloseAsync(std::move(token)); }
  };
  // One that is over: who has won is led to his prize; one that was lost goes, with its button. Asking counts.
  struct FinishedLiveOpsHomeScreenTriggerStrategy : IConditionalTriggerStrategy {
    std::string TriggerId() const override { return "FinishedLiveOpsHomeScreenTriggerStrategy"; }
    bool CanBePostponed() const override { return true; }
    bool ShouldTrigger() const override;
    bool IsPrize() const override { return true; }
    Task<> ExecuteAndAwaitAsync(Token) override;

  private:
    // Being mutable, it can be written by the const ShouldTrigger, so asking may leave a trace in
    // the strategy that ExecuteAndAwaitAsync then finds.
    mutable LiveOpsEventConfigPtr m_eventToShow;
  };

private:
  // In the order of a tournament's life: offer, ranking, result. The two crossover states stand
  // for the time in which one content gives way to the next, when neither is fully in place.
  enum class InternalState { Intro, InProgressCrossover, InProgress, ResultsCrossover, Results };
  struct TextKeys {
    static constexpr const char *IntroTimerTitle = "TXT_LIVE_OPS_INTRO_TIMER_TITLE",
                                *InProgressTimerTitle = "TXT_LIVE_OPS_IN_PROGRESS_TIMER_TITLE", *WinnerTitle = "TXT_LIVE_OPS_WINNER_TITLE",
                                *LoserTitle = "TXT_LIVE_OPS_LOSER_TITLE", *WinnerButton = "TXT_LIVE_OPS_WINNER_BUTTON",
                                *LoserButton = "TXT_LIVE_OPS_LOSER_BUTTON";
  };
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  // Done at each return of the focus, since the number of tickets may have changed while another
  // screen was in front.
  void OnGetFocus() override { ShowTickets(); }
  void OnLoseFocus() override;
  void ShowTickets();  // how many the player has, while something costs one
  // The back button goes the way of the close buttons, so what CloseOrCollect does about a prize
  // holds for both.
  void OnBackButton() override { CloseOrCollect(); }
  // The return type needs its namespace, because inside the class the method's name hides the enum
  // of the same name.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void OnFrame() override;
  const LiveOpsEventConfig& Config() const { return *ScreenParams().EventConfig; }
  void ShowHeader(bool isFinished), ShowSeparator(bool isFinished, bool hasWon, float duration);
  void ShowIntro(bool shown), ShowLeaderboard(bool shown), ShowResults(bool shown);
  void RefreshTimer(const char* titleKey, const std::string& time);
  void SetHeight(float height);
  // The change is a function held by value and may run after the caller has returned, so it must
  // not capture the caller's locals by reference.
  void Crossover(std::function<void()> change);  // between two contents
  Task<> FillLeaderboard();
  void CloseWhenSeen();
  // The data isn't const, just as in the scheduler's PlayersRank, which sorts the stored opponents
  // in place.
  std::vector<LiveOpsLeaderboardCellData> DataList(LiveOpsEventData&, int& playerIndex);
  void CloseOrCollect();  // what the close buttons do
  void CollectAction(RewardsTransactionInfo);

  Ref<LocalizedText> m_headerTitleText;
  Ref<ItemPreview> m_headerItemPreview;
  Ref<LiveOpsItemPreview> m_headerItemPreviewCamera;
  Ref<CanvasGroup> m_infoButtonCanvas, m_timerCanvas, m_eventIsOverCanvas, m_rewardPreviewCanvas, m_contentCrossover;
  Ref<Button> m_closeButton, m_backgroundCloseButton, m_joinDefaultButton, m_resultsButton;
  Ref<RectTransform> m_mainContent;
  Ref<Text> m_timerTitleText, m_timerText, m_eventIsOverText, m_rewardPreviewCoins, m_rewardPreviewGems, m_introTitle;
  Ref<Text> m_resultsRankText, m_resultsScoreTitleText, m_resultsScoreText, m_rewardCoinsText, m_rewardGemsText, m_resultsButtonText;
  Ref<Image> m_eventIsOverImage;
  Ref<SceneObject> m_rewardPreviewCoinsContent, m_rewardPreviewGemsContent, m_introContent, m_resultsContent, m_resultsMedal,
      m_rewardContent;
  Ref<SceneObject> m_rewardCoinsContent, m_rewardGemsContent, m_noRewardContent;
  Ref<RVButton> m_joinWithRVButton, m_resultsRvButton;
  Ref<LiveOpsLeaderboardDynamicScrollView> m_leaderboardScrollView;
  Ref<LiveOpsEventTutorial> m_tutorial;
  float m_introContentHeight = 0, m_inProgressContentHeight = 0, m_finalContentHeight = 0;
  Color m_eventIsOverLoserColor, m_eventIsOverWinnerColor;
  Ref<AudioSource> m_audioSource;
  // No count of seconds from a real clock is -1, so the first comparison finds a new second.
  int64_t m_lastSecondUpdate = -1;
  InternalState m_currentState = InternalState::Intro;
  bool m_unknownResourceExceptionTriggered = false, m_isCollecting = false;
};

}  // namespace game
