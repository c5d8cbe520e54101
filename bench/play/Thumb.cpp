#include "bench/play/Thumb.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/View.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/GoalHandlers.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/EatableObjectHintService.h"

using namespace engine;
using game::FallingObjectBehaviour, game::Hole;

static constexpr float Turn = 6.2831853f;
static constexpr float Alarm = 0.3f;  // even a slow player sees a bigger hole beside him so soon

static game::GameSessionService& Session() { return *game::ServiceLocator::GetSceneService<game::GameSessionService>(); }

// What the goals still ask for.
static std::vector<Ref<game::UniqueObjectItem>> Wanted() {
  std::vector<Ref<game::UniqueObjectItem>> items;
  Ptr<game::LevelGoalService> goals;
  if (!game::ServiceLocator::TryGetSceneService(goals)) return items;
  for (const auto& goal : goals->GetGoalHandlersByType<game::CountingGoalHandler>())
    if (goal->UniqueObjectItem() && !goal->IsCompleted()) items.push_back(goal->UniqueObjectItem());
  return items;
}

static Vec2 Flat(Vec3 point) { return {point.x, point.z}; }

Thumb::~Thumb() { Input::Release(0); }

void Thumb::Frame(float seconds) {
  const Vec2 rest(float(Screen::Size().width) / 2, float(Screen::Size().height) * 0.2f);
  if (!m_isDown) Input::Press(rest);
  m_isDown = true;
  if (m_player == Player::Idle) return;
  m_sinceMoved += seconds;
  m_untilThought -= seconds;
  if (m_untilThought > Alarm && Flee()) m_untilThought = Alarm;
  if (m_untilThought <= 0) {  // it acts one thought after it saw
    const bool isClumsy = m_player == Player::Clumsy;
    m_untilThought = isClumsy ? 0.6f : 0.25f;
    m_wanted = m_next;
    const float off = isClumsy ? glm::radians(30.f) : 0.12f;
    m_next = Choose() + Random::Range(-off, off);
  }
  const float most = glm::radians(500.f) * seconds;
  m_heading += glm::clamp(std::remainder(m_wanted - m_heading, Turn), -most, most);
  const float reach = 170 * float(Screen::Size().width) / 1080;
  Input::Move(rest + Vec2(std::sin(m_heading), std::cos(m_heading)) * (m_pull * reach));
}

bool Thumb::WaitForPrize() {
  const Vec2 place = Flat(m_hole->HoleMovementTransform()->Position());
  const float radius = m_hole->Size / 2, least = std::max(3.f, float(m_hole->Level) * 0.5f);
  const FallingObjectBehaviour* prize = nullptr;
  int largest = 0;
  for (const auto& thing : Session().CurrentFallingObjects) {
    const Vec3 at = thing->transform->Position();
    const int size = thing->FallingObject()->SizeRequired;
    if (thing->IsDestroyed() || size > m_hole->Level || float(size) < least || at.y < -1) continue;
    if (thing->SwallowingHole && thing->SwallowingHole != m_hole) continue;
    if (glm::distance(Flat(at), place) >= radius + float(size) / 2 || size <= largest) continue;
    prize = thing.Get();
    largest = size;
  }
  m_patience = prize ? m_patience + (m_player == Player::Clumsy ? 0.6f : 0.25f) : std::max(0.f, m_patience - 0.25f);
  if (!prize || m_patience >= 2.5f) return false;
  const Vec2 way = Flat(prize->transform->Position()) - place;
  m_pull = std::min(1.f, glm::length(way) / (radius * 0.5f));
  m_next = std::atan2(way.x, way.y);
  return true;
}

// Away from a bigger hole that comes close, along the shore where there is no way on.
std::optional<float> Thumb::Flee() const {
  const Vec2 place = Flat(m_hole->HoleMovementTransform()->Position());
  const float far = m_player == Player::Clumsy ? 5 : 8, shore = Session().MapBounds.extents.x - 8;
  Vec2 away(0);
  for (const Ref<Hole>& other : Session().CurrentHoles) {
    if (other->IsDead || other->Size <= m_hole->Size) continue;
    const Vec2 way = place - Flat(other->CurrentPosition());
    const float gap = glm::length(way) - other->Size / 2 - m_hole->Size / 2;
    if (gap < far) away += way / std::max(0.1f, glm::length(way) * std::max(0.5f, gap));
  }
  if (away == Vec2(0)) return {};
  for (int i : {0, 1})
    if (std::abs(place[i]) > shore && away[i] * place[i] > 0) away[i] = 0;
  return std::atan2(away.x, away.y);
}

