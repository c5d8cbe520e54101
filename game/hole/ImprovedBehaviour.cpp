/*
 * Steers a rival hole, frame by frame, between hunting a smaller hole and going for food.
 * GetBotAction drops what is no longer valid, counts the timers down, and then looks for prey, for
 * a player to be spared and for danger, in this order; a hunt goes before food. The factors given
 * to Init, the first of them scaled by the time elapsed in the match, set how often and how far it
 * hunts and how it picks food. OnCreated must run before Init, which reads the configuration
 * fetched there.
 */
#include "game/hole/ImprovedBehaviour.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Random.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameSessionService.h"
#include "game/system/ABTestLoader.h"

namespace game {

void ImprovedBehaviour::OnCreated() {
  BotHoleController::OnCreated();
  m_config = ABTestLoader::GetRemoteConfig<BotsAIConfig>();
}

void ImprovedBehaviour::Init(float aggressiveness, float smartness, float pvpOriented) {
  DifficultyDescription = "Impr";
  _aggressivenessFactor = aggressiveness;
  _smartnessFactor = smartness;
  _pvpOrientedFactor = pvpOriented;
  _matchDurationAggressiveness = IntToFloatMap(m_config->matchDurationAggressiveness, BotsAIConfig::Seconds);
}

float ImprovedBehaviour::GetCurrentAggressivenessFactor() const {
  // In a match of 120 seconds with 90 left, the curve is read at 30.
  const int elapsed = m_gameSessionService->GameDurationInSeconds() - m_gameSessionService->GameTimeLeft;
  return _aggressivenessFactor * _matchDurationAggressiveness.GetValue(elapsed);
}

BotAction ImprovedBehaviour::GetBotAction() {
  if (_targetHole && (_targetHole->IsDead || m_hole->IsDead)) ResetTargetHole();
  if (!CanBotAct() || m_hole->IsDead) return BotAction::None;
  if (target && IsTargetGone()) ResetTarget(false);
  // The countdown runs inside the condition; when it reaches zero, the hunt ends and the wait for
  // the next one begins.
  if (_chaseTargetHoleTimer > 0 && (_chaseTargetHoleTimer -= Time::delta) <= 0) ResetTargetHole();
  FindTargetHole();
  if (IsDrivingAtSparedPlayer()) {
    ResetTargetHole();
    ResetTarget(true);
    FindTargetObject();
  }
  LookForDanger();
  if (_targetHole) {
    // Prey that has grown to the same size or beyond ends the hunt.
    if (_targetHole->Size < m_hole->Size) return BotAction::TryTranslate;
    ResetTargetHole();
    return BotAction::None;
  }
  if (target) {
    if (DestroyTargetIfOutOfBounds()) return BotAction::None;
    // It stays where it has arrived until the thing is down: whoever turns away too early eats one in ten.
    if (!IsTimeUp() && !TargetObjectReachedButCannotEat() && !TargetObjectNowIsOnlyForPlayer()) return BotAction::TryTranslate;
    ResetTarget(true);
  }
  FindTargetObject();
  return target ? BotAction::TryTranslate : BotAction::None;
}

Ref<Transform> ImprovedBehaviour::Destination() const { return _targetHole ? _targetHole->HoleMovementTransform() : target; }

void ImprovedBehaviour::OnHalfBreak() {
  if (_targetHole) ResetTargetHole();
}

void ImprovedBehaviour::LookForDanger() {
  // Below zero means that the checks are off for good. The countdown ends there when a check finds
  // nothing and dangerCheckPause isn't positive; otherwise the next check follows after that
  // pause.
  if (_dangerCooldown < 0 || (_dangerCooldown -= Time::delta) > 0) return;
  if (GetDangerousHoles().empty()) {
    if (m_config->dangerCheckPause > 0) _dangerCooldown = m_config->dangerCheckPause;
    return;
  }
  // Remembered, so that a choice of the closest food doesn't lead straight back to it.
  ResetTarget(true);
  FindTargetObject();
  ResetTargetHole();
  _dangerCooldown = Random::Range(10.f, 20.f);
}

void ImprovedBehaviour::ResetTarget(bool remember) {
  _lastTargetObject = remember ? target : Ref<Transform>();
  target = {};
  targetObject = {};
  m_targetReached = false;
}

void ImprovedBehaviour::ResetTargetHole() {
  _targetHole = {};
  _chaseTargetHoleTimer = 0;
  // Aggressiveness shortens the longest wait: with A at 10, B at 8 and a factor of 0.5 it is 6
  // seconds, but holeSearchCooldownMaxMin is its floor.
  const float most = m_config->holeSearchCooldownMaxA - GetCurrentAggressivenessFactor() * m_config->holeSearchCooldownMaxB;
  _findTargetHoleCooldown = Random::Range(m_config->holeSearchCooldownMin, std::max(m_config->holeSearchCooldownMaxMin, most));
}

void ImprovedBehaviour::FindTargetHole() {
  if (_chaseTargetHoleTimer > 0) return;
  if (_findTargetHoleCooldown > 0) {
    _findTargetHoleCooldown -= Time::delta;
    return;
  }
  const float aggressiveness = GetCurrentAggressivenessFactor();
  // Compared with a squared distance below: a limit of 36 reaches 6 units.
  const float limit = m_config->baseEnemyHoleSearchRadius * aggressiveness * m_hole->Size;
  const bool isPlayerWanted = _pvpOrientedFactor >= 1 || (_pvpOrientedFactor > 0 && Random::Range(0.f, 1.f) <= _pvpOrientedFactor);
  std::vector<Ref<Hole>> candidates;
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidVulnerableHoleTarget(hole) && hole->IsLocalPlayer == isPlayerWanted && SquaredDistanceTo(*hole) < limit)
      candidates.push_back(hole);
  // The cooldown isn't renewed here, so the search, with a new draw for the player, is repeated in
  // the next frame.
  if (candidates.empty() || (isPlayerWanted && IsPlayerHunted())) return;
  _targetHole = ChoosePrey(std::move(candidates));
  m_isEarnest = Random::Range(0.f, 1.f) < aggressiveness;
  _chaseTargetHoleTimer = Random::Range(m_config->chaseTargetHoleTimerMinA + aggressiveness * m_config->chaseTargetHoleTimerMinB,
                                        m_config->chaseTargetHoleTimerMaxA + aggressiveness * m_config->chaseTargetHoleTimerMaxB);
}

