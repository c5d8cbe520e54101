#pragma once
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "samples/Match.h"

namespace game {
class UIAnimator;
}

namespace samples {

// What covers the town when the match stops for the player: who has eaten him, and at the end how it went.
class MatchMoments : public Component {
public:
  void OnStarted() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void OnDied(const Hole& eater);
  void OnEnded();
  Ref<Match> m_match;
  Ref<Hole> m_player;
  Ref<SceneObject> m_joystick, m_confetti;
  Ref<game::UIAnimator> m_eaten, m_result;
  Ref<LocalizedText> m_eater, m_title, m_place;
  Ref<Text> m_countdown, m_points;
  Ref<Image> m_medal;
  std::vector<Ref<Sprite>> m_medals;  // for the first places
  double m_returnsAt = 0;
};

}  // namespace samples
