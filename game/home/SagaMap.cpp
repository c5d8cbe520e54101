/*
 * Builds the row of level pills and moves it on when a level is won. Initialize puts the old pills
 * into a cache keyed by prefab and has the derived class fill its places again, choosing each
 * prefab by progress and difficulty. LaunchLevelUnlockedAnimation plays the timeline for the next
 * level, and the row is rebuilt for that level partway through or at its end, but only once per
 * launch. SagaMapInitializer creates the controller that the remote configuration asks for, and
 * Initialize must then be called to fill it. Levels count from 0 throughout and are shown from 1.
 */
#include "game/home/SagaMap.h"

#include <algorithm>
#include <array>

#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/SkinsManager.h"
#include "game/feel/SoundManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StarResultsService.h"
#include "game/system/ABTestLoader.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIStateToggle.h"

namespace game {

// Gives an empty reference for a negative level or when the service is missing, so callers test
// the result instead of the level.
static Ref<LevelConfig> LevelAt(int level) {
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  return levels && level >= 0 ? levels->GetLevelData(level) : Ref<LevelConfig>();
}

// ---- A pill

void SagaMapPill::Describe(Fields& f) { f(NAMED(m_levelText))(NAMED(m_layoutToggle))(NAMED(m_rewardToggle))(NAMED(m_starResultsToggle)); }

void SagaMapPill::Initialize(int level, bool unlocksNewMap, bool hasSpecialReward, bool unlocksSkin, SagaMapLayout layout, int stars) {
  // The first level is 0 inside and 1 on the pill.
  if (m_levelText) m_levelText->text = NumberFormattingUtils::FormatNumber(level + 1, 0, false);
  m_layoutState = layout == SagaMapLayout::HorizontalFixed ? "Horizontal" : "Vertical";
  // One pill shows one reward, the first that applies: a level that brings both a new map and a
  // skin shows "NewMap".
  m_rewardState = unlocksNewMap ? "NewMap" : hasSpecialReward ? "SpecialReward" : unlocksSkin ? "SkinUnlocked" : "NoReward";
  static constexpr std::array StarStates{"NoStars", "OneStar", "TwoStars", "ThreeStars"};
  // From 0 to 3 stars picks a state by position, so 2 gives "TwoStars"; -1 or anything above 3
  // hides them.
  m_starResultsState = stars >= 0 && stars < int(StarStates.size()) ? StarStates[stars] : "Hidden";
  Apply();
}

void SagaMapPill::Apply() {
  // Enabling a pill also leads here, and that can happen before Initialize has chosen the states.
  if (m_rewardState.empty()) return;  // not initialised yet
  if (m_layoutToggle) m_layoutToggle->SetState(m_layoutState);
  if (m_rewardToggle) m_rewardToggle->SetState(m_rewardState);
  if (m_starResultsToggle) m_starResultsToggle->SetState(m_starResultsState);
}

// ---- The row

void SagaMapController::PillPrefabs::Describe(Fields& f) { f(NAMED(Normal))(NAMED(Hard))(NAMED(VeryHard))(NAMED(Attack)); }

void SagaMapController::Describe(Fields& f) {
  f(NAMED(m_layout))(NAMED(m_lockedPills))(NAMED(m_currentPills))(NAMED(m_completedPills))(NAMED(m_pillsContainer));
  f(NAMED(m_levelUnlockedAnimation))(NAMED(m_unlockNormalEffect))(NAMED(m_unlockHardEffect))(NAMED(m_unlockVeryHardEffect));
  f(NAMED(m_animationSkipSpeedMultiplier));
  // Registered by name so that the timeline can call it; the text must keep matching what the
  // timeline uses.
  f.Operation<&SagaMapController::OnLevelUnlockedAnimationAdvanceLevel>("OnLevelUnlockedAnimationAdvanceLevel");
}

void SagaMapController::OnCreated() {
  // The cache is a switched-off child of the row, so pills moved into it disappear without being
  // destroyed.
  m_cache = SceneObject::Make("SagaMapCache", transform)->transform;
  m_cache->object->SetActive(false);
  HideEffects();
  m_canSkip = ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures;
  // The timeline's end also leads to the advance, in case the call from within the timeline never
  // came.
  if (m_levelUnlockedAnimation) m_levelUnlockedAnimation->stopped.Add(this, &SagaMapController::OnAnimationStopped);
}

void SagaMapController::HideEffects() {
  for (const Ref<SceneObject>& effect : {m_unlockNormalEffect, m_unlockHardEffect, m_unlockVeryHardEffect})
    if (effect) effect->SetActive(false);
}

void SagaMapController::Initialize(int currentLevel) {
  CurrentLevel = currentLevel;
  // The old pills go back first, so InstantiatePills can use them again instead of making new
  // ones.
  ClearAllPills();
  m_activePills = InstantiatePills();
}

void SagaMapController::ClearAllPills() {
  while (!m_activePills.empty()) ReturnPillToCache(m_activePills.back());
}

// Takes the pill by value, because ClearAllPills passes an element of m_activePills and the erase
// would otherwise destroy the very reference in use. The erase is also what lets the loop there
// come to an end, so an override has to keep it.
void SagaMapController::ReturnPillToCache(Ref<SagaMapPill> pill) {
  std::erase(m_activePills, pill);
  pill->transform->SetParent(m_cache, false);
  m_pillCache[pill->Prefab].push_back(pill);
}

bool SagaMapController::TryGetPillFromCache(const Ref<SceneObject>& original, Ref<SagaMapPill>& pill) {
  // Looking up an unknown prefab adds an empty list for it, which is harmless and is filled when
  // such a pill comes back.
  std::vector<Ref<SagaMapPill>>& idle = m_pillCache[original];
  if (idle.empty()) return false;
  pill = idle.back();
  idle.pop_back();
  return true;
}

void SagaMapController::LaunchLevelUnlockedAnimation() {
  // The effect fits the level about to be unlocked, not the one just won. Past the last known
  // level it falls back to Normal.
  const Ref<LevelConfig> next = LevelAt(CurrentLevel + 1);
  const LevelDifficulty difficulty = next ? next->LevelDifficulty() : LevelDifficulty::Normal;
  auto show = [&](const Ref<SceneObject>& effect, LevelDifficulty its) {
    if (effect) effect->SetActive(difficulty == its);
  };
  show(m_unlockNormalEffect, LevelDifficulty::Normal);
  show(m_unlockHardEffect, LevelDifficulty::Hard);
  show(m_unlockVeryHardEffect, LevelDifficulty::SuperHard);
  // Set before the line below, since without a timeline the advance happens at once and would
  // otherwise be refused.
  m_isAdvanceDue = true;
  if (!m_levelUnlockedAnimation) return OnLevelUnlockedAnimationAdvanceLevel();
  m_levelUnlockedAnimation->time = 0;
  m_levelUnlockedAnimation->Play();
}

void SagaMapController::OnLevelUnlockedAnimationAdvanceLevel() {
  // Both the timeline's own call and its end arrive here, and the flag lets only the first
  // through. From level 6 the first call moves the row to 7 and the second returns, where it would
  // otherwise go on to 8.
  if (!std::exchange(m_isAdvanceDue, false)) return;
  Initialize(CurrentLevel + 1);
  // Raised once the row shows the new level, so listeners see the new CurrentLevel; the timeline
  // itself may still be running.
  LevelUnlockedAnimationFinished.Raise();
  SoundManager::PlaySound("reward_small_02");
}

void SagaMapController::OnAnimationStopped(TimelinePlayer&) { OnLevelUnlockedAnimationAdvanceLevel(); }  // nobody waits for ever

static bool IsTouchedNow() {
  const std::vector<Touch>& touches = Input::Touches();
  // Counts only a finger that has just come down, so one held since before the animation doesn't
  // speed it up.
  return std::any_of(touches.begin(), touches.end(), [](const Touch& touch) { return touch.phase == Touch::Phase::Began; });
}

void SagaMapController::OnFrame() {
  // A touch hastens the timeline instead of cutting it short, and only while the advance is still
  // to come.
  if (m_canSkip && m_isAdvanceDue && m_levelUnlockedAnimation && m_levelUnlockedAnimation->IsPlaying() && IsTouchedNow())
    m_levelUnlockedAnimation->speed = m_animationSkipSpeedMultiplier;
}

Ref<SceneObject> SagaMapController::GetPillPrefabForLevel(int level) const {
  // Progress picks the set of prefabs first, and difficulty then picks within it. With
  // CurrentLevel 7, level 6 is completed, 7 current and 8 locked.
  const PillPrefabs& pills = level < CurrentLevel ? m_completedPills : level == CurrentLevel ? m_currentPills : m_lockedPills;
  const Ref<LevelConfig> config = LevelAt(level);
  if (!config) return pills.Normal;
  // A set without an Attack prefab falls through to the pill for the level's difficulty.
  if (config->IsAttackLevel() && pills.Attack) return pills.Attack;
  switch (config->LevelDifficulty()) {
    case LevelDifficulty::SuperHard:
      return pills.VeryHard;
    case LevelDifficulty::Hard:
      return pills.Hard;
    default:
      return pills.Normal;
  }
}

// ---- What a pill tells of its level

void SagaMapController::InitializePill(SagaMapPill& pill, int level) {
  // Places before the first level have negative numbers and no rewards to look up. Stars tests
  // this for itself.
  const bool isLevel = level >= 0;
  pill.Initialize(level, isLevel && UnlocksNewMap(level), isLevel && HasSpecialReward(level), isLevel && UnlocksSkin(level), m_layout,
                  Stars(level));
}

bool SagaMapController::UnlocksNewMap(int level) {
  if (!ABTestLoader::GetRemoteConfig<SagaMapConfig>()->ShowNewMaps) return false;
  auto mapOf = [](int index) {
    const Ref<LevelConfig> config = LevelAt(index);
    const Ref<MapParameters> map = config ? config->MapParameters() : Ref<MapParameters>();
    std::string id = map ? map->_atmosphereId : std::string();
    // Ids are compared in lower case, so two spellings that differ only in case count as one map.
    std::transform(id.begin(), id.end(), id.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return id;
  };
  const std::string map = mapOf(level);
  // Remembers the first level of each map, so the search runs once per map. If map "b" starts at
  // level 10 and level 12 is asked first, the search goes from 0 to 10 and stores 10: level 12
  // gets false, and a later question about 10 gets true without searching.
  auto [first, isNew] = m_firstLevelByMapId.try_emplace(map, 0);
  // Ends at the level asked about at the latest, as that one has the map by definition.
  if (isNew)
    while (first->second < level && mapOf(first->second) != map) ++first->second;
  return first->second == level;
}

bool SagaMapController::HasSpecialReward(int level) {
  const Ref<LevelConfig> config = LevelAt(level);
  if (!config) return false;
  const std::vector<Ptr<IReward>> rewards = config->Rewards();
  // Currency alone is not special, and neither is a level without rewards.
  return std::any_of(rewards.begin(), rewards.end(), [](const Ptr<IReward>& reward) { return !reward.As<RewardCurrency>(); });
}

bool SagaMapController::UnlocksSkin(int level) const {
  const Ref<SkinsManager> skins = SkinsManager::Instance();
  const Ptr<RewardSkin> reward = skins ? skins->GetSkinUnlockedAtLevel(level) : Ptr<RewardSkin>();
  // A completed level keeps its skin mark even though the skin is now owned. From the current
  // level on, the mark shows only while the skin is still locked.
  return reward && reward->Skin && (level < CurrentLevel || !skins->IsSkinUnlocked(reward->Skin->id));  // it may have been bought
}

int SagaMapController::Stars(int level) const {
  const auto stars = ServiceLocator::FindGlobal<StarResultsService>();
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  // Only completed levels have stars to show; -1 makes the pill hide them, which differs from 0,
  // shown as "NoStars".
  if (level < 0 || level >= CurrentLevel || !stars || !levels || !stars->IsActive() || !stars->Config().ShowStarsInSagaMap) return -1;
  return levels->GetLevelPersistentData(level)->StarsEarned;
}

// ---- With fixed places

void SagaMapController_Fixed::Describe(Fields& f) {
  f(NAMED(m_emptyPillPrefab))(NAMED(m_currentPillPosition));
  SagaMapController::Describe(f);
}

Ref<SceneObject> SagaMapController_Fixed::GetPillPrefabForLevel(int level) const {
  // The base class would take a negative level for a completed one, so this is settled first.
  return level < 0 ? m_emptyPillPrefab : SagaMapController::GetPillPrefabForLevel(level);
}

std::vector<Ref<SagaMapPill>> SagaMapController_Fixed::InstantiatePills() {
  // The places are looked up once and kept, so slots added later are not noticed.
  if (m_slots.empty()) m_slots = m_pillsContainer->object->GetAllBelow<SagaMapLevelSlot>(true);
  std::vector<Ref<SagaMapPill>> pills;
  for (int i = 0; i < int(m_slots.size()); ++i) {
    // Puts the current level at m_currentPillPosition, counted from 1. With level 7 and position
    // 3, the slots get 5, 6, 7, 8 and so on; with level 0 the first two get -2 and -1 and so the
    // empty pill.
    const int level = CurrentLevel + i - (m_currentPillPosition - 1);
    const Ref<SceneObject> original = GetPillPrefabForLevel(level);
    if (!original) {
      // The slot stays empty and the others are still filled, so there can be fewer pills than
      // slots.
      LogChannels::UI.LogError(Format("[SagaMap] Couldn't find any prefb for level {0} - skipping.", level));
      continue;
    }
    Ref<SagaMapPill> pill;
    if (TryGetPillFromCache(original, pill)) {
      pill->transform->SetParent(m_slots[i]->transform, false);
    } else {
      pill = Instantiate(original, {.parent = m_slots[i]->transform})->Get<SagaMapPill>();
      // ReturnPillToCache files the pill under this prefab, so without it the pill would never be
      // found for reuse.
      pill->Prefab = original;
    }
    // Needed for reused pills too, which still carry the number and states of their former level.
    InitializePill(*pill, level);
    pills.push_back(pill);
  }
  return pills;
}

// ---- On the home screen

void SagaMapInitializer::Describe(Fields& f) { f(NAMED(m_container))(NAMED(m_prefabsByLayout)); }

bool SagaMapInitializer::TryInstantiateSagaMap(Ref<SagaMapController>& map) {
  const auto config = ABTestLoader::GetRemoteConfig<SagaMapConfig>();
  // A switched-off map is a normal answer and is not logged, unlike a layout without a prefab. In
  // both cases the caller's reference is left untouched.
  if (!config->Active) return false;
  const Ref<SceneObject>* original = m_prefabsByLayout.Find(config->Layout);
  if (!original || !*original) {
    LogChannels::UI.LogError(
        Format("Attempting to instantiate saga map with layout \"{0}\", but no prefab was defined for it.", EnumName(config->Layout)));
    return false;
  }
  map = Instantiate(*original, {.parent = m_container})->Get<SagaMapController>();
  // False if the prefab carries no SagaMapController.
  return bool(map);
}

}  // namespace game
