/*
 * Runs the tournaments inside a match, from putting their things on the map to showing how many
 * the player has eaten. Init makes an entry in allEvents and a counter for each event in progress,
 * then SpawnObjects waits for the hat and the movables and fills the map. Things that are eaten
 * come back through Replace, while the scheduler's OnCollectItem refreshes the counters. The
 * number shown is read from the event's TempCounter, so the HUD keeps no count of its own.
 */
#include "game/hud/LiveOpsGameplayHUD.h"

#include "engine/base/Random.h"
#include "engine/motion/Tween.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/core/UIExtensions.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/feel/SoundManager.h"
#include "game/hole/FallingObject.h"
#include "game/levels/Referee.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace game {

// ---- A counter

void LiveOpsGameplayItemCounter::Describe(Fields& f) {
  f(NAMED(counter))(NAMED(icon))(NAMED(_particlesPrefab))(NAMED(m_updateSound))(NAMED(m_startHidden));
}

void LiveOpsGameplayItemCounter::Setup(const LiveOpsEventData& event, Ref<Transform> particleParent) {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const ResourceViewData* look = looks ? looks->GetLiveOpsTournamentsResource(event.LiveOpsTournamentsResourceType) : nullptr;
  if (look) icon->sprite = look->sprite;
  counter->text = "0";
  // Without a parent or a prefab there are no particles, and the count then changes without
  // waiting for a flight.
  if (particleParent && _particlesPrefab) {
    _particlesImage = Instantiate(_particlesPrefab, {.parent = particleParent})->Get<UIParticles>();
    _particlesImage->sprite = icon->sprite;
    // The particles are drawn to the icon, so the things seem to fly into the counter.
    _particlesImage->attractor = icon->transform;
  }
  if (m_startHidden) Hide();
}

void LiveOpsGameplayItemCounter::SetCounter(int newVal) {
  // The first count above zero reveals a counter that started hidden. The exchange clears the
  // flag, so Show is called here just once.
  if (newVal > 0 && std::exchange(m_startHidden, false)) Show();
  if (_particlesImage) {
    _particlesImage->vortex = float(Random::Range(-1, 2));
    _particlesImage->Play();
  }
  Start(ShowLater(newVal));
}

Task<> LiveOpsGameplayItemCounter::ShowLater(int value) {  // when what flies has arrived
  // The number waits for one particle lifetime, so it changes as the particles reach the icon;
  // without particles the delay is 0.
  const float flight = _particlesImage ? _particlesImage->lifetime : 0;
  // Quietly gives true when the wait was cut short, here by the end of the counter's lifetime, so
  // the texts are not touched after that.
  if (co_await Quietly(Delay(flight, Clock::Scaled, Lifetime()))) co_return;
  counter->text = std::to_string(value);
  Tween::Punch(*transform, 0.2f, 0.25f, 1, 0.1f);
  if (!m_updateSound.empty()) SoundManager::PlaySound(m_updateSound);
}

void LiveOpsGameplayItemCounter::OnDestroyed() {
  // The particles hang under the parent given to Setup and not under this counter, so they have to
  // be destroyed separately.
  if (_particlesImage) Destroy(_particlesImage->object);
}

// ---- All of them

void LiveOpsGameplayHUD::Describe(Fields& f) { f(NAMED(m_counterPrefab))(NAMED(countersContainer))(NAMED(_countersCanvasGroup)); }

void LiveOpsGameplayHUD::OnStarted() {
  m_liveOpsEventScheduler = LiveOpsEventScheduler::Instance();
  if (!m_liveOpsEventScheduler || !m_liveOpsEventScheduler->Enabled()) return;
  m_liveOpsEventScheduler->OnCollectItem.Add(this, &LiveOpsGameplayHUD::OnCollectObject);
  Referee::OnCollect().Add(this, &LiveOpsGameplayHUD::Replace);
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<LiveOpsGameplayJoinEventSignal>(this, &LiveOpsGameplayHUD::OnLiveOpsGameplayJoinEvent);
  // The spawner may be there already or appear later. In the second case Init runs from the event
  // and looks it up itself.
  spawner = FindFirst<LiveOpsObjectsSpawners>();
  if (spawner)
    Init();
  else
    LiveOpsObjectsSpawners::OnSpawnerInstantiated().Add(this, &LiveOpsGameplayHUD::Init);
}

void LiveOpsGameplayHUD::OnDestroyed() {
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<LiveOpsGameplayJoinEventSignal>(this, &LiveOpsGameplayHUD::OnLiveOpsGameplayJoinEvent);
}

