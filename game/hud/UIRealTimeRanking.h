#pragma once
#include "game/hud/PlayerRankingHUD.h"

namespace game {

class UIRealTimeRankingElement : public Component {
public:
  void SetColor(Color text, Color background);
  void SetText(const std::string& text) { scoreTextTMP->text = text; }
  void SetOffset(float offsetPercent);  // the leader stands out furthest
  void Describe(Fields& f) override { f(NAMED(contentTransform))(NAMED(scoreTextTMP))(NAMED(backgroundImage)); }

private:
  Ref<RectTransform> contentTransform;
  Ref<Text> scoreTextTMP;
  Ref<Image> backgroundImage;
};

// A ranking in words, whose rows slide with the points.
class UIRealTimeRanking : public Component {
public:
  void UpdateRanking(const std::vector<Ref<Hole>>& holes);  // the best first
  virtual std::vector<GameRank> ConvertToRanking(const std::vector<Ref<Hole>>& holes) const = 0;
  void Describe(Fields& f) override { f(NAMED(rankingElements))(NAMED(localPlayerElement)); }

private:
  std::vector<Ref<UIRealTimeRankingElement>> rankingElements;
  Ref<UIRealTimeRankingElement> localPlayerElement;  // where the player isn't among the others
};

struct UIRealTimeRankingTimer : UIRealTimeRanking {
  std::vector<GameRank> ConvertToRanking(const std::vector<Ref<Hole>>& holes) const override { return RankByPoints(holes); }
};

struct UIRealTimeRankingBattleRoyale : UIRealTimeRanking {  // tells sizes, not points
  std::vector<GameRank> ConvertToRanking(const std::vector<Ref<Hole>>& holes) const override;
};

}  // namespace game
