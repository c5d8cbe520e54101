/*
 * Thins out the coins and gems of a level and keeps pickups moving. Refresh stores the children,
 * and OnCreated hides a random part of that stored list, or the whole holder if the config or game
 * count rules it out.
 */
#include "game/economy/LevelPickups.h"

#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "game/core/CollectionExtensions.h"
#include "game/economy/EconomyConfigs.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ServiceLocatorLegacy.h"

namespace game {

using Objects = std::vector<Ref<SceneObject>>;

// The list is a copy, so the shuffle leaves the caller's order alone. The kept number is rounded
// down: 10 objects at 0.45 keep 4 and hide 6.
static void KeepShare(Objects objects, float share) {
  FisherYatesRandom::Shuffle_Fisher_Yates(objects);
  const int hidden = int(objects.size()) - int(float(objects.size()) * share);
  for (int i = 0; i < hidden; ++i)
    if (objects[i]) objects[i]->SetActive(false);
}

static Objects Children(const Component& parent) {
  Objects children;
  for (const Ref<Transform>& child : parent.transform->Children()) children.push_back(child->object);
  Log::Write(LogType::Log, "Refreshed");
  return children;
}

void LevelCoinsController::Refresh() { _coins = Children(*this); }
void LevelCoinsController::OnCreated() {
  if (ABTestLoader::GetRemoteConfig<LevelCoinsConfig>()->Active)
    KeepShare(_coins, m_ActiveCoinsPercentage);
  else
    object->SetActive(false);
}

void LevelGemsController::Refresh() { _gems = Children(*this); }
void LevelGemsController::OnCreated() {
  if (ServiceLocatorLegacy::GetGameCount() >= _minUnlockLevel)
    KeepShare(_gems, _activeGemPercentage);
  else
    object->SetActive(false);
}

// Degrees count from the rotation at the time of the call, so the getter can return 0. A full turn
// ends where it began, and the loop restarts without a jump.
static Property<float> TurnOf(Transform& transform) {  // around the vertical axis, in degrees
  return {&transform, [] { return 0.f; },
          [place = Ref<Transform>(&transform), start = transform.LocalRotation()](float degrees) {
            place->SetLocalRotation(glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0)) * start);
          }};
}

void PickableCurrencyAnimation::OnStarted() {
  Tween::KillAll(*transform);
  Tween::To(TurnOf(*transform), -360, 1, {.ease = Ease::Linear, .loops = -1});
}

void InGameGemAnimation::OnStarted() {
  Tween::To(TurnOf(*transform), 360, 6, {.ease = Ease::Linear, .loops = -1});
  const Vec3 top = transform->LocalPosition();
  // Down takes 3 and back up another 3, so one bob lasts as long as one turn of 6.
  Tween::To(PropertyOf(*transform, &Transform::LocalPosition, &Transform::SetLocalPosition), top - Vec3(0, 0.3f, 0), 3,
            {.ease = Ease::Linear, .loops = -1, .loopType = LoopType::Yoyo});
}

}  // namespace game
