#pragma once
#include <map>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/motion/Timeline.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIComponent.h"
#include "game/core/SerializableDictionary.h"
#include "game/ui/HomeConfigs.h"

namespace game {
using namespace engine;

class LevelConfig;
class UIStateToggle;

// One level in the row. Its three toggles may be missing.
class SagaMapPill : public UIComponent {
public:
  Ref<SceneObject> Prefab;                                                                                            // it was made from
  void Initialize(int level, bool unlocksNewMap, bool hasSpecialReward, bool unlocksSkin, SagaMapLayout, int stars);  // -1: without stars
  void Describe(Fields&) override;

private:
  void OnEnabled() override { Apply(); }
  void Apply();
  Ref<Text> m_levelText;
  Ref<UIStateToggle> m_layoutToggle, m_rewardToggle, m_starResultsToggle;
  std::string m_layoutState, m_rewardState, m_starResultsState;
};

// The row of levels on the home screen: what was played, the next one, and what lies ahead.
class SagaMapController : public UIComponent {
public:
  struct PillPrefabs {
    Ref<SceneObject> Normal, Hard, VeryHard, Attack;
    void Describe(Fields&);
  };
  int CurrentLevel = 0;  // from 0
  Event<> LevelUnlockedAnimationFinished;
  virtual void Initialize(int currentLevel);
  virtual void ClearAllPills();
  virtual void LaunchLevelUnlockedAnimation();
  void OnLevelUnlockedAnimationAdvanceLevel();  // the timeline calls it
  void Describe(Fields&) override;

protected:
  virtual std::vector<Ref<SagaMapPill>> InstantiatePills() = 0;
  virtual Ref<SceneObject> GetPillPrefabForLevel(int level) const;
  virtual void ReturnPillToCache(Ref<SagaMapPill>);
  virtual bool TryGetPillFromCache(const Ref<SceneObject>& original, Ref<SagaMapPill>&);
  void InitializePill(SagaMapPill&, int level);
  void OnCreated() override;
  Ref<Transform> m_pillsContainer;

private:
  void OnFrame() override;
  void OnDisabled() override { HideEffects(); }  // else they play again when home comes back from another tab
  void HideEffects();
  void OnAnimationStopped(TimelinePlayer&);
  bool UnlocksNewMap(int level);
  static bool HasSpecialReward(int level);
  bool UnlocksSkin(int level) const;
  int Stars(int level) const;

  SagaMapLayout m_layout = SagaMapLayout::HorizontalFixed;
  PillPrefabs m_lockedPills, m_currentPills, m_completedPills;
  Ref<TimelinePlayer> m_levelUnlockedAnimation;
  Ref<SceneObject> m_unlockNormalEffect, m_unlockHardEffect, m_unlockVeryHardEffect;
  float m_animationSkipSpeedMultiplier = 2.5f;
  std::vector<Ref<SagaMapPill>> m_activePills;
  std::map<std::string, int> m_firstLevelByMapId;
  bool m_canSkip = false, m_isAdvanceDue = false;
  Ref<Transform> m_cache;
  std::map<Ref<SceneObject>, std::vector<Ref<SagaMapPill>>> m_pillCache;
};

class SagaMapLevelSlot : public UIComponent {};  // marks a place for a pill

class SagaMapController_Fixed : public SagaMapController {  // as many pills as it has places
public:
  void Describe(Fields&) override;

protected:
  std::vector<Ref<SagaMapPill>> InstantiatePills() override;
  Ref<SceneObject> GetPillPrefabForLevel(int level) const override;

private:
  Ref<SceneObject> m_emptyPillPrefab;  // before the first level
  int m_currentPillPosition = 1;       // from 1
  std::vector<Ref<SagaMapLevelSlot>> m_slots;
};

class SagaMapInitializer : public UIComponent {
public:
  bool TryInstantiateSagaMap(Ref<SagaMapController>&);
  void Describe(Fields&) override;

private:
  Ref<Transform> m_container;
  SerializableDictionary<SagaMapLayout, Ref<SceneObject>> m_prefabsByLayout;
};

}  // namespace game
