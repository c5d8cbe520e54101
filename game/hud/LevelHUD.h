#pragma once
#include "engine/ui/Text.h"
#include "game/hud/BaseGameHud.h"
#include "game/levels/LevelsService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

// Which level this is, and how hard; over a hunt for chests, what is played.
class LevelHUD : public Component, public IHudElement {
public:
  bool CanShow() const;
  void Show() override;
  void Hide() override { object->SetActive(false); }
  void UpdateVisuals();
  static std::string GetStateForDifficulty(LevelDifficulty);
  void OnStarted() override;
  void Describe(Fields& fields) override { fields(NAMED(m_levelText))(NAMED(m_uiState)); }

private:
  Ref<Text> m_levelText;
  Ref<UIStateToggle> m_uiState;
  Ptr<LevelsService> m_levelsService;
};

}  // namespace game
