#pragma once
#include "game/core/PersistentValue.h"
#include "game/liveops/HoleEscapeLiveEventConfig.h"
#include "game/liveops/LiveEventService.h"
#include "game/player/PlayerProfile.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

class PlayerProfilesProviderService;
class SignalService;
struct AppExitWhilePlayingSagaMapSignal;
struct GameFinishedSignal;

class HoleEscapeServiceSettings : public Asset {
public:
  Ref<SceneObject> HomeWidgetPrefab, HomeWidgetPrefab_Old;
  Ref<SceneObject> GetHomeWidgetPrefab() const;
  void Describe(Fields&) override;
};

struct HoleEscapePersistedData : LiveEventPersistedData {
  int CurrentLevel = 0;  // being played; 7: all are won
  bool PlayerLost = false;
  int LastDisplayedLevel = 0;  // that the player has seen himself reach
  bool JoinPopupDisplayed = false;
  std::vector<PlayerProfile> OtherPlayers, PreviousLevelOtherPlayers;             // who is still in, and was before the last level
  bool operator==(const HoleEscapePersistedData& o) const { return this == &o; }  // whoever changes it forces the write
  void Describe(Fields&);
};

struct HoleEscapeRuntimeData {  // the run as its screens show it
  struct LevelData {
    int LevelIndex = 0, SurvivingPlayersCount = 0;
    std::vector<PlayerProfile> OtherPlayerProfiles;
  };
  LevelData CurrentLevel, PreviousLevel;
  int TotalLevelsCount = 0, TotalPlayersCount = 0;
  bool PlayerLost = false;
};

class HoleEscapeDebugModule : public LiveEventDebugModule {
public:
  using LiveEventDebugModule::LiveEventDebugModule;
  std::string ShowUIDebugPanelsPrefsKey() const { return "HoleEscapeDebugModule" + Id + ".ShowUIDebugPanels"; }
  bool ShowUIDebugPanels() const;
  void SetShowUIDebugPanels(bool);
  Event<bool> OnShowUIDebugPanelsChanged;
};

class HoleEscapeEventInstance;
using HoleEscapeParams = LiveEventService<HoleEscapeEventInstance, HoleEscapeLiveEventConfig>::UIInstanceScreenParams;

// Seven levels in a row. Whoever loses one is out, and whoever gets there in time shares the prize. The others are made up: they fall out
// as the milestone says.
class HoleEscapeEventInstance : public LiveEventInstance, public IConditionalTriggerStrategy {
public:
  static constexpr const char *CurrencySource = "HoleEscapeEvent", *TutorialPrefsKey = "HoleEscapeService.TutorialCompleted";
  HoleEscapeEventInstance(Ref<HoleEscapeServiceSettings>, Ptr<SignalService>, Ptr<PlayerProfilesProviderService>,
                          Ptr<HoleEscapeLiveEventConfig>, Ptr<ITimeService>, Ptr<InventoryService>);
  void Dispose() override;

  const Ptr<HoleEscapeLiveEventConfig> Config;
  HoleEscapePersistedData& EventPersistedData() override { return *m_persistentData.Value(); }
  const HoleEscapePersistedData& EventPersistedData() const { return *m_persistentData.Value(); }
  HoleEscapeRuntimeData RuntimeData() const;
  const HoleEscapeMilestone& CurrentMilestone() const;  // they repeat
  const std::vector<HoleEscapeMilestone>& EventMilestones() const { return Config->HoleEscapeEventMilestones; }
  std::vector<Ptr<IReward>> GetRewards() const, GetSharedRewards() const;
  PlayerProfile GetLocalPlayerProfile() const;
  PlayerProfile GetProfileByName(const std::string& name) const;        // one that is gone keeps his name, with a stand-in picture
  std::vector<PlayerProfile> GetRandomPlayerProfiles(int count) const;  // who aren't in this run
  void FillUpOtherPlayers(int count);                                   // that many at least are in the run

