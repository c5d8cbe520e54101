#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Localization.h"
#include "engine/ui/Text.h"
#include "game/hud/BaseGameHud.h"
#include "game/levels/GameModeManager.h"

namespace game {

// How much of the map is eaten, and the most that ever was.
class ProgressionSpeedRunHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  void SetProgression(float share) {
    m_currentScoreText->text = GameModeManager::Instance()->ScoreText(100 * share);
    progressionImage->fillAmount = share;
  }
  void SetBest(float best) {
    const Phrase* label = Localization::Find("TXT_GAME_BEST");
    m_bestScoreText->text = (label ? label->text + " " : "") + GameModeManager::Instance()->ScoreText(best);
    m_bestScoreText->object->SetActive(best > 0);
  }
  void Describe(Fields& f) override { f(NAMED(m_currentScoreText))(NAMED(m_bestScoreText))(NAMED(progressionImage)); }

private:
  Ref<Text> m_currentScoreText, m_bestScoreText;
  Ref<Image> progressionImage;
};

}  // namespace game
