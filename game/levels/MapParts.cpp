/*
 * Runs the map's edges, scenery variants and water through small scene components. The bounds
 * checker isn't placed by hand here: the enabler waits for the match, adds it to the transform
 * that moves the player's hole, and hands it the signal service and, where configured, a hint
 * line. From then on trigger events become signals and switch that line. The fallback trigger
 * detaches a fallen object from its holes before disabling it.
 */
#include "game/levels/MapParts.h"

#include "engine/base/Wait.h"
#include "engine/physics/Collider.h"
#include "game/app/ABTestLoader.h"
#include "game/core/SceneObjectExtensions.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleTrigger.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/levels/Map.h"
#include "game/match/GameConfigsService.h"
#include "game/match/GameSessionService.h"

namespace game {

void MapBoundsChecker::Tell(const Collider& other, bool isInside) {
  if (other.object->tag != MapBoundsTag) return;
  // The line is optional, so the signals below go out with or without it.
  if (m_outOfBoundsHintLine) m_outOfBoundsHintLine->SetActive(!isInside);
  if (isInside)
    m_signalService->DispatchSignal<InsideBoundsSignal>();
  else
    m_signalService->DispatchSignal<OutOfBoundsSignal>();
}

Task<> MapBoundsEnabler::AddChecker() {
  Ptr<GameSessionService> session;
  if (!ServiceLocator::TryGetSceneService(session)) co_return;
  // The wait is tied to this component's lifetime, and a true result leaves before the session is
  // read again.
  if (co_await Quietly(Until([&] { return session->HasGameStarted && session->CurrentHole; }, Lifetime()))) co_return;
  const Ref<Transform> hole = session->CurrentHole->HoleMovementTransform();
  const Ref<MapBoundsChecker> checker = hole->object->Add<MapBoundsChecker>();
  // Set ahead of the early return below, because Tell uses the service without a null check.
  checker->m_signalService = ServiceLocator::Global()->Get<SignalService>();
  Ptr<GameConfigsService> configs;
  const bool hasConfigs = ServiceLocator::TryGetSceneService(configs) && configs->MapBoundsConfig;
  const Ref<Map> map = FindFirst<Map>();
  // Leaving here still keeps a working checker that sends signals but has no line to show.
  if (!hasConfigs || !configs->MapBoundsConfig->m_outOfBoundsHintLine || !map) co_return;
  const Ref<SceneObject> middle = SceneObject::Make("Middle", map->transform);
  middle->transform->SetPosition(map->GetLocalBounds().center);
  // Starts inactive; the first exit from the bounds switches it on.
  checker->m_outOfBoundsHintLine =
      Instantiate(configs->MapBoundsConfig->m_outOfBoundsHintLine, {.parent = session->CurrentHole->transform, .active = false});
  const Ref<HintLineFromAtoB> line = checker->m_outOfBoundsHintLine->Get<HintLineFromAtoB>();
  line->SetPointA(hole);
  line->SetPointB(middle->transform);
}

void MapFallback::OnTriggerEnter(Collider& other) {
  if (!TagUtils::HasFallingObjectTag(other)) return;
  const Ref<FallingObjectBehaviour> fallen = other.object->GetAbove<FallingObjectBehaviour>();
  if (!fallen) return;
  // The two may be the same hole, different ones or none; the comparison below keeps one hole from
  // being told twice.
  const Ref<Hole> collector = fallen->CollectorHole(), swallowing = fallen->SwallowingHole;
  if (collector) collector->references.fallingObjectTrigger->ClearSwallowingFallingObjectBehaviour(*fallen, true);
  if (swallowing && swallowing != collector)
    swallowing->references.fallingObjectTrigger->ClearSwallowingFallingObjectBehaviour(*fallen, true);
  fallen->ForceDisableObject(0);
}

void MapObjectsEnabler::OnStarted() {
  const bool hasVariant = ABTestLoader::GetRemoteConfig<GamePlayConfig>()->OutOfBoundsMechanic;
  if (Variant) Variant->SetActive(hasVariant);
  if (Control) Control->SetActive(!hasVariant);
}

void CityWater::OnStarted() {
  Ptr<GameSessionService> session;
  // Registers itself with the session, which is how other code can get at the water renderer.
  if (ServiceLocator::TryGetSceneService(session)) session->CityWater = this;
}

// Writes to this object's renderer block and leaves the color field as it was. The object must
// have a Renderer, since the result isn't checked.
void PropertyBlockColorChanger::SetColor(Color newColor) { Get<Renderer>()->block.Set("_Color", newColor); }

}  // namespace game
