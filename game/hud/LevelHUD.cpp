/*
 * Shows the level number and its difficulty in the HUD, or the title of the current mode when
 * stage progression is off. OnStarted decides once through CanShow whether to fill the texts or
 * hide the object, and Show asks CanShow again, so a later call cannot bring it back where it does
 * not belong.
 */
#include "game/hud/LevelHUD.h"

#include "engine/ui/Localization.h"
#include "game/core/GameModeParameters.h"
#include "game/core/ServiceLocator.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/StageProgression.h"
#include "game/system/ABTestLoader.h"
#include "game/system/LocalizationService.h"

namespace game {

static constexpr const char *STATE_NORMAL = "Normal", *STATE_HARD = "Hard", *STATE_SUPER_HARD = "SuperHard";

// The remote switch for the new HUD comes first and overrules the rest. Without stage progression
// only event modes qualify; with it, attack levels alone are left out, and a missing service or
// level counts as showable.
bool LevelHUD::CanShow() const {
  if (!ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud) return false;
  if (!StageProgression::Enabled()) return GameModeManager::Instance()->IsEventMode();
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  return !levels || !levels->CurrentLevel() || !levels->CurrentLevel()->IsAttackLevel();
}

void LevelHUD::OnStarted() {
  m_levelsService = ServiceLocator::FindGlobal<LevelsService>();
  CanShow() ? UpdateVisuals() : Hide();
}

void LevelHUD::UpdateVisuals() {
  if (!StageProgression::Enabled()) {
    const Phrase* mode = Localization::Find(GameModeManager::Instance()->CurrentMode()->title);
    m_levelText->text = mode ? mode->text : "";
    return m_uiState->SetState(STATE_NORMAL);
  }
  if (!m_levelsService) return;
  // The index counts from zero, so index 0 reads as level 1.
  m_levelText->text = LocalizationService::Text("TXT_LEVEL_X", m_levelsService->CurrentLevelIndex() + 1);
  m_uiState->SetState(GetStateForDifficulty(m_levelsService->CurrentDifficulty()));
}

std::string LevelHUD::GetStateForDifficulty(LevelDifficulty difficulty) {
  return difficulty == LevelDifficulty::SuperHard ? STATE_SUPER_HARD : difficulty == LevelDifficulty::Hard ? STATE_HARD : STATE_NORMAL;
}

void LevelHUD::Show() {
  if (CanShow()) object->SetActive(true);
}

}  // namespace game
