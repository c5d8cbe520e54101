#pragma once
#include "engine/ui/Button.h"
#include "game/ui/SnapScrollView.h"
#include "game/ui/ZorbelFlash.h"
#include "game/ui/ZorbelHealthBar.h"
#include "game/ui/ZorbelLoadingPanel.h"
#include "game/ui/ZorbelTimer.h"

namespace samples {
using namespace engine;

// A small game: swipe to a monster, hit it until it gives up. It recovers a little each second.
class MonstersSample : public UIComponent {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void Meet(int monster), Hit(), Recover();
  Ref<game::SnapScrollView> m_row;
  std::vector<Ref<game::ZorbelFlash>> m_monsters;
  Ref<game::ZorbelHealthBar> m_health;
  Ref<game::ZorbelTimer> m_timer;
  Ref<game::ZorbelLoadingPanel> m_curtain;
  Ref<SceneObject> m_won;
  Ref<Button> m_hit, m_again;
  int m_monster = 0, m_points = 0;
};

}  // namespace samples
