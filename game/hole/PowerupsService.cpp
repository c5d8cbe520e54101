/*
 * Applies power-ups and places those that lie on the map. Every trigger goes through
 * TriggerPowerUp, which raises one event at once and a second when the effect has worked, after a
 * delay if the effect asks for one. For win streaks, places near the player's hole are ranked and
 * picked first, and then each pickup flies to its own.
 */
#include "game/hole/PowerupsService.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/core/ServiceLocator.h"
#include "game/core/VectorExtensions.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleController.h"
#include "game/hole/OpenGround.h"
#include "game/hole/PickablePowerup.h"
#include "game/levels/StageProgression.h"
#include "game/meta/BoostersService.h"
#include "game/meta/WinStreakBonusService.h"

namespace game {

void PowerupsServiceSettings::Describe(Fields& f) { f(NAMED(PickablePowerUpPrefab))(NAMED(PowerupVisuals)); }

// ---- What they do

void PowerUpBigger::Apply() {
  const auto session = ServiceLocator::GetSceneService<GameSessionService>();
  if (session && session->CurrentHole) session->CurrentHole->SetLevel(session->CurrentHole->Level + 1, true, AnimationDelay);
}

int PowerUpMoreTime::GetExtraTimeDurationSeconds() {
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  // Without the service, or with a negative setting, no time is added.
  return std::max(boosters ? boosters->SandglassTime() : 0, 0);
}

void PowerUpMoreTime::Apply() {
  const int seconds = GetExtraTimeDurationSeconds();
  if (const auto session = ServiceLocator::GetSceneService<GameSessionService>()) {
    session->OnTimeAdded.Raise(seconds);
    // One second more than the event announces: 30 left and 15 extra make 46.
    session->SetGameTimeLeft(session->GameTimeLeft + seconds + 1);
  }
  if (const auto stages = StageProgression::Instance())
    stages->LastGameStats->BonusInitialTime = stages->LastGameStats->BonusInitialTime + Duration::FromSeconds(seconds);
}

Ptr<PowerUpEffect> PowerupsService::GetPowerUpEffect(PowerUpType type) {
  if (type == PowerUpType::Bigger) return Make<PowerUpBigger>();
  if (type == PowerUpType::MoreTime) return Make<PowerUpMoreTime>();
  return nullptr;
}

void PowerupsService::TriggerPowerUp(PowerUpType type) {
  PowerUpTriggered.Raise(type);
  Start(ApplyAsync(type));
}

Task<> PowerupsService::ApplyAsync(PowerUpType type) {
  const Ptr<PowerUpEffect> effect = GetPowerUpEffect(type);
  // Types without an effect have raised PowerUpTriggered by now, but PowerUpApplied does not
  // follow.
  if (!effect) {
    Log::Write(LogType::Error, Format("PowerUpEffect not found for PowerUpType {0}", type));
    co_return;
  }
  if (effect->DelayToApply() > 0) {  // also while the match waits: its end waits for a sandglass
    // A count and not a flag, because two delayed power-ups can overlap: the first to finish must
    // not hide the second.
    ++m_underWay;
    const bool isCancelled = co_await Quietly(Delay(effect->DelayToApply(), Clock::Scaled, m_cancellationTokenSource));
    // Quietly returns the cancellation as a value, so the count goes down in that case too. Only
    // then does a cancelled power-up leave, without Apply and without PowerUpApplied.
    --m_underWay;
    if (isCancelled) co_return;
  }
  effect->Apply();
  PowerUpApplied.Raise(type);
}

// ---- Those on the street

Ref<PickablePowerup> PowerupsService::SpawnPowerUp(Vec3 pos, Ref<Transform> trParent, PowerUpType powerUpType) {
  const Ref<PickablePowerup> powerup =
      Instantiate(m_settings->PickablePowerUpPrefab, {.parent = trParent, .position = pos})->Get<PickablePowerup>();
  const Ref<SceneObject>* visuals = m_settings->PowerupVisuals.Find(powerUpType);
  // A missing look is only logged; the pickup still appears and works, with nothing inside.
  if (!visuals) Log::Write(LogType::Error, Format("There is no look for the power-up {0}", powerUpType));
  powerup->Initialize(powerUpType, visuals ? *visuals : Ref<SceneObject>());
  return powerup;
}

// In sight, on free ground, and where the player is heading: a second later the rest has left the picture.
static std::vector<Vec3> FindPlacesFor(size_t count, const Hole& hole, const WinStreakBonusVisualSettings& look) {
  constexpr float Edge = 0.2f;                         // of the picture
  constexpr float Step = 0.5f, Apart = 2, Detour = 2;  // metres
  // The target point lies at the outer radius in the direction of steering. If that direction is
  // zero, it is the hole's own centre and the nearest places win.
  const Vec3 centre = hole.CurrentPosition(), ahead = centre + Steering() * look.SpawnMaxRadius;
  std::vector<std::pair<float, Vec3>> open;  // by how far off it lies
  for (float radius = look.SpawnMinRadius; radius <= look.SpawnMaxRadius; radius += Step)
    for (float turn = 0; turn < 360; turn += 15) {
      const Vec3 place = centre + FromAngles({0, turn, 0}) * Vec3(0, 0, radius);
      if (!VectorExtensions::IsInCameraView(place, Camera::Main(), -Edge) || IsHidden(place, hole)) continue;
      // A place counts as free if FindValidPosition gives it back unchanged. Others are not
      // dropped but rank 2 metres worse: a blocked one 3 metres off counts as 5 and comes after a
      // free one at 4.
      const bool isFree = VectorUtils::FindValidPosition(centre, place) == place;
      open.emplace_back(glm::distance(place, ahead) + (isFree ? 0 : Detour), place);
    }
  std::ranges::sort(open, {}, &std::pair<float, Vec3>::first);
  std::vector<Vec3> places;
  while (places.size() < count) {
    const auto isApart = [&](const auto& one) {
      // A chosen place stays in the list, but its distance to itself is 0, so it is not chosen
      // twice.
      return std::ranges::all_of(places, [&](Vec3 other) { return glm::distance(one.second, other) >= Apart; });
    };
    const auto best = std::ranges::find_if(open, isApart);
    // If no candidate is far enough from the rest, a point between the two radii is taken without
    // these checks. That way the loop ends with exactly the number asked for.
    places.push_back(best != open.end() ? best->second
                                        : VectorUtils::GetPointsInCircle(centre, look.SpawnMinRadius, look.SpawnMaxRadius, 1).front());
  }
  return places;
}

void PowerupsService::SpawnWinStreakBonuses(const std::vector<WinStreakPowerUpData>& powerUpDatas) {
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  const auto session = ServiceLocator::GetSceneService<GameSessionService>();
  // Past this line the look and the hole can be used unchecked.
  if (powerUpDatas.empty() || !streak || !streak->VisualSettings || !session || !session->CurrentHole) return;
  const WinStreakBonusVisualSettings& look = *streak->VisualSettings;
  const Vec3 centre = session->CurrentHole->CurrentPosition();
  const Vec3 gift = centre + Vec3(0, 2, 4);  // it bursts above the player's name
  const std::vector<Vec3> points = FindPlacesFor(powerUpDatas.size(), *session->CurrentHole, look);
  // Taken from the prefab, because the new pickup itself is shrunk below. Only x is read, so the
  // prefab is expected to be scaled evenly.
  const Vec3 scale(m_settings->PickablePowerUpPrefab->transform->LocalScale().x);
  // There are as many points as power-ups, so one index serves both lists.
  for (size_t i = 0; i < points.size(); ++i) {
    const Ref<Transform> place = SpawnPowerUp(points[i], {}, powerUpDatas[i].PowerUpType)->transform;
    const Ref<RigidBody> body = place->Get<RigidBody>();
    // Remembered here because the mass is 1 during the flight and is put back on landing.
    const float mass = body->mass;
    const Ptr<Tween> flight =
        MovementUtils::MoveWithVerticalCurve(place, gift, points[i], look.PowerUpSpawnAnimationCurve, look.SpawnAnimationTime);
    body->mass = 1;
    flight->options.onComplete = [body, mass] {
      // The pickup may be gone before the flight ends.
      if (body) body->mass = mass;
    };
    // Starts almost at nothing and reaches full size in the same time as the flight takes.
    place->SetLocalScale(Vec3(0.01f));
    Tween::To(ScaleOf(*place), scale, look.SpawnAnimationTime, {.ease = look.PowerUpScaleAnimationCurve});
  }
}

}  // namespace game
