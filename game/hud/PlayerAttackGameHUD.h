#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/LocalizedText.h"
#include "game/hud/BaseGameHud.h"
#include "game/player/PlayerProfileView.h"
#include "game/ui/UIAnimator.h"

namespace game {
using namespace engine;

class LabelMapUserView;
struct PlayerAttackHUDShownSignal;

// Before an attack level begins: whose city it is.
class PlayerAttackGameHUD : public Component {
public:
  static Ref<PlayerAttackGameHUD> InstantiateIfNeeded(Ref<PlayerAttackGameHUD> original);  // none: nobody is attacked
  void Show() { m_showHideAnimator->ForceShow(); }
  void Hide() { m_showHideAnimator->ForceHide(); }
  Task<> LaunchInGameTransitionAsync();  // the match begins
  void Describe(Fields&) override;

private:
  void Initialize();
  Ref<PlayerProfileView> m_targetPlayerProfileView;
  Ref<LocalizedText> m_text;
  Ref<LabelMapUserView> m_labelMapUserView;
  Ref<Canvas> m_canvas;
  Ref<UIAnimator> m_showHideAnimator, m_inGameTransitionAnimator;
};

// The attacked player, as long as the match runs.
class PlayerAttackHeaderHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  void OnCreated() override;
  void OnDestroyed() override { ManageListeners(false); }
  void Describe(Fields&) override;

private:
  void ManageListeners(bool add);
  void OnPlayerAttackHUDShown(const PlayerAttackHUDShownSignal&);
  Ref<PlayerProfileView> m_headerViewPrefab;
  Ref<Transform> m_headerContainer;
  bool m_addListeners = false;
};

}  // namespace game
