#pragma once
#include "engine/ui/Slider.h"
#include "samples/Match.h"
#include "samples/RankingRow.h"

namespace samples {

// The time, the best, and how far the hole is from its next level.
class MatchDisplay : public Component {
public:
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void ShowRanking();
  Ref<Match> m_match;
  Ref<Hole> m_player;
  Ref<LocalizedText> m_level;
  Ref<Text> m_time, m_experience;
  Ref<Slider> m_timeLeft, m_progress;
  std::vector<Ref<RankingRow>> m_rows;  // the last one shows the player, unless he is among those before it
  int m_shownLevel = 0;
};

}  // namespace samples
