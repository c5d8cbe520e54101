#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/UIParticles.h"
#include "game/hud/BaseGameHud.h"

namespace game {

// The coins of this match. What the hole swallows flies here, and then counts.
class CollectedHUD : public Component, public IHudElement {
public:
  void Show() override { object->SetActive(true); }
  void Hide() override { object->SetActive(false); }
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override { f(NAMED(m_amount))(NAMED(m_flight)); }

private:
  Task<> Arrive(int coins);
  Ref<Text> m_amount;
  Ref<UIParticles> m_flight;
  int m_seen = 0, m_shown = 0;
  Ptr<GameSessionService> m_gameSessionService;
};

}  // namespace game
