/*
 * Small components for a map's scene, largely independent of each other. Two work together:
 * MapBoundsEnabler waits for the player's hole and puts a MapBoundsChecker on it, whose Tell turns
 * contact with the map's bounds into signals and shows or hides the hint line. MapFallback takes
 * falling objects that reach it away from their holes and disables them. Most of the rest switch
 * or animate what is drawn, according to the configs, the quality level or a building's fall.
 */
#include "game/map/MapParts.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleCore.h"
#include "game/hole/HoleTrigger.h"
#include "game/hole/TagUtils.h"
#include "game/map/HintLineFromAtoB.h"
#include "game/map/Map.h"
#include "game/system/ABTestLoader.h"

namespace game {

void MapBoundsChecker::Tell(const Collider& other, bool isInside) {
  if (other.object->tag != MapBoundsTag) return;
  // The hint line is optional; the signals go out without it.
  if (m_outOfBoundsHintLine) m_outOfBoundsHintLine->SetActive(!isInside);
  if (isInside)
    m_signalService->DispatchSignal<InsideBoundsSignal>();
  else
    m_signalService->DispatchSignal<OutOfBoundsSignal>();
}

Task<> MapBoundsEnabler::AddChecker() {
  Ptr<GameSessionService> session;
  if (!ServiceLocator::TryGetSceneService(session)) co_return;
  // The game may have started before there is a hole, so both are awaited. A true result means
  // this component went away meanwhile, and the session is left alone.
  if (co_await Quietly(Until([&] { return session->HasGameStarted && session->CurrentHole; }, Lifetime()))) co_return;
  const Ref<Transform> hole = session->CurrentHole->HoleMovementTransform();
  // Added before the configs are looked at, so the bounds signals work even where there is no hint
  // line.
  const Ref<MapBoundsChecker> checker = session->CurrentHole->references.core->object->Add<MapBoundsChecker>();
  checker->m_signalService = ServiceLocator::Global()->Get<SignalService>();
  Ptr<GameConfigsService> configs;
  const bool hasConfigs = ServiceLocator::TryGetSceneService(configs) && configs->MapBoundsConfig;
  const Ref<Map> map = FindFirst<Map>();
  if (!hasConfigs || !configs->MapBoundsConfig->m_outOfBoundsHintLine || !map) co_return;
  const Ref<SceneObject> middle = SceneObject::Make("Middle", map->transform);
  middle->transform->SetPosition(map->GetLocalBounds().center);
  // Made inactive; Tell switches it on once the hole is reported outside.
  checker->m_outOfBoundsHintLine =
      Instantiate(configs->MapBoundsConfig->m_outOfBoundsHintLine, {.parent = session->CurrentHole->transform, .active = false});
  const Ref<HintLineFromAtoB> line = checker->m_outOfBoundsHintLine->Get<HintLineFromAtoB>();
  // HintLineFromAtoB reads both transforms each late frame, so the line runs from the moving hole
  // to the map's middle.
  line->SetPointA(hole);
  line->SetPointB(middle->transform);
}

void MapFallback::OnTriggerEnter(Collider& other) {
  if (!TagUtils::HasFallingObjectTag(other)) return;
  const Ref<FallingObjectBehaviour> fallen = other.object->GetAbove<FallingObjectBehaviour>();
  if (!fallen) return;
  // Both are read before anything is cleared, since clearing may change them on the object.
  const Ref<Hole> collector = fallen->CollectorHole(), swallowing = fallen->SwallowingHole;
  if (collector) collector->references.fallingObjectTrigger->ClearSwallowingFallingObjectBehaviour(*fallen, true);
  // One hole in both roles is cleared just once.
  if (swallowing && swallowing != collector) {
    swallowing->references.fallingObjectTrigger->ClearSwallowingFallingObjectBehaviour(*fallen, true);
    LogChannels::Debug.LogDebug(
        Format("[MapFallback] Falling object {0} has different references in CollectorHole [{1}] and SwallowingHole "
               "[{2}], not expected but covered on GameManager.ProcessCapture.",
               fallen->object->name, collector ? collector->object->name : "null", swallowing->object->name));
  }
  // Reached with or without a hole, so an object that no hole holds is disabled as well.
  fallen->ForceDisableObject(0);
}

void MapObjectsEnabler::Describe(Fields& fields) { fields(NAMED(Control))(NAMED(Variant)); }

void MapObjectsEnabler::OnStarted() {
  // One flag drives both, so this switches on either Variant or Control, not the two together.
  const bool hasVariant = ABTestLoader::GetRemoteConfig<GamePlayConfig>()->OutOfBoundsMechanic;
  if (Variant) Variant->SetActive(hasVariant);
  if (Control) Control->SetActive(!hasVariant);
}

void CityWater::Describe(Fields& fields) { fields(NAMED(m_waterRenderer)); }

void CityWater::OnStarted() {
  Ptr<GameSessionService> session;
  if (ServiceLocator::TryGetSceneService(session)) session->CityWater = this;
}

void SciFiAntenna::Describe(Fields& fields) { fields(NAMED(m_animation)); }

void SciFiAntenna::OnStarted() {
  if (!m_animation) m_animation = Get<Animator>();
  if (!m_animation) return;
  m_animation->clock = Clock::World;
  Start(*this, BeginLater());
}

Routine SciFiAntenna::BeginLater() {
  m_animation->SetEnabled(false);
  // Dividing by 1000. keeps the fraction: 1500 gives 1.5 seconds. The random wait keeps several
  // antennas from moving in step.
  co_await Delay(Random::Range(0, MaxPlayDelayMs) / 1000., Clock::World);
  m_animation->SetEnabled(true);
}

void SciFiBuildingLightsOffAnimation::Describe(Fields& fields) { fields(NAMED(m_targetEmissiveColor)); }

void SciFiBuildingLightsOffAnimation::OnCreated() {
  const Ref<FallingObject> building = Get<FallingObject>();
  if (!building) return;
  building->OnFallingObjectStartsFalling.Add(this, &SciFiBuildingLightsOffAnimation::TurnLightsOff);
  building->OnFallingObjectStopsFalling.Add(this, &SciFiBuildingLightsOffAnimation::TurnLightsOn);
}

static constexpr const char *EmissionColorProperty = "_EmissionColor", *EmissionKeyword = "_EMISSION";

void SciFiBuildingLightsOffAnimation::TurnLightsOn() {  // it was too big after all, or stands again
  // Stopped first, as a running tween would go on writing the colour. Clearing the keyword then
  // ends the glow.
  Tween::KillAll(*Get<Renderer>()->OwnMaterial());
  Get<Renderer>()->OwnMaterial()->SetKeyword(EmissionKeyword, false);
}

void SciFiBuildingLightsOffAnimation::TurnLightsOff() {
  const Ref<Material> material = Get<Renderer>()->OwnMaterial();
  Tween::KillAll(*material);
  // Each run starts from white, not from wherever the last one stopped.
  material->Set(EmissionColorProperty, Color(1));
  material->SetKeyword(EmissionKeyword, true);
  // The property names the material as its owner, which is how KillAll finds the tween. The
  // lambdas hold references of their own, so the material stays alive while they do.
  const Property<Color> light{material, [material] { return *material->Find<Color>(EmissionColorProperty); },
                              [material](const Color& color) { material->Set(EmissionColorProperty, color); }};
  Tween::To(light, m_targetEmissiveColor, 0.125f, {.ease = Ease::InOutSine, .loops = Random::Range(1, 6)});
}

void WaterMaterialSelector::Describe(Fields& fields) {
  fields(NAMED(m_legacyWaterMaterial))(NAMED(m_newWaterMaterial))(NAMED(m_waterRenderer));
}

void WaterMaterialSelector::OnCreated() {
  const auto quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>();
  // Without the service the legacy material is used, as on every level but High.
  const bool isFine = quality && quality->GetQualityLevel() == QualityLevel::High;
  m_waterRenderer->materials = {isFine ? m_newWaterMaterial : m_legacyWaterMaterial};
}

void PropertyBlockColorChanger::Describe(Fields& fields) { fields(NAMED(color)); }

// Goes into the renderer's property block, so other renderers with the same material keep their
// colour.
void PropertyBlockColorChanger::SetColor(Color newColor) { Get<Renderer>()->block.Set("_Color", newColor); }

}  // namespace game
