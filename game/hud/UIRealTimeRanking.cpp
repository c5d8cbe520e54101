#include "game/hud/UIRealTimeRanking.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/hole/Hole.h"
#include "game/hud/PlayerInfoView.h"

namespace game {

void UIRealTimeRanking::UpdateRanking(const std::vector<Ref<Hole>>& holes) {
  const std::vector<GameRank> rows = ConvertToRanking(holes);
  const float top = rows.empty() ? 1 : float(std::max(rows.front().points, 1));
  const auto show = [&](UIRealTimeRankingElement& element, size_t place) {
    const GameRank& row = rows[place];
    element.object->SetActive(true);
    element.SetColor(row.textColor, row.backgroundColor);
    element.SetText(row.content);
    element.SetOffset(float(row.points) / top - 0.1f * float(place));
  };
  for (size_t i = 0; i < rankingElements.size(); ++i)
    i < rows.size() ? show(*rankingElements[i], i) : rankingElements[i]->object->SetActive(false);
  const auto own = std::find_if(rows.begin(), rows.end(), [](const GameRank& row) { return row.isLocalPlayer; });
  if (own == rows.end()) return;
  const size_t place = size_t(own - rows.begin());
  place < rankingElements.size() ? localPlayerElement->object->SetActive(false) : show(*localPlayerElement, place);
}

std::vector<GameRank> UIRealTimeRankingBattleRoyale::ConvertToRanking(const std::vector<Ref<Hole>>& holes) const {
  std::vector<GameRank> rows = RankByPoints(holes);
  for (size_t i = 0; i < rows.size(); ++i) {
    rows[i].content = Format("{0} - {1}", PlayerInfoView::FormatLevel(rows[i].holeLevel), holes[i]->Pseudo());
    rows[i].holeLevel = 0;
  }
  return rows;
}

void UIRealTimeRankingElement::SetColor(Color text, Color background) {
  scoreTextTMP->color = text;
  backgroundImage->color = background;
}

void UIRealTimeRankingElement::SetOffset(float offsetPercent) {
  contentTransform->SetAnchoredPosition({-30 - 30 * std::clamp(offsetPercent, 0.f, 1.f), 0});
}

}  // namespace game
