#pragma once
#include <algorithm>

#include "engine/ui/LocalizedText.h"
#include "game/core/GameModeParameters.h"
#include "game/levels/GameModeManager.h"
#include "game/system/TimeFormattingUtils.h"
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
    const GameModeManager& modes = *GameModeManager::Instance();
    const Ref<GameModeParameters> mode = modes.CurrentMode();
    if (!mode) return;
    using Time = TimeFormattingUtils;
    const int seconds = std::max(modes.GetGameModeDuration(mode->Mode()), 0);
    m_title->Show(mode->title);
    m_description->Show(mode->description, {Time::FormatTime(seconds, Time::Format::WordsWithoutZeroValues)});
  }
  Ref<LocalizedText> m_title, m_description;
};

}  // namespace game
