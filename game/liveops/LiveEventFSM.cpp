#include "game/liveops/LiveEventFSM.h"

#include "engine/base/Format.h"
#include "engine/base/Raised.h"
#include "game/levels/StageProgression.h"
#include "game/liveops/LiveEventInstance.h"

namespace game {

using State = LiveEventState;
using Controller = LiveEventStateController;

State Controller::OnUpdate(DateTime now) {
  // What was won is given first, even when the event has been called off meanwhile.
  if (Id() != State::Deactivated && !m_event.HasPendingRewards() && m_event.CheckDeactivationCondition()) return State::Deactivated;
  if (m_event.EventDebugModule().RestartFSM) return State::Init;
  return Update(now);
}

// ---- The states

struct LiveEventStateControllerInit : Controller {
  using Controller::Controller;
  State Id() const override { return State::Init; }
  void OnEnter(State, DateTime) override {
    m_event.EventDebugModule().RestartFSM = false;
    m_event.SetupInitialPersistentValues();
  }
  State Update(DateTime) override { return m_event.CheckValidEvent() ? State::Locked : State::Finished; }
};

struct LiveEventStateControllerLocked : Controller {
  using Controller::Controller;
  State Id() const override { return State::Locked; }
  void OnExit(State, DateTime) override { m_event.EventDebugModule().OverrideUnlockConditions = false; }
  State Update(DateTime) override {
    if (!m_event.CheckValidEvent()) return State::Finished;
    return m_event.CheckUnlockConditions() ? State::NotStarted : Id();
  }
};

struct LiveEventStateControllerNotStarted : Controller {
  using Controller::Controller;
  State Id() const override { return State::NotStarted; }
  void OnExit(State, DateTime) override { m_event.MarkAsAnnounced(); }
  State Update(DateTime) override {
    if (!m_event.CheckValidEvent()) return State::Finished;
    if (m_event.CheckStartDateReached()) return State::NotJoined;
    if (!m_event.WasAnnounced() && m_event.CheckCanBeAnnounced()) m_event.MarkAsAnnounced();
    return Id();
  }
};

struct LiveEventStateControllerNotJoined : Controller {
  using Controller::Controller;
  int m_initialTimesJoined = -1;
  State Id() const override { return State::NotJoined; }
  void OnEnter(State, DateTime) override {
    m_initialTimesJoined = m_event.EventPersistedData().TimesJoined;
    if (m_event.EventConfig->AutoJoin) m_event.JoinEvent();
  }
  State Update(DateTime now) override {
    if (m_initialTimesJoined < 0) OnEnter(Id(), now);  // it was in this state when the game closed
    if (!m_event.CheckValidEvent()) return State::Finished;
    if (m_event.EventPersistedData().TimesJoined > m_initialTimesJoined) return State::Running;
    return m_event.GetRemainingTime() < m_event.EventConfig->MinDuration ? State::Finished : Id();
  }
};

struct LiveEventStateControllerRunning : Controller {
  using Controller::Controller;
  State Id() const override { return State::Running; }
  State Update(DateTime) override {
    if (StageProgression::HasKeptWin()) return Id();  // what was won in time counts first
    return !m_event.CheckValidEvent() || m_event.CheckEndConditions() ? State::Finished : Id();
  }
};

struct LiveEventStateControllerFinished : Controller {
  using Controller::Controller;
  State Id() const override { return State::Finished; }
  void OnEnter(State, DateTime) override { m_event.Analytics().TrackOnFinish(m_event.EventPersistedData().Rank); }
  State Update(DateTime) override { return State::WaitingAcknowledge; }
};

struct LiveEventStateControllerWaitingAcknowledge : Controller {
  using Controller::Controller;
  State Id() const override { return State::WaitingAcknowledge; }
  void OnEnter(State, DateTime) override {
    const AcknowledgeEventFinished rule = m_event.EventConfig->AcknowledgeEventFinished;
    if (rule == AcknowledgeEventFinished::Never || (rule == AcknowledgeEventFinished::IfAnyProgress && !m_event.HasAnyProgress()))
      m_event.EventPersistedData().PendingAcknowledges.clear();
  }
  void OnExit(State, DateTime) override {
    m_event.EventPersistedData().CollectRewardsLimitTime = DateTime();
    m_event.ClearRewards(false);
  }
  State Update(DateTime now) override {
    LiveEventPersistedData& data = m_event.EventPersistedData();
    if (m_event.HasPendingRewards()) {
      if (m_event.EventConfig->AutoCollectRewards)
        m_event.GivePendingRewards();
      else if (data.CollectRewardsLimitTime == DateTime())
        m_event.SetupCollectRewardsLimitTime();
      else if (now > data.CollectRewardsLimitTime)
        m_event.ClearRewards(true);
      return Id();
    }
    if (!m_event.IsEventEndedAcknowledged()) return Id();
    if (m_event.EventConfig->Cooldown > Duration() && data.CooldownStartTime == DateTime()) data.CooldownStartTime = now;
    return State::Cooldown;
  }
};

struct LiveEventStateControllerCooldown : Controller {
  using Controller::Controller;
  State Id() const override { return State::Cooldown; }
  void OnEnter(State, DateTime) override { m_event.CheckCooldownFinished(true); }
  void OnExit(State, DateTime) override {
    m_event.EventPersistedData().CooldownStartTime = DateTime();
    m_event.EventDebugModule().SkipCooldown = false;
  }
  State Update(DateTime) override {
    if (!m_event.CheckNextEventIterationPossible()) return State::Deactivated;
    return m_event.CheckCooldownFinished(false) ? State::Init : Id();
  }
};

struct LiveEventStateControllerDeactivated : Controller {
  using Controller::Controller;
  static constexpr float ACTIVATION_CONDITION_CHECK_INTERVAL_SECONDS = 60;
  DateTime m_lastCheck;
  State Id() const override { return State::Deactivated; }
  void OnEnter(State, DateTime) override { m_lastCheck = DateTime(); }
  State Update(DateTime now) override {
    if (now >= m_lastCheck && (now - m_lastCheck).Seconds() < ACTIVATION_CONDITION_CHECK_INTERVAL_SECONDS) return Id();
    m_lastCheck = now;
    return m_event.CheckActivationCondition() ? State::Init : Id();
  }
};

// A state that this version of the game doesn't know.
struct LiveEventStateControllerUnsupported : Controller {
  LiveEventStateControllerUnsupported(LiveEventInstance& event, State stateId) : Controller(event), m_stateId(stateId) {}
  State Id() const override { return m_stateId; }
  void OnEnter(State, DateTime) override { throw Error("Attempting to enter unsupported state " + EnumName(m_stateId)); }
  State Update(DateTime) override { throw Error("Attempting to update unsupported state " + EnumName(m_stateId)); }
  const State m_stateId;
};

template <class T> static Ptr<Controller> MakeState(LiveEventInstance& event) { return Make<T>(event); }

static Ptr<Controller> CreateState(State state, LiveEventInstance& event) {
  switch (state) {
    case State::Init:
      return MakeState<LiveEventStateControllerInit>(event);
    case State::NotStarted:
      return MakeState<LiveEventStateControllerNotStarted>(event);
    case State::Locked:
      return MakeState<LiveEventStateControllerLocked>(event);
    case State::NotJoined:
      return MakeState<LiveEventStateControllerNotJoined>(event);
    case State::Running:
      return MakeState<LiveEventStateControllerRunning>(event);
    case State::Finished:
      return MakeState<LiveEventStateControllerFinished>(event);
    case State::WaitingAcknowledge:
      return MakeState<LiveEventStateControllerWaitingAcknowledge>(event);
    case State::Cooldown:
      return MakeState<LiveEventStateControllerCooldown>(event);
    case State::Deactivated:
      return MakeState<LiveEventStateControllerDeactivated>(event);
    default:
      return Make<LiveEventStateControllerUnsupported>(event, state);
  }
}

// ---- The machine

State LiveEventFSM::State() const { return m_event.EventPersistedData().State; }

Controller& LiveEventFSM::GetState(game::LiveEventState id) {
  Ptr<Controller>& controller = m_states[id];
  if (!controller) controller = CreateState(id, m_event);
  return *controller;
}

void LiveEventFSM::UpdateState(DateTime now) {
  m_updateAgain = true;
  if (m_isUpdating) return;
  const Raised raised(m_isUpdating);
  for (int changes = 0; changes < MaxChainedStateChanges;) {
    m_updateAgain = false;
    const game::LiveEventState state = State();
    const bool isKnown = state >= State::Init && state <= State::Deactivated;  // a stored one can be damaged
    const game::LiveEventState next = isKnown ? GetState(state).OnUpdate(now) : State::Init;
    if (next != state)
      ChangeState(next, now), ++changes;
    else if (!m_updateAgain)
      return;
  }
  m_event.LogError("Maximum amount of state changes in a frame reached! This is most likely due to a misconfigured FSM.", true);
}

void LiveEventFSM::ChangeState(game::LiveEventState newState, DateTime now) {
  const game::LiveEventState old = State();
  if (newState == old)
    return m_event.LogDebug(
        Format("Attempted to change to the state it is already in: <color=yellow><b>{0}</b></color>. Ignoring.", EnumName(newState)));
  if (old != State::Undefined) GetState(old).OnExit(newState, now);
  m_event.EventPersistedData().State = newState;
  m_event.LogDebug(
      Format("FSM State changed: <color=red><b>{0}</b></color> -> <color=green><b>{1}</b></color>.", EnumName(old), EnumName(newState)));
  OnStateChanged.Raise(old, newState);
  GetState(newState).OnEnter(old, now);
}

}  // namespace game
