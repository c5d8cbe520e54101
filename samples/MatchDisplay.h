#pragma once
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "samples/Match.h"

namespace samples {

// The time, the ranking, how far the hole is from its next level, and at the end the score.
class MatchDisplay : public Component {
public:
  void OnStarted() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void OnEnded();
  Ref<Match> m_match;
  Ref<Hole> m_player;
  Ref<LocalizedText> m_level, m_place;
  Ref<Text> m_time, m_experience, m_score;
  Ref<Slider> m_timeLeft, m_progress;
  std::vector<Ref<Text>> m_names, m_points;  // of the ranking's rows
  Ref<SceneObject> m_joystick, m_result;
  int m_shownLevel = 0;
};

}  // namespace samples