void LiveOpsGameplayHUD::Init() {
  if (!spawner) spawner = FindFirst<LiveOpsObjectsSpawners>();
  // Init may run several times, for the spawner and for each join. Events already in allEvents are
  // skipped, which keeps their counters and spawned counts.
  for (const LiveOpsEventConfigPtr& config : m_liveOpsEventScheduler->GetAllEventsConfigsInProgress()) {
    LiveOpsEventDataPtr event;
    if (allEvents.contains(config->EventId()) || !m_liveOpsEventScheduler->TryGetEventDataFor(*config, event)) continue;
    Running& running = allEvents[config->EventId()];
    running.config = config;
    // SpawnerType is a set of flags, so the Movable bit is tested on its own and may be combined
    // with others.
    const bool mayWalk = int(config->SpawnerType) & int(LiveOpsEventSpawnerType::Movable);
    // The walking asset goes in before the standing one. An empty path means there is no such
    // variant and is passed over without an error.
    for (const std::string& path : {mayWalk ? config->MovableTargetObjectAssetPath : "", config->TargetObjectAssetPath}) {
      if (path.empty()) continue;
      if (const Ref<SceneObject> asset = Assets::Load<SceneObject>(path))
        running.assets.push_back(asset);
      else
        LogChannels::LiveOps.LogError("[LiveOpsGameplayController] Asset with path " + path + " not found in resources");
    }
    // The count belongs to one match, so it starts from zero here, in step with the "0" that Setup
    // writes.
    event->LocalPlayer->TempCounter = 0;
    running.counter = Instantiate(m_counterPrefab->object, {.parent = countersContainer})->Get<LiveOpsGameplayItemCounter>();
    const auto ui = ServiceLocator::FindGlobal<UIService>();
    running.counter->Setup(*event, ui ? ui->UIRoot->GetLayerRoot(UILayer::HUD) : Ref<Transform>());
  }
  // This also starts again for events that were known before; isSpawning and spawnedCount keep
  // them from getting too many things.
  if (!allEvents.empty()) Start(SpawnObjects());
}

void LiveOpsGameplayHUD::ShowCounters() { CanvasGroupExtensions::Fade(*_countersCanvasGroup, 1); }
void LiveOpsGameplayHUD::ForceHideCounters() { CanvasGroupExtensions::Fade(*_countersCanvasGroup, 0, {}, 0, false); }

Task<> LiveOpsGameplayHUD::SpawnObjects() {
  // The hat has to be loaded before the first thing appears, because it is put on at the moment of
  // spawning and not added afterwards.
  if (!co_await LoadSeasonalThemeAssets()) co_return;
  // The spawner may vanish during the wait, so its absence ends the wait too and is checked once
  // more behind it.
  if (co_await Quietly(Until([this] { return !spawner || spawner->IsMovablesManagerInitialized(); }, Lifetime())) || !spawner) co_return;
  for (auto& [id, running] : allEvents) Start(SpawnMissingObjectsForEvent(running.config));
}

Task<bool> LiveOpsGameplayHUD::LoadSeasonalThemeAssets() {
  AssetReference hat = LiveOpsConfig::Instance().GetSeasonalHatPrefab();
  if (m_seasonalHat || hat.key.empty()) co_return true;
  Loading loading = hat.Start();
  // Only a cancelled wait gives false. A hat that fails to load still gives true, and the things
  // then appear without one.
  if (co_await Quietly(loading.Finished(Lifetime()))) co_return false;
  if (loading.Succeeded()) m_seasonalHat = loading.Result<SceneObject>();
  co_return true;
}

Task<> LiveOpsGameplayHUD::SpawnMissingObjectsForEvent(LiveOpsEventConfigPtr config) {
  // This reference is held across the waits below; a std::map leaves its elements in place when
  // others are inserted, so a join in between does not break it.
  Running& running = allEvents[config->EventId()];
  // Only one loop may fill an event at a time. A second call returns here, and the loop already
  // running picks up the changed count.
  if (running.assets.empty() || std::exchange(running.isSpawning, true)) co_return;
  Ref<SceneObject> thing;
  while (running.spawnedCount < config->MaxNumberOfSpawnedObjects() && spawner &&
         spawner->TrySpawn(config->SpawnerType, running.assets, thing)) {
    ApplySeasonalThemeIfNeeded(*thing);
    ++running.spawnedCount;
    // One thing per frame spreads the cost of filling the map. The loop ends at the maximum or
    // when TrySpawn finds nothing more to do.
    if (co_await Quietly(NextFrame(Lifetime()))) co_return;
  }
  running.isSpawning = false;
}

void LiveOpsGameplayHUD::ApplySeasonalThemeIfNeeded(SceneObject& thing) {
  const Ref<FallingObject> falling = thing.Get<FallingObject>();
  if (m_seasonalHat && falling && falling->ChristmasHatPivot) Instantiate(m_seasonalHat, {.parent = falling->ChristmasHatPivot});
}

void LiveOpsGameplayHUD::Replace(int, FallingObject& thing) {  // whoever has eaten it: else rivals would end the hunt
  if (!thing.LiveOpsItem) return;
  for (auto& [id, running] : allEvents)
    if (running.config->Setting.Respawn && running.config->Setting.TargetUniqueObjectId == thing.UniqueObjectTag) {
      // With a maximum of 10 and 10 spawned, one eaten thing makes it 9, and the loop then adds a
      // single new one. Without Respawn the count stays, so the maximum holds for the whole match.
      --running.spawnedCount;
      Start(SpawnMissingObjectsForEvent(running.config));
    }
}

void LiveOpsGameplayHUD::OnCollectObject(FallingObject& thing) {
  for (auto& [id, running] : allEvents) {
    if (running.config->Setting.TargetUniqueObjectId != thing.UniqueObjectTag) continue;
    LiveOpsEventDataPtr event;
    // The event data is fetched anew for each meal, so the counter gets the current total and not
    // a step to add.
    if (m_liveOpsEventScheduler->TryGetEventDataFor(*running.config, event) && running.counter)
      running.counter->SetCounter(event->LocalPlayer->TempCounter);
  }
}

}  // namespace game
