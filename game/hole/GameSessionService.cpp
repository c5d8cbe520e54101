/*
 * Keeps the shared state of a match and tells listeners when the clock or the pause changes. It
 * also watches for killed holes from construction until Dispose, and moves what the victim was
 * swallowing over to the killer. Both holes are looked up in CurrentHoles by id, so they have to
 * be listed there when the signal arrives.
 */
#include "game/hole/GameSessionService.h"

#include <algorithm>

#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleTrigger.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/StageProgression.h"

namespace game {

GameSessionService::GameSessionService(Ptr<SignalService> signalService) : m_signalService(std::move(signalService)) {
  m_signalService->ObserveSignal<HoleKilledSignal>(this, &GameSessionService::OnHoleKilled);
}

void GameSessionService::Dispose() { m_signalService->RemoveSignalObserver<HoleKilledSignal>(this, &GameSessionService::OnHoleKilled); }

int GameSessionService::GameDurationInSeconds() const {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  return modes ? modes->GetGameModeDuration() : 120;
}

void GameSessionService::SetGameTimeLeft(int seconds) {
  GameTimeLeft = std::max(0, seconds);
  // Raised at every call, even when the clamped value is the same as before.
  OnTimeLeftChanged.Raise(GameTimeLeft);
}

void GameSessionService::PauseGame(bool pause, Object& holder) {
  pause ? m_pauses.Hold(holder) : m_pauses.Release(holder);
  OnGamePaused.Raise(GameIsPaused());
}

std::vector<ResourceData> GameSessionService::GetPendingRewards() const {
  // Amounts of one type are added up: 20 coins collected and a reward of 50 give a single entry of
  // 70. Coins and gems are listed even at 0.
  OrderedMap<ResourceType, int> amounts{{ResourceType::Coins, CoinsCollected}, {ResourceType::Gems, GemsCollected}};
  if (LivesSystemService::FindActive()) amounts[ResourceType::Lives] += 1;
  const Ref<StageProgression> stages = StageProgression::Instance();
  if (StageProgression::Enabled() && stages)
    for (const ResourceData& reward : stages->GetResourcesForCurrentStage()) amounts[reward.resourceType] += reward.amount;
  std::vector<ResourceData> pending;
  for (auto [type, amount] : amounts) pending.push_back({type, amount});
  return pending;
}

// Equal ids give the same hole twice, and an id that isn't found leaves its side empty.
std::pair<Ref<Hole>, Ref<Hole>> GameSessionService::GetHoleReferencesFromIds(int killerHoleId, int victimHoleId) const {
  std::pair<Ref<Hole>, Ref<Hole>> found;
  for (const Ref<Hole>& hole : CurrentHoles) {
    if (!hole) continue;
    if (!found.first && hole->PlayerId == killerHoleId) found.first = hole;
    if (!found.second && hole->PlayerId == victimHoleId) found.second = hole;
  }
  return found;
}

void GameSessionService::OnHoleKilled(const HoleKilledSignal& signal) {
  const auto [killer, victim] = GetHoleReferencesFromIds(signal.KillerHoleId, signal.VictimHoleId);
  if (!killer || !victim) return;
  HoleTrigger& trigger = *victim->references.fallingObjectTrigger;
  // Walks over a copy, since the trigger's own list changes inside the loop.
  for (const Ref<FallingObjectBehaviour>& falling : std::vector(trigger.SwallowingFoBehaviours())) {
    if (!falling) continue;
    falling->ReplaceSwallowingHole(*killer);
    // ForceHole rather than Collect, which would refuse an object that the victim already owns.
    falling->ForceHole(*killer);
    trigger.ClearSwallowingFallingObjectBehaviour(*falling, false);
    killer->references.fallingObjectTrigger->TakeOver(*falling);
  }
  // Sweeps out the empty references that the loop skipped.
  trigger.ClearSwallowingFoBehaviours();
}

}  // namespace game
