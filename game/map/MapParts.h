#pragma once
#include "engine/motion/Animator.h"
#include "engine/physics/TriggerListener.h"
#include "engine/render/Renderer.h"
#include "game/core/SignalService.h"

namespace engine {
class Light;
}

namespace game {

// On the core of the player's hole, which is a trigger: tells when it leaves the map.
class MapBoundsChecker : public Component, public TriggerListener {
public:
  static constexpr const char* MapBoundsTag = "MapBounds";
  Ptr<SignalService> m_signalService;
  Ref<SceneObject> m_outOfBoundsHintLine;  // shown outside
  void OnTriggerEnter(Collider& other) override { Tell(other, true); }
  void OnTriggerExit(Collider& other) override { Tell(other, false); }

private:
  void Tell(const Collider& other, bool isInside);
};

// Gives the player's hole its checker, once the match has started.
class MapBoundsEnabler : public Component {
public:
  void OnStarted() override { Start(AddChecker()); }

private:
  Task<> AddChecker();
};

// Below the map: removes what fell past the holes.
class MapFallback : public Component, public TriggerListener {
public:
  void OnTriggerEnter(Collider& other) override;
};

class MapObjectsEnabler : public Component {  // shows one of two variants
public:
  Ref<SceneObject> Control, Variant;
  void OnStarted() override;
  void Describe(Fields&) override;
};

class CityWater : public Component {
public:
  Ref<Renderer> WaterRenderer() const { return m_waterRenderer; }
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  Ref<Renderer> m_waterRenderer;
};

class PropertyBlockColorChanger : public Component {
public:
  Color color;
  void SetColor(Color);
  void OnStarted() override { SetColor(color); }
  void Describe(Fields&) override;
};

class SciFiAntenna : public Component {  // begins to turn at a moment of its own
public:
  static constexpr int MaxPlayDelayMs = 5000;
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  Routine BeginLater();
  Ref<Animator> m_animation;
};

class SciFiBuildingLightsOffAnimation : public Component {  // its lights flicker and go out as it falls
public:
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  void TurnLightsOff(), TurnLightsOn();
  Color m_targetEmissiveColor{0, 0, 0, 1};
};

class WaterMaterialSelector : public Component {  // the finer water is for strong devices
public:
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  Ref<Material> m_legacyWaterMaterial, m_newWaterMaterial;
  Ref<Renderer> m_waterRenderer;
};

}  // namespace game
