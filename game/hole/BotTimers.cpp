/*
 * Decides what each kind of rival does next. GetBotAction goes through a fixed order: drop a
 * target that is gone, carry on a hunt for another hole, check the present food, and only then
 * choose anew. A choice and the drive towards it fall in different steps, as choosing returns
 * None. The kinds differ in their timers, odds and searches, while the event kind replaces the
 * whole order with a simpler one. Hunts for holes keep their prey in m_targetHole, apart from the
 * food in target.
 */
#include "game/hole/BotTimers.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameSessionService.h"
#include "game/player/ImprovedFakeMultiplayerController.h"

namespace game {

static bool Chance(float share) { return Random::Range(0.f, 1.f) < share; }

BotAction BotTimerBehaviour::GetBotAction() {
  if (!CanBotAct()) return BotAction::None;
  if (m_hole->IsDead && IsOutWhileDead()) return HandleDeath();
  if (target && IsTargetGone()) {
    // Called before the target is cleared, so the hook can still see what is being left.
    OnTargetLeft();
    target = {};
  }
  // A hunt does its own driving inside the call, so OnPhysicsStep gets no goal, and food waits
  // until the hunt is over.
  if (HuntsHole()) return BotAction::None;
  if (target) {
    if (DestroyTargetIfOutOfBounds()) return BotAction::None;
    if (IsTimeUp() || TargetObjectReachedButCannotEat() || TargetObjectNowIsOnlyForPlayer()) {
      OnTargetLeft();
      ClearObjectTarget();
      return BotAction::None;
    }
    // A kind with m_runawayMax at 0 doesn't flee. The flag keeps the chosen refuge; without it
    // each step near another hole would pick a new one and restart the timer.
    if (m_runawayMax > 0 && !m_isRunningAway && AreHoleAround())
      if (const Ref<Transform> far = FindFurthestTarget()) m_isRunningAway = Take(far, m_runawayMin, m_runawayMax);
    return BotAction::TryTranslate;
  }
  if (m_executioner) return HandleSuicide();
  // Only when no target can be found does it turn to a bigger rival, and it drives there from the
  // next step on.
  if (!SelectNewTarget()) SelectExecutioner();
  return BotAction::None;
}

void BotTimerBehaviour::ClearObjectTarget() {
  target = {};
  targetObject = {};
  // m_targetReached has to go too, so that the wait at a stuck thing starts afresh with the next
  // target.
  m_isRunningAway = m_targetReached = m_ignoreFallingObjectSizeRestriction = false;
}

// ---- Easy, medium and hard

void BotTimerEasy::OnCreated() {
  BotTimerBehaviour::OnCreated();
  DifficultyDescription = "Easy";
  m_runawayMin = 5;
  m_runawayMax = 10;
}

bool BotTimerEasy::SelectNewTarget() {
  // An even draw; far targets get more time because the way there is longer.
  if (Chance(0.5f))
    Take(Closest(), 5, 10);
  else
    Take(FindFurthestTarget(), 10, 15);
  return Remember();
}

void BotTimerMedium::OnCreated() {
  BotTimerBehaviour::OnCreated();
  DifficultyDescription = "Med";
  m_runawayMin = 2;
  m_runawayMax = 5;
  // Drawn once at creation, so about three in ten of these rivals keep to near food throughout.
  m_isOverAggressive = Chance(0.3f);
}

bool BotTimerMedium::SelectNewTarget() {
  // The others still draw evenly, so over many rivals near food makes up 0.3 + 0.7 * 0.5 = 65% of
  // the choices.
  Take(m_isOverAggressive || Chance(0.5f) ? Closest() : FindFurthestTarget(), 5, 10);
  return Remember();
}

void BotTimerHard::OnCreated() {
  BotTimerBehaviour::OnCreated();
  DifficultyDescription = "Hard";
}

bool BotTimerHard::SelectNewTarget() {
  Transforms excluded = TargetsToExcludeForFindingClosest();
  // In this mode the last target is barred as well, so the rival doesn't turn straight back to it.
  if (m_lastTarget && ImprovedFakeMultiplayerController::IsEnabled()) excluded.push_back(m_lastTarget);
  Take(FindClosestTarget(excluded), 5, 10);
  return Remember();
}

// ---- Extreme

void BotTimerExtreme::OnCreated() {
  BotTimerBehaviour::OnCreated();
  DifficultyDescription = "Extreme";
  m_runawayMin = 2;
  m_runawayMax = 5;
  m_isOverAggressive = Chance(0.2f);
}

void BotTimerExtreme::DropHole(float minCooldown, float maxCooldown) {
  m_targetHole = {};
  // Until this time SelectNewTarget looks for no new prey and keeps to food.
  m_aggressiveTimer = Time::worldNow + Random::Range(minCooldown, maxCooldown);
}

bool BotTimerExtreme::HuntsHole() {
  if (!m_targetHole) return false;
  if (m_targetHole->IsDead) {
    DropHole(2, 5);
  } else if (m_targetHole->Size >= m_hole->Size) {
    // The prey has caught up in size and can't be eaten any more.
    DropHole(3, 10);
  } else {
    DriveTo(m_targetHole->HoleMovementTransform());
    // After a full chase the player gets a longer rest, 10 to 15 seconds, than another rival does.
    if (IsTimeUp()) m_targetHole->IsLocalPlayer ? DropHole(10, 15) : DropHole(3, 5);
  }
  // True even when the hunt has just ended, so food is chosen one step later.
  return true;
}

Ref<Hole> BotTimerExtreme::FindClosestVulnerableHole() const {
  Ref<Hole> closest;
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidVulnerableHoleTarget(hole) && (!closest || SquaredDistanceTo(*hole) < SquaredDistanceTo(*closest))) closest = hole;
  return closest;
}