  bool IsLossUnseen() const { return State() == LiveEventState::WaitingAcknowledge && EventPersistedData().PlayerLost; }
  void NotifyEventProgressDisplayed(), NotifyJoinPopupDisplayed();
  static bool IsTutorialCompleted();
  static void SetTutorialCompleted(bool completed);

  void SavePersistentData() override { m_persistentData.SetValueForced(m_persistentData); }
  HoleEscapeDebugModule& DebugModule() { return m_debugModule; }
  LiveEventDebugModule& EventDebugModule() override { return m_debugModule; }
  using LiveEventInstance::EventDebugModule;
  bool CheckEndConditions() const override;
  bool HasAnyProgress() const override;
  bool CheckCooldownFinished(bool triggerUpdateIfFinished) override;
  bool ShouldShowWidget() const override;

  // ---- At home it shows by itself what is new
  std::string TriggerId() const override { return Config->Id; }
  bool CanBePostponed() const override;
  bool ShouldTrigger() const override;
  bool IsPrize() const override;  // a run is over, won or lost
  Task<> ExecuteAndAwaitAsync(Token) override;

  // ---- For developers
  int DEBUG_GetCurrentChallengeIndex() const { return EventPersistedData().CurrentMilestoneIndex; }
  void DEBUG_SimulateGameFinished(bool didWin);
  void DEBUG_AdvanceToLastLevel(), DEBUG_WinChallenge(), DEBUG_LoseChallenge();
  void DEBUG_RestartMilestone(bool restartFSM) override;

private:
  void OnResetPersistedData() override { m_persistentData.Reset(); }
  void OnFSMStateChanged(LiveEventState previousState, LiveEventState newState) override;
  void OnGameFinished(const GameFinishedSignal&);
  void OnAppExit(const AppExitWhilePlayingSagaMapSignal&);  // the level that was left is lost
  void SetupInitialPersistentValues() override;
  void StartRun(), ForgetRun();
  void ScheduleLastStage() const;
  DateTime LocalEnd() const;
  std::vector<PlayerProfile> GetNextOtherPlayers() const;
  Ref<LiveEventWidget> CreateWidget() override;
  std::string InventoryTransactionSubPlacement() const override { return "hole_escape"; }
  Ref<HoleEscapeServiceSettings> m_settings;
  Ptr<SignalService> m_signalService;
  Ptr<PlayerProfilesProviderService> m_playerProfilesProviderService;
  PersistentValue<std::shared_ptr<HoleEscapePersistedData>> m_persistentData;
  HoleEscapeDebugModule m_debugModule;
};

class HoleEscapeService : public LiveEventService<HoleEscapeEventInstance, HoleEscapeLiveEventConfig>, public IConditionalTriggerStrategy {
public:
  HoleEscapeService(Ref<HoleEscapeServiceSettings>, Ptr<SignalService>, Ptr<PlayerProfilesProviderService>,
                    std::vector<Ptr<HoleEscapeLiveEventConfig>>, Ptr<ITimeService>, Ptr<InventoryService>);
  void InitHomeView();  // their widgets
  bool IsAnyRunning() const;
  bool HasUnseenLoss() const;
  void MarkLossAsSeen();  // home needn't tell it any more
  std::string TriggerId() const override { return "HoleEscapeService"; }
  bool CanBePostponed() const override;
  bool ShouldTrigger() const override { return !EventInstancesToTrigger().empty(); }
  bool IsPrize() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;

private:
  Ptr<HoleEscapeEventInstance> CreateEventInstance(Ptr<HoleEscapeLiveEventConfig>) override;
  std::vector<Ptr<HoleEscapeEventInstance>> EventInstancesToTrigger() const;
  Ref<HoleEscapeServiceSettings> m_settings;
  Ptr<SignalService> m_signalService;
  Ptr<PlayerProfilesProviderService> m_playerProfilesProviderService;
};

}  // namespace game
