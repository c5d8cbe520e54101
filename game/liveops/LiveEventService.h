/*
 * Keeps one instance for each usable configuration and looks them up by id or by activity. A
 * derived class supplies CreateEventInstance and calls Initialize, which fills Events from the
 * configurations; GetEvent and GetActiveEvents then read that map. DestroyEventInstance and
 * Dispose both dispose an instance before dropping it from the map.
 */
#pragma once
#include "game/core/IService.h"
#include "game/core/LogChannels.h"
#include "game/core/ResourceType.h"
#include "game/core/ServiceLocator.h"
#include "game/liveops/LiveEventInstance.h"
#include "game/ui/IUIScreen.h"

namespace game {

// The events of one kind: an instance for each of its configurations. Those come from outside, so each may fail for itself.
template <class TInstance, class TConfig> class LiveEventService : public virtual Object, public virtual IService {
public:
  struct UIInstanceScreenParams : IUIScreenParams {
    explicit UIInstanceScreenParams(Ref<TInstance> instance = {}) : Instance(std::move(instance)) {}
    Ref<TInstance> Instance;
  };
  LiveEventService(std::vector<Ptr<TConfig>> configs, Ptr<ITimeService> timeService, Ptr<InventoryService> inventoryService)
      : m_configs(std::move(configs)), m_timeService(std::move(timeService)), m_inventoryService(std::move(inventoryService)) {}

  void Dispose() override {
    for (auto [id, event] : Events) event->Dispose();
    Events.Clear();
  }
  // Without an id: the only one, or the first that is active. None: there is none.
  Ptr<TInstance> GetEvent(const std::string& eventId = {}) const;
  std::vector<Ptr<TInstance>> GetActiveEvents(const std::vector<LiveEventState>& statesToExclude = {}) const;
  void DestroyEventInstance(const std::string& eventId);
  OrderedMap<std::string, Ptr<TInstance>> Events;

protected:
  // It calls the pure virtual CreateEventInstance, which can't reach a derived class's override
  // while this base's own constructor runs.
  void Initialize();  // for the end of the last constructor
  virtual Ptr<TInstance> CreateEventInstance(Ptr<TConfig>) = 0;
  const std::vector<Ptr<TConfig>> m_configs;
  const Ptr<ITimeService> m_timeService;
  const Ptr<InventoryService> m_inventoryService;
};

template <class TInstance, class TConfig> void LiveEventService<TInstance, TConfig>::Initialize() {
  for (size_t i = 0; i < m_configs.size(); ++i) {
    const Ptr<TConfig>& config = m_configs[i];
    // A null configuration, an empty id or an id already taken is logged and skipped, so the first
    // of two duplicates stays.
    if (!config || config->Id.empty() || Events.Contains(config->Id))
      LogChannels::LiveOps.LogError("[LiveEventService] Initialize: invalid config[" + std::to_string(i) + "] for " +
                                    NameInCode(engine::detail::TypeText<TInstance>()));
    else
      Guard("the event " + config->Id, [&] { Events.Add(config->Id, CreateEventInstance(config)); });
  }
}

template <class TInstance, class TConfig> Ptr<TInstance> LiveEventService<TInstance, TConfig>::GetEvent(const std::string& eventId) const {
  if (!eventId.empty()) {
    if (const Ptr<TInstance>* event = Events.Find(eventId)) return *event;
    LogChannels::LiveOps.LogError("[LiveEventService] GetEvent: event with ID '" + eventId + "' not found.");
    return {};
  }
  // The sole event is returned even when it isn't active. With none at all the warning below is
  // still logged and the result is empty.
  if (Events.Count() == 1) return (*Events.begin()).value;
  LogChannels::LiveOps.LogWarning(
      "[LiveEventService] GetEvent: we need an event instance id because we have more than one event instance configured. Returning first "
      "activated event");
  for (auto [id, event] : Events)
    if (event->EventConfig->IsActive) return event;
  return {};
}

template <class TInstance, class TConfig> std::vector<Ptr<TInstance>> LiveEventService<TInstance, TConfig>::GetActiveEvents(
    const std::vector<LiveEventState>& statesToExclude) const {
  std::vector<LiveEventState> out = statesToExclude;
  // These states are left out whatever the caller asks. Passing Cooldown as well leaves Locked,
  // NotJoined, Running, Finished and WaitingAcknowledge.
  out.insert(out.end(), {LiveEventState::Undefined, LiveEventState::Init, LiveEventState::NotStarted, LiveEventState::Deactivated});
  std::vector<Ptr<TInstance>> active;
  for (auto [id, event] : Events)
    if (event->CheckActivationCondition() && std::find(out.begin(), out.end(), event->State()) == out.end()) active.push_back(event);
  return active;
}

template <class TInstance, class TConfig> void LiveEventService<TInstance, TConfig>::DestroyEventInstance(const std::string& eventId) {
  // The local pointer keeps the instance usable until its configuration's id has been read. That
  // id is used for the removal because eventId may be empty, in which case GetEvent has chosen the
  // event.
  const Ptr<TInstance> event = GetEvent(eventId);
  if (!event) return;
  event->Dispose();
  Events.Remove(event->EventConfig->Id);
}

}  // namespace game
