/*
 * Declares the counter of a single tournament and the HUD that owns one for each event in
 * progress. The HUD creates the counters from a prefab, calls Setup once and then SetCounter
 * whenever the player eats a fitting thing.
 */
#pragma once
#include <map>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIParticles.h"
#include "game/hud/BaseGameHud.h"
#include "game/liveops/LiveOpsEventScheduler.h"
#include "game/liveops/LiveOpsObjectsSpawners.h"

namespace game {

struct LiveOpsGameplayJoinEventSignal;

// How many of a tournament's things the player has eaten in this match.
class LiveOpsGameplayItemCounter : public UIComponent {
public:
  // Has to come before SetCounter: it creates the particles whose lifetime sets the delay of the
  // number.
  void Setup(const LiveOpsEventData&, Ref<Transform> particleParent);
  // Takes the new total, not the difference; the text follows later through ShowLater.
  void SetCounter(int newVal);
  void Show() { object->SetActive(true); }
  void Hide() { object->SetActive(false); }
  void Describe(Fields&) override;

private:
  Task<> ShowLater(int value);
  void OnDestroyed() override;
  Ref<Text> counter;
  Ref<Image> icon;
  Ref<SceneObject> _particlesPrefab;
  Ref<UIParticles> _particlesImage;
  std::string m_updateSound;
  // Set in the prefab, then cleared by the first count above zero.
  bool m_startHidden = false;
};

// Brings the tournaments into a match: puts their things on the map and counts what the player eats of them.
class LiveOpsGameplayHUD : public Component, public IHudElement {
public:
  Ref<CanvasGroup> countersCanvasGroup() const { return _countersCanvasGroup; }
  void Show() override {}
  void Hide() override {}
  void ShowCounters(), ForceHideCounters();
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnDestroyed() override;
  void Init();
  // A tournament joined during the match gets its counter and things through Init, which passes
  // over those already running.
  void OnLiveOpsGameplayJoinEvent(const LiveOpsGameplayJoinEventSignal&) { Init(); }
  void OnCollectObject(FallingObject&);
  void Replace(int holeId, FallingObject&);
  Task<> SpawnObjects();
  Task<bool> LoadSeasonalThemeAssets();
  Task<> SpawnMissingObjectsForEvent(LiveOpsEventConfigPtr);
  void ApplySeasonalThemeIfNeeded(SceneObject&);

  Ref<LiveOpsGameplayItemCounter> m_counterPrefab;
  Ref<Transform> countersContainer;
  Ref<CanvasGroup> _countersCanvasGroup;
  Ref<LiveOpsEventScheduler> m_liveOpsEventScheduler;
  Ref<LiveOpsObjectsSpawners> spawner;
  struct Running {
    LiveOpsEventConfigPtr config;
    Ref<LiveOpsGameplayItemCounter> counter;
    // Counts towards the event's maximum; Replace lowers it only for events whose things respawn.
    int spawnedCount = 0;
    std::vector<Ref<SceneObject>> assets;  // what walks, what stands
    // True while a loop is filling the map for this event, so that a second one does not start
    // beside it.
    bool isSpawning = false;
  };
  std::map<std::string, Running> allEvents;  // by id
  Ref<SceneObject> m_seasonalHat;
};

}  // namespace game
