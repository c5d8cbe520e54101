/*
 * Keeps one directional light for the scene, so that other code can fade it without finding it.
 * RegisterMainDirectionalLight hands its light to the service on creation, and a later
 * registration replaces an earlier one.
 */
#include "game/feel/MainDirectionalLightService.h"

#include "engine/motion/Tween.h"
#include "game/core/ServiceLocator.h"

namespace game {

void MainDirectionalLightService::RegisterDirectionalLight(Ref<Light> directionalLight) {
  if (!directionalLight) return Log::Write(LogType::Error, "MainDirectionalLightService: Attempted to register a null directional light.");
  m_mainDirectionalLight = std::move(directionalLight);
  Log::Write(LogType::Log, "MainDirectionalLightService: Directional light registered successfully.");
}

Ref<Light> MainDirectionalLightService::MainDirectionalLight() const {
  if (!m_mainDirectionalLight) Log::Write(LogType::Warning, "MainDirectionalLightService: Main directional light is not registered.");
  return m_mainDirectionalLight;
}

// Without a light the getter logs a warning and nothing is faded.
void MainDirectionalLightService::ChangeMainDirectionalLightIntensity(float intensity, float duration) {
  if (const Ref<Light> light = MainDirectionalLight())
    Tween::To(PropertyOf(*light, &Light::intensity), intensity, duration, {.ease = Ease::InOutQuad});
}

void MainDirectionalLightService::Dispose() {
  // The tweens write to the light's intensity, so they are stopped while the reference to it is
  // still held.
  if (m_mainDirectionalLight) Tween::KillAll(*m_mainDirectionalLight);
  m_mainDirectionalLight = nullptr;
}

void RegisterMainDirectionalLight::Describe(Fields& f) { f(NAMED(m_mainDirectionalLight)); }

void RegisterMainDirectionalLight::OnCreated() {
  Ptr<MainDirectionalLightService> service;
  // The light set in the field goes before the one on the same object. Without the service nothing
  // is registered.
  if (ServiceLocator::TryGetSceneService(service))
    service->RegisterDirectionalLight(m_mainDirectionalLight ? m_mainDirectionalLight : Get<Light>());
}

}  // namespace game
