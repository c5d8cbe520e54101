#pragma once
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "game/match/GameMode.h"

namespace game {
using namespace engine;

class Hole;
class UIAnimator;
struct GameFinishedSignal;

// At the end of a match: how it went, and the ways on.
class MatchHud : public Component {
public:
  void PlayNext();
  void GoHome();
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void OnGameFinished(const GameFinishedSignal&);
  void ShowResult(EndGameResult, const Hole&);

  Ref<SceneObject> m_confetti;
  Ref<LocalizedText> m_title, m_place;
  Ref<Text> m_points;
  Ref<UIAnimator> m_result;
  Ref<Image> m_medal;
  std::vector<Ref<Sprite>> m_medals;  // for the first places
};

}  // namespace game
