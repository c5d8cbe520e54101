#pragma once
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"
#include "game/economy/Reward.h"
#include "game/liveops/LevelRaceBots.h"
#include "game/liveops/LevelRaceReports.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

class HomeUIService;
class LevelRaceWidget;
class UIService;
struct RewardsClaim;

enum class LevelRaceState {
  Locked,   // the player's level is too low
  Start,    // he may join
  Running,  // he has joined
  Claim,    // he has reached the line, and hasn't seen his result yet
  Ended,    // it went on without him: three were faster, or the time is up
  Finished  // nothing until the next window
};

class LevelRaceStateMachine : public Object {
public:
  LevelRaceState CurrentState() const { return m_state; }
  void SetState(LevelRaceState);
  void ReadCurrentState(const LevelRaceDataController&, const ITimeService&);

private:
  LevelRaceState m_state = LevelRaceState::Locked;
};

class LevelRaceServiceSettings : public Asset {
public:
  Ref<SceneObject> HomeWidgetPrefab, HomeWidgetPrefab_Old, PregameWidgetPrefab;
  int DefaultRequiredLevels = 3;            // where a stage's pack is missing
  std::vector<std::string> DefaultRewards;  // by rank, as in the packs
  Ref<SceneObject> GetHomeWidgetPrefab() const;
  void Describe(Fields&) override;
};

// The race: who wins a number of levels first, the player or four rivals. Each home scene makes it anew from the stored record.
class LevelRaceService : public Object, public virtual IService {
public:
  static Ptr<LevelRaceService> AtHome();  // none: the player is elsewhere
  static constexpr const char* AnalyticsRewardsSource = "level_race";
  LevelRaceService(Ptr<LevelRaceConfig>, Ref<LevelRaceServiceSettings>, Ptr<ITimeService>, Ptr<PlayerProfilesProviderService>,
                   Ptr<UIService>, Ptr<HomeUIService>);
  void Dispose() override;

  // ---- The race
  LevelRaceState CurrentState() const { return m_stateMachine->CurrentState(); }
  void StartStage();
  bool HasJustJoined = false;  // and hasn't seen his rivals yet
  void OnLevelFinished(bool won);
  static void KeepResult(bool won);  // of a level that ends now: it counts at home, however late that opens
  void CountKeptResult();
  void Claimed(bool won);  // the player has seen his result; won: and got his rewards
  void Reset();
  void Refresh(bool validateRanks);
  void ReadState();  // as Refresh, but the home widget isn't told
  int GetCurrentStageTarget() const;
  Ptr<LevelRacePackConfig> CurrentPack() const;  // may be none
  std::vector<Ptr<IReward>> GetCurrentStageReward(int rank) const;
  RewardsClaim CreateClaim(std::vector<Ptr<IReward>> rewards);  // granting them moves the race on
  void OnProgressionScreenOpened();
  std::optional<Duration> GetTimeDifference() const;  // until the window closes
  std::string RaceEventId() const;
  bool HasStarted() const { return m_data->HasStarted(); }
  bool DidPassEventTime() const { return m_data->DidPassEventTime(); }
  bool ThreeOpponentsAlreadyFinished() const { return m_data->ThreeOpponentsAlreadyFinished(); }
  int CurrentProgress() const { return m_data->CurrentProgress(); }
  int LastSeenProgress() const { return m_data->LastSeenProgress(); }
  int PlayerRank() const { return m_data->PlayerRank(); }
  int StageIndex() const { return m_data->StageIndex(); }
  const std::vector<LevelRaceBotProgress>& GetBotsProgress() const { return m_data->BotsProgress(); }
  std::vector<int> GetOnGoingRanks() const { return m_ranks->GetOngoingRanks(); }
  int PlayerOnGoingRank() const { return GetOnGoingRanks()[0]; }
  int GetNextAvailableRank() const { return m_ranks->GetNextAvailableRank(); }
  game::PlayerProfile PlayerProfile() const;
  const LevelRaceAnalyticsProvider& Analytics() const { return *m_analytics; }

  // ---- At home
  Task<> InitHomeView();
  bool ShouldTriggerHomeVisuals();
  Task<> TriggerHomeVisualsAsync(Token);
  Ref<SceneObject> GetPregameWidget() const;  // none: there is nothing to show
  void DestroyWidgetInstance();

  struct HomeAnimationTriggerStrategy : IConditionalTriggerStrategy {
    std::string TriggerId() const override { return "LevelRaceService.HomeAnimationTriggerStrategy"; }
    bool CanBePostponed() const override;
    bool ShouldTrigger() const override;
    bool IsPrize() const override { return AtHome() && AtHome()->ShouldOpenProgressionScreen(); }
    Task<> ExecuteAndAwaitAsync(Token) override;
  };

  void DEBUG_ScheduleOneHourLeftNotification(int remainingLevels), DEBUG_ScheduleBotCatchUpNotification();

private:
  Task<> InitAsync();
  std::vector<std::string> RewardsOnOffer() const;  // by rank
  void MoveOn(bool won);
  bool IsPastLastStage() const;  // and the first one follows
  bool IsOpen() const;           // active, and a window is open
  bool ShouldOpenInfoPopup() const, ShouldOpenProgressionScreen() const, DidComeFromGameplayStateAndWon() const;
  Task<> OpenInfoPopupAndWaitForCloseAsync(Token), OpenProgressionScreenAndWaitForCloseAsync(Token);
  void OnBeforeNotificationsSchedule();
  DateTime LocalEnd() const;  // of the window, on the player's clock
  std::string GetBotName(int index) const;

  Ptr<LevelRaceConfig> m_config;
  Ref<LevelRaceServiceSettings> m_settings;
  Ptr<ITimeService> m_timeService;
  Ptr<PlayerProfilesProviderService> m_profiles;
  Ptr<UIService> m_uiService;
  Ptr<HomeUIService> m_homeUIService;
  std::vector<Ptr<LevelRacePackConfig>> m_packs;
  Ptr<LevelRaceDataController> m_data;
  Ptr<LevelRaceBotsManager> m_bots;
  Ptr<LevelRaceRankProgressCalculator> m_ranks;
  Ptr<LevelRaceNotificationsManager> m_notifications;
  Ptr<LevelRaceStateMachine> m_stateMachine = Make<LevelRaceStateMachine>();
  Ptr<LevelRaceAnalyticsProvider> m_analytics;
  Ref<LevelRaceWidget> m_homeWidget;
  CancelSource m_disposed;
  bool m_initialized = false, m_initializingHomeView = false, m_didValidateIntro = false;
};

}  // namespace game
