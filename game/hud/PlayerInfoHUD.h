#pragma once
#include "game/hud/BaseGameHud.h"
#include "game/hud/PlayerInfoView.h"

namespace game {

// Gives each hole its label.
class PlayerInfoHUD : public Component, public IHudElement {
public:
  void Show() override { m_showHideAnimator ? m_showHideAnimator->Show() : object->SetActive(true); }
  void Hide() override { m_showHideAnimator ? m_showHideAnimator->Hide() : object->SetActive(false); }
  Ref<PlayerInfoView> CreatePlayerInfoView() { return Instantiate(m_playerInfoViewPrefab, {.parent = m_playerInfoViewsContainer}); }
  void Describe(Fields& f) override { f(NAMED(m_showHideAnimator))(NAMED(m_playerInfoViewsContainer))(NAMED(m_playerInfoViewPrefab)); }

private:
  Ref<UIAnimator> m_showHideAnimator;  // optional
  Ref<Transform> m_playerInfoViewsContainer;
  Ref<PlayerInfoView> m_playerInfoViewPrefab;
};

}  // namespace game
