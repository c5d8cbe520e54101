#pragma once
#include "engine/ui/LocalizedText.h"
#include "game/match/GameModeManager.h"
#include "game/ui/UIScreen.h"

namespace game {

// Stands over the street until the first touch in a match that is no level: what it is about.
class BasicPregameScreen : public UIScreen {
public:
  void Describe(Fields& f) override {
    UIScreen::Describe(f);
    f(NAMED(m_title))(NAMED(m_description));
  }

private:
  void OnOpenPreAnimation() override {
    const Ref<GameModeParameters> mode = GameModeManager::Instance()->CurrentMode();
    if (!mode) return;
    m_title->Show(mode->title);
    m_description->Show(mode->loadingDescription);
  }
  Ref<LocalizedText> m_title, m_description;
};

}  // namespace game