bool ImprovedBehaviour::IsPlayerHunted() const {
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles) {
    const Ref<ImprovedBehaviour> rival = hole ? hole->BotHoleController.As<ImprovedBehaviour>() : Ref<ImprovedBehaviour>();
    if (rival && rival->TargetHole() && rival->TargetHole()->IsLocalPlayer) return true;
  }
  return false;
}

// Adds up each candidate's places in three orders and takes the lowest sum: places 2, 1 and 1 make
// 4 and beat 1, 3 and 2, which make 6. The sorts are stable and follow one another, so of two with
// equal points the nearer gets the better place. Equal sums go to the one that came first in the
// list, which must not be empty.
Ref<Hole> ImprovedBehaviour::ChoosePrey(std::vector<Ref<Hole>> candidates) const {
  const std::vector<Ref<Hole>> inOrder = candidates;
  std::map<const Hole*, int> ranks;
  const auto rank = [&](auto&& key) {
    std::stable_sort(candidates.begin(), candidates.end(), [&](const Ref<Hole>& a, const Ref<Hole>& b) { return key(*a) < key(*b); });
    for (size_t i = 0; i < candidates.size(); ++i) ranks[candidates[i].Get()] += int(i) + 1;
  };
  rank([&](const Hole& hole) { return SquaredDistanceTo(hole); });
  rank([](const Hole& hole) { return -hole.Points; });
  rank([](const Hole& hole) { return -hole.Size; });
  return *std::min_element(inOrder.begin(), inOrder.end(),
                           [&](const Ref<Hole>& a, const Ref<Hole>& b) { return ranks[a.Get()] < ranks[b.Get()]; });
}

BotHoleController::Transforms ImprovedBehaviour::GetOtherHolesTargets() const {
  Transforms targets;
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidHoleTarget(hole) && hole->BotHoleController && hole->BotHoleController->Target())
      targets.push_back(hole->BotHoleController->Target());
  return targets;
}

Ref<Hole> ImprovedBehaviour::SparedPlayer(float distance) const {
  const Ref<Hole> player = m_gameSessionService->CurrentHole;
  // A negative distance turns the sparing off.
  if (distance < 0 || !IsValidVulnerableHoleTarget(player)) return {};
  // From rim to rim, as Size is the full width: centres 10 apart with sizes 4 and 6 leave a gap of
  // 5.
  const float gap = std::sqrt(SquaredDistanceTo(*player)) - (player->Size + m_hole->Size) / 2;
  return gap < distance ? player : Ref<Hole>();
}

bool ImprovedBehaviour::IsDrivingAtSparedPlayer() const {
  const Ref<Hole> spared = _targetHole && m_isEarnest ? Ref<Hole>() : SparedPlayer(m_config->feintDistance);
  return spared && Destination() && LeadsAt(*spared, Destination()->Position());
}

void ImprovedBehaviour::FindTargetObject() {
  // From farther off than where it turns away, or it would pace to and fro before him.
  const Ref<Hole> spared = SparedPlayer(2 * m_config->feintDistance);
  // With a smartness of 0.8, about one choice in five goes to the furthest food, but not while the
  // player is near enough to be spared, as that search takes no account of him.
  if (!spared && Random::Range(0.f, 1.f) > _smartnessFactor) {
    Take(FindFurthestTarget(), 12, 28);  // long enough to arrive: whoever gives up halfway eats nothing
    return;
  }
  Transforms excluded = GetOtherHolesTargets();
  if (_lastTargetObject) excluded.push_back(_lastTargetObject);
  Take(FindClosestTargetEfficient(excluded, spared), 5, 10);
}

}  // namespace game