// Along the arrow to the nearest chest, where all race for them.
std::optional<float> Thumb::WayToChest() {
  const Vec2 place = Flat(m_hole->HoleMovementTransform()->Position());
  std::optional<Vec2> nearest;
  for (const Ref<FallingObjectBehaviour>& thing : Session().CurrentFallingObjects) {
    if (!thing || thing->IsDestroyed() || thing->SwallowingHole || !thing->FallingObject()->HasObjectTag("event_item")) continue;
    const Vec2 way = Flat(thing->transform->Position()) - place;
    if (!nearest || glm::length(way) < glm::length(*nearest)) nearest = way;
  }
  if (!nearest) return {};
  m_pull = std::min(1.f, glm::length(*nearest) / (m_hole->Size / 4));  // he stays until it has fallen in
  return std::atan2(nearest->x, nearest->y);
}

float Thumb::Choose() {
  if (const std::optional<float> away = Flee()) {
    m_pull = 1;
    return *away;
  }
  if (WaitForPrize()) return m_next;
  m_pull = 1;
  if (Ptr<game::EatableObjectHintService> hints; game::ServiceLocator::TryGetSceneService(hints) && hints->IsHintActive) {
    const Vec3 way = hints->HintTarget->Position() - m_hole->HoleMovementTransform()->Position();
    return std::atan2(way.x, way.z);  // along the line that the game draws for whoever finds nothing
  }
  if (const std::optional<float> chest = WayToChest()) return *chest;
  struct Seen {
    Vec2 at;
    float worth;
  };
  std::vector<Seen> seen;
  const View view(*Camera::Main());
  const Vec2 place = Flat(m_hole->HoleMovementTransform()->Position());
  if (glm::distance(place, m_place) > 2) {
    m_place = place;
    m_sinceMoved = std::min(m_sinceMoved, 0.f);
  }
  if (m_sinceMoved > 1.5f) m_sinceMoved = -2;  // a wall lies before what lured it there: away for two seconds
  if (m_sinceMoved < 0) return std::atan2(-place.x, -place.y);
  const float radius = m_hole->Size / 2, reach = m_hole->Speed() * 11 + radius;
  const float shore = Session().MapBounds.extents.x;
  const std::vector<Ref<game::UniqueObjectItem>> wanted = Wanted();
  const auto look = [&](const game::FallingObject& what) {
    const Vec3 at = what.transform->Position();
    if (std::max(std::abs(at.x), std::abs(at.z)) > shore + radius) return;  // out at sea
    if (!what.Behaviour || what.Behaviour->SwallowingHole || what.SizeRequired > m_hole->Level || !view.Shows(at, 0)) return;
    const bool isWanted = what.UniqueObjectItemTag && std::find(wanted.begin(), wanted.end(), what.UniqueObjectItemTag) != wanted.end();
    seen.push_back({Flat(at) - place, float(what.Points) + (isWanted ? 4 + 2 * float(m_hole->Level) : 0)});
  };
  for (const Ref<game::FallingObject>& one : Session().StaticFallingObjects) look(*one);
  for (const Ref<game::FallingObject>& one : Session().SpawnableFallingObjects) look(*one);
  for (const Ref<Hole>& other : Session().CurrentHoles) {
    if (other == m_hole || other->IsDead || !view.Shows(other->CurrentPosition(), 0)) continue;
    const Vec2 way = Flat(other->CurrentPosition()) - place;
    if (other->Size < m_hole->Size * 0.8f) seen.push_back({way, float(other->Level) * 3});
  }
  float best = 0, chosen = std::atan2(-place.x, -place.y);  // nothing in sight: back to the middle
  for (int i = 0; i < 32; ++i) {
    const float angle = float(i) * Turn / 32;
    const Vec2 way(std::sin(angle), std::cos(angle));
    float worth = 0;
    for (const Seen& one : seen) {
      const float along = glm::dot(one.at, way), across = std::abs(one.at.x * way.y - one.at.y * way.x);
      if (along < -radius * 0.3f) continue;
      const float off = across / (radius * 0.8f + std::max(along, 0.f) * 0.18f);
      worth += one.worth * std::exp(-off * off) * (std::exp(-std::max(along, 0.f) / reach) + 0.02f);
    }
    const Vec2 end = place + way * (radius + 6);
    if (std::abs(end.x) > 150 || std::abs(end.y) > 150) worth *= 0.5f;
    worth *= 1 + 0.25f * std::cos(angle - m_next);  // would rather go on than turn
    if (worth <= best) continue;
    best = worth;
    chosen = angle;
  }
  return chosen;
}