bool BotTimerExtreme::SelectNewTarget() {
  // No hunt is running here, since HuntsHole would have ended the call. During the cooldown
  // m_targetHole therefore stays empty.
  if (Time::worldNow >= m_aggressiveTimer) m_targetHole = FindClosestVulnerableHole();
  if (m_targetHole) {
    // For the player's hole no food is compared, so that hunt goes ahead; another rival is hunted
    // only if the food found isn't nearer.
    const Ref<Transform> closest = m_targetHole->IsLocalPlayer ? Ref<Transform>() : Closest();
    const Vec3 way = closest ? closest->Position() - _cachedTransform->Position() : Vec3(0);
    if (closest && glm::dot(way, way) < SquaredDistanceTo(*m_targetHole)) {
      m_targetHole = {};
      Take(closest, 5, 10);
      return Remember();
    }
    // A hunt doesn't pass through Take, so its time limit is set here, and HuntsHole gives up by
    // it.
    changeTargetTimer = Time::worldNow + Random::Range(5.f, 10.f);
    return true;
  }
  // Near food makes up 0.2 + 0.8 * 0.7 = 76% of these choices over many rivals.
  if (m_isOverAggressive || Chance(0.7f))
    Take(Closest(), 5, 10);
  else
    Take(FindFurthestTarget(), 3, 6);
  return Remember();
}

// ---- Events

void BotTimerEvent::OnCreated() {
  BotHoleController::OnCreated();
  DifficultyDescription = "Event";
}

BotAction BotTimerEvent::GetBotAction() {
  if (!CanBotAct() || m_hole->IsDead) return BotAction::None;
  if (target && IsTargetGone()) target = {};
  if (!target) {
    // If the draw finds nothing, target stays empty and the next step draws again, so a map
    // without chests still leads to food.
    if (Chance(0.4f))
      Take(FindNextChest(), 10, 15);  // long enough to get there: the next one lies 30 to 60 m away
    else
      Take(FindClosestTarget({}), 5, 10);
    return BotAction::None;
  }
  if (DestroyTargetIfOutOfBounds()) return BotAction::None;
  if (!IsTimeUp()) return BotAction::TryTranslate;
  target = {};
  return BotAction::None;
}

