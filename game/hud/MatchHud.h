#pragma once
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/match/GameMode.h"

namespace game {
using namespace engine;

class Hole;
class UIAnimator;
struct GameFinishedSignal;

// What stands over a match: time, level, growth, the points that rise from the hole; at the end how it went, and the ways on.
class MatchHud : public Component {
public:
  void PlayNext();
  void GoHome();
  void OnStarted() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  struct Flight {  // of one text with points
    double begin = -10;
    Vec3 from{0};
  };
  void ShowTime();
  void ShowGrowth(const Hole&);
  void ShowGoals();
  void MovePoints(const Hole&);
  void LaunchPoints(size_t index, const Hole&);
  void OnGameFinished(const GameFinishedSignal&);
  void ShowResult(EndGameResult, const Hole&);

  Ref<SceneObject> m_playing, m_hint, m_confetti;  // m_playing: all that goes when the match ends
  Ref<LocalizedText> m_level, m_title, m_place;
  Ref<Text> m_time, m_experience, m_points;
  Ref<Slider> m_timeLeft, m_progress;
  Ref<RectTransform> m_growth;            // below the hole
  std::vector<Ref<SceneObject>> m_goals;  // a row for each goal
  std::vector<Ref<Image>> m_goalIcons, m_goalChecks;
  std::vector<Ref<Text>> m_goalTexts;
  Ref<Sprite> m_scoreIcon;
  std::vector<Ref<Text>> m_floating;
  std::vector<Flight> m_flights;
  Ref<UIAnimator> m_result;
  Ref<Image> m_medal;
  std::vector<Ref<Sprite>> m_medals;  // for the first places
  int m_shownLevel = 0, m_shownPoints = 0;
  double m_lastFlight = 0;
};

}  // namespace game
