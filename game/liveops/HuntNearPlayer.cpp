/*
 * Moves things and walkers the player has left behind to unseen spots closer to him. Update takes
 * stock every half second and stops there if at least four are in view; otherwise it moves at most
 * one walker, then things from place to place. Look has to succeed first, since it sets the
 * position and view that the distance and sight tests use. FindPlace also relies on the heading
 * and m_hasEnough left by the last Update.
 */
#include "game/liveops/HuntNearPlayer.h"

#include <algorithm>
#include <limits>

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/map/MovableSplineAdapter.h"

namespace game {

static constexpr float Reach = 12;  // this far beyond what the player sees, he may meet a thing soon

static bool IsFree(const SceneObject& place) { return place.transform->ChildCount() == 0; }

bool HuntNearPlayer::Look() {
  Ptr<GameSessionService> session;
  if (!ServiceLocator::TryGetSceneService(session) || !session->CurrentHole) return false;
  m_player = session->CurrentHole->CurrentPosition();
  // Without a camera the view stays empty, and IsSeen then calls every place unseen.
  m_view.reset();
  if (const Ref<Camera> camera = Camera::Main()) m_view.emplace(*camera);
  return true;
}

float HuntNearPlayer::Away(Vec3 place) const {
  const Vec3 way = place - m_player;
  // With a heading, a place 10 straight ahead counts as 10 - 6 = 4 and one 10 behind as 16. With a
  // zero heading the plain distance remains.
  return glm::length(way) - 0.6f * glm::dot(way, m_heading);
}

Ref<SceneObject> HuntNearPlayer::FindPlace(const Places& places) {
  return m_places.contains(&places) && Look() ? FindNearPlace(places).first : Ref<SceneObject>();
}

std::pair<Ref<SceneObject>, float> HuntNearPlayer::FindNearPlace(const Places& places) const {
  std::vector<std::pair<float, Ref<SceneObject>>> unseen;
  float nearest = std::numeric_limits<float>::max();
  for (const Ref<SceneObject>& place : places) {
    if (!IsFree(*place) || IsSeen(place->transform->Position(), 1)) continue;
    unseen.emplace_back(Away(place->transform->Position()), place);
    nearest = std::min(nearest, unseen.back().first);
  }
  // The first place in list order within the limit is taken, not the nearest: if the nearest is at
  // 20, one at up to 32 will do. Only FindPlace can meet the lifted limit, as Update returns
  // before moving things when enough are in view.
  const float mostDistance = m_hasEnough ? std::numeric_limits<float>::max() : nearest + Reach;
  for (const auto& [distance, place] : unseen)
    if (distance <= mostDistance) return {place, mostDistance};
  return {};
}

void HuntNearPlayer::Update(const MovableSet* people) {
  if ((m_places.empty() && m_walkers.empty()) || (m_untilCheck -= Time::delta) > 0) return;
  m_untilCheck = 0.5f;
  if (!Look()) return;
  // The way covered since the last check; 0.5 or less counts as standing still.
  const Vec3 way = m_player - std::exchange(m_lastPlace, m_player);
  m_heading = glm::length(way) > 0.5f ? glm::normalize(way) : Vec3(0);
  m_hasEnough = CountSeen() >= 4;
  if (m_hasEnough) return;
  BringWalker(people);
  for (const Places* places : m_places) BringThings(*places);
}

int HuntNearPlayer::CountSeen() const {
  int seen = 0;
  for (const Ref<MovableSplineAdapter>& walker : m_walkers) seen += walker && IsSeen(walker->transform->Position(), 0);
  for (const Places* places : m_places)
    for (const Ref<SceneObject>& place : *places) seen += !IsFree(*place) && IsSeen(place->transform->Position(), 0);
  return seen;
}

void HuntNearPlayer::BringThings(const Places& places) {
  auto [nearer, mostDistance] = FindNearPlace(places);
  for (const Ref<SceneObject>& place : places) {
    if (!nearer) return;
    if (IsFree(*place)) continue;
    const Ref<Transform> thing = place->transform->Child(0);
    // The extra 6 keeps things from wandering to and fro for a small gain: with a limit of 32, one
    // moves only from 38 on.
    if (Away(thing->Position()) < mostDistance + Reach / 2 || IsSeen(thing->Position(), 2)) continue;
    thing->SetParent(nearer->transform);
    thing->SetLocalPosition({});
    thing->SetLocalRotation(Quat(1, 0, 0, 0));
    std::tie(nearer, mostDistance) = FindNearPlace(places);
  }
}

// Who walks far behind goes on along a path close by, still out of sight.
void HuntNearPlayer::BringWalker(const MovableSet* people) {
  constexpr float Stride = 8;
  // Built once, from the first people given that have paths: a path of length 20 gets steps at 0,
  // 8 and 16, with shares 0, 0.4 and 0.8. One of length 0 gets none, so nothing is divided by
  // zero.
  if (m_steps.empty() && people)
    for (const Ref<Spline>& path : people->splines)
      for (float way = 0; way < path->Length(); way += Stride)
        m_steps.push_back({path, way / path->Length(), path->Position(way / path->Length())});
  const auto away = [this](const MovableSplineAdapter& walker) { return Away(walker.transform->Position()); };
  Ref<MovableSplineAdapter> farthest;
  for (const Ref<MovableSplineAdapter>& walker : m_walkers)
    if (walker && walker->IsActiveAndEnabled() && walker->SplineController()->Path() &&  // who falls has none any more
        (!farthest || away(*walker) > away(*farthest)))
      farthest = walker;
  const Step* nearest = nullptr;
  // The random 0 to 12 added to each challenger varies which of the near steps wins.
  for (const Step& step : m_steps)
    if ((!nearest || Away(step.place) + Random::Range(0.f, Reach) < Away(nearest->place)) && !IsSeen(step.place, 2)) nearest = &step;
  if (!farthest || !nearest || IsSeen(farthest->transform->Position(), 2)) return;
  // The move has to gain at least 18: for a step at 30 the walker must be at 48 or more.
  if (away(*farthest) < Away(nearest->place) + Reach * 1.5f) return;
  farthest->SetSpline(nearest->path);
  farthest->SetInitialPosition(nearest->share);
}

}  // namespace game
