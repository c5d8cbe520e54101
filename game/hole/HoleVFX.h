#pragma once
#include "engine/motion/Animator.h"
#include "game/hole/VFXTriggers.h"

namespace game {

// Effects at the player's hole. Rivals' holes carry it too, without any.
class HoleVFX : public Component {
public:
  Ref<Transform> ScaledVFX() const { return m_scaledVFX; }
  Ref<Transform> UnscaledVFX() const { return m_unscaledVFX; }
  void Init();  // once the map stands
  void OnCreated() override;
  void OnEnabled() override { RegisterToEvents(); }
  void OnDisabled() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void RegisterToEvents();
  Ref<Hole> m_hole;
  Ref<Animator> m_animation;
  Ref<Transform> m_scaledVFX, m_unscaledVFX;  // below the hole: one grows with it
  Ptr<HoleVFXService> m_holeVFXService;
  bool m_registeredToEvents = false, m_init = false;
  Ptr<VFXStreakTracker> m_streakTracker;
  std::vector<Ptr<IVFXTrigger>> m_triggers;
};

}  // namespace game