Ref<Transform> BotTimerEvent::FindNextChest() const {
  const auto tell = [](const std::string& line) { Log::Write(LogType::Log, line); };
  tell(Format("<color=olive>[BotTimerEvent:FindNextChest] {0} Looking for chest! </color>", object->name));
  std::vector<std::pair<float, Ref<Transform>>> chests;
  int count = 0;
  for (const Ref<FallingObjectBehaviour>& thing : m_gameSessionService->CurrentFallingObjects) {
    if (!thing || !thing->FallingObject()->HasObjectTag("event_item")) continue;
    ++count;
    const Vec3 way = thing->transform->Position() - _cachedTransform->Position();
    // Chests too big for the hole are counted but can't be chosen, so the log may report some
    // while nothing is returned.
    if (thing->IsValidTarget(m_hole->Level)) chests.push_back({glm::dot(way, way), thing->transform});
  }
  tell(Format("<color=lime>[BotTimerEvent:FindNextChest] Found {0} chests </color>", count));
  if (chests.empty()) return {};
  // With the nearest chest 20 away, the squared limit is 400 plus 200 to 500, so those up to about
  // 24 to 30 units away stay in. The nearest is among them, so the pick below has something to
  // take.
  const float reach =
      std::ranges::min_element(chests, {}, [](const auto& one) { return one.first; })->first + float(Random::Range(200, 500));
  std::erase_if(chests, [&](const auto& one) { return one.first >= reach; });
  const Ref<Transform> chosen = chests[size_t(Random::Range(0, int(chests.size())))].second;
  tell(Format("<color=lime>[BotTimerEvent:FindNextChest] GOING FOR CHEST {0}</color>", chosen->object->name));
  return chosen;
}

// ---- The last hole wins

void BotBattleRoyale::OnCreated() {
  BotTimerBehaviour::OnCreated();
  DifficultyDescription = "Royale";
  _sensitivity = 10;
}

void BotBattleRoyale::OnStarted() {
  BotTimerBehaviour::OnStarted();
  m_hole->OverrideMaxLevel(MaxHoleLevel);
}

float BotBattleRoyale::GetAggressivityRatio() const {
  // Rises evenly over the first 90 seconds: 0.5 after 45, then 1 for the rest of the match.
  return std::min(float(m_gameSessionService->TimeSinceStartOfTheGameInSeconds) / 90, 1.f);
}

BotAction BotBattleRoyale::HandleDeath() {
  // Otherwise a hole that comes back would go on with the hunt from before its death.
  DropHole();
  return BotAction::None;
}

void BotBattleRoyale::DropHole() {
  m_targetHole = {};
  m_givesWay = false;
}

bool BotBattleRoyale::IsPlayerHunted() const {
  const auto huntsPlayer = [](const Ref<Hole>& hole) {
    const Ref<BotBattleRoyale> bot = hole->BotHoleController.As<BotBattleRoyale>();
    return bot && bot->m_targetHole && bot->m_targetHole->IsLocalPlayer;
  };
  return std::ranges::count_if(m_gameSessionService->CurrentHoles, huntsPlayer) >= TargetPlayerMaxCount;
}

bool BotBattleRoyale::HuntsHole() {
  if (!m_targetHole) return false;
  // Giving way turns the rule round: the rival drives into a bigger hole, so it ends when that one
  // is no longer bigger, where a hunt ends when the prey is no longer smaller.
  bool isOver = m_givesWay ? !IsValidStrongerHoleTarget(m_targetHole) : !IsValidVulnerableHoleTarget(m_targetHole);
  if (!isOver) {
    const Ref<Transform> other = m_targetHole->HoleMovementTransform();
    // TryTranslate multiplies by the hole's own speed, which the division cancels: 6 against 4
    // gives 1.8, and 1.8 * 4 is 7.2, a fifth more than the other's speed.
    const float catchingUp = 1.2f * m_targetHole->Speed() / m_hole->Speed();  // a bigger one that goes on eating is faster by itself
    TryTranslate(other->Position(), m_givesWay ? catchingUp : GetSpeedModifier());
    isOver = IsTimeUp() || glm::distance(other->Position(), _cachedTransform->Position()) < 0.1f;
  }
  if (isOver) DropHole();
  return true;
}

