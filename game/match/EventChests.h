#pragma once
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

class FallingObject;

// A chest that holes race for. Its glow stays where the chest stood, and ends once it is eaten.
class EventFallingObject : public Component {
public:
  void Init() { DefaultParticleSystem->transform->SetParent({}); }
  void HaveBeenEaten();
  void Describe(Fields&) override;

private:
  Ref<SceneObject> DefaultParticleSystem;
};

// Shows at the screen's edge where a chest lies that is out of sight.
class ChestIndicator : public Component {
public:
  Ref<SceneObject> Init();                                                    // its icon
  void Clean();                                                               // the chest is gone
  static Vec2 PlaceOnScreen(Vec3 viewport, Vec2 screen, const Rect& inside);  // clamped into that part of it
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  Ref<RectTransform> m_icon, mainCanvas;  // none: it lies in the HUD
  Ref<Sprite> m_targetIconOnScreen;
  float m_edgeBufferB = 0, m_edgeBufferT = 0, m_edgeBufferL = 0, m_edgeBufferR = 0;  // pixels of a screen 1080 wide
  Vec3 m_targetIconScale{1};
  bool _disabled = true;
};

// All holes race for the chests of an event match.
class ChestRace {
public:
  void ProcessEventGameInit();                          // the chests lie at random places
  bool Eat(const FallingObject& chest, bool byPlayer);  // true: it was the last that counts
  void ProcessEventGameEnd();                           // the mode before the event comes back

private:
  int Spins = 0, EventObjectsEaten = 0;  // the player's chests, everybody's
  std::vector<Ref<SceneObject>> _icons;  // where they lie
};

class UIEventGameModeButton : public Component {  // marks what begins an event match; a touch on it is its owner's
public:
  void Describe(Fields&) override;

private:
  Ref<Button> m_button;
};

}  // namespace game