bool BotBattleRoyale::SelectNewTarget() {
  if (!TrySetHoleTarget()) {
    // Half of the first choices go far away, which spreads the rivals out from the start.
    if (m_isFirstTargetSelection && Chance(0.5f))
      Take(FindFurthestTarget(), 10, 15);
    else
      Take(Closest(), 5, 10);
    m_isFirstTargetSelection = false;
  }
  m_previousTarget = target;
  // A hole to hunt counts as a target too; without this the caller would look for an executioner.
  return target || m_targetHole;
}

void BotBattleRoyale::GiveWay() {
  // Relies on the caller to have left m_targetHole empty. Unlike FindClosestStrongerHole it takes
  // the player's hole as well.
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidStrongerHoleTarget(hole) && (!m_targetHole || SquaredDistanceTo(*hole) < SquaredDistanceTo(*m_targetHole)))
      m_targetHole = hole;
  m_givesWay = bool(m_targetHole);
  // While it can still grow and finds food, it may yet become the bigger one, so it doesn't
  // shrink.
  if (m_givesWay || (m_hole->CanGrow() && FindClosestTarget({}))) return;
  const int smaller = m_hole->Level - 1;  // all that are left are of its size, and would wait for each other
  // The limit falls along with the level, say from 20 to 19, or the hole could grow back to the
  // same size.
  m_hole->OverrideMaxLevel(smaller);
  m_hole->SetLevel(smaller, true);
}

bool BotBattleRoyale::TrySetHoleTarget() {
  DropHole();
  const bool isFinal = m_gameSessionService->CurrentHoles.size() == 2;  // nobody waits any longer
  if (!isFinal && Time::worldNow < m_aggressiveTimer) return false;
  // 0 means that no wait has begun. The first call starts one of 2.5 to 10 seconds, and the first
  // call after it makes the attempt and sets 0 again.
  if (!isFinal && m_aggressiveTimer == 0) {
    m_aggressiveTimer = Time::worldNow + Random::Range(2.5f, 10.f);
    return false;
  }
  m_aggressiveTimer = 0;
  // Squared reach: about 22 units at the start, about 1581 at ratio 0.5 and about 2236 at the end.
  const float ratio = isFinal ? 1 : GetAggressivityRatio(), reach = glm::mix(500.f, 5000000.f, ratio);
  // At ratio 0.5 this holds about half the time, and not at all once enough rivals are after the
  // player.
  const bool prefersPlayer = Random::Range(0.f, 1.f) <= ratio && !IsPlayerHunted();
  float best = std::numeric_limits<float>::max();
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles) {
    if (!IsValidVulnerableHoleTarget(hole)) continue;
    const float distance = SquaredDistanceTo(*hole);
    if (distance > reach || distance >= best) continue;
    best = distance;
    m_targetHole = hole;
    // Stops at the player even if a later hole is nearer; a nearer one earlier in the list still
    // wins.
    if (prefersPlayer && hole->IsLocalPlayer) break;
  }
  // Only after the full 90 seconds, when no prey is left within reach.
  if (!m_targetHole && GetAggressivityRatio() >= 1) GiveWay();
  if (!m_targetHole) return false;
  // The player is chased longer as the match goes on: 5 + 0.5 * 25 = 17.5 seconds halfway, 30 at
  // the end.
  changeTargetTimer = Time::worldNow + (m_targetHole->IsLocalPlayer ? 5 + ratio * 25 : Random::Range(3.f, 8.f));
  return true;
}

}  // namespace game
