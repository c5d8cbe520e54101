#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/Text.h"
#include "game/hud/BaseGameHud.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerProfileView.h"

namespace game {

class Hole;

struct GameRank {  // one row of a ranking
  int points = 0;
  std::string content;
  Color textColor, backgroundColor;
  bool isLocalPlayer = false;
  PlayerProfile playerProfile;
  int position = 0;  // from 0
  int holeLevel = 0;
  bool useHoleLevel = false;
};

std::vector<GameRank> RankByPoints(const std::vector<Ref<Hole>>& holes);  // the best first

class ImprovedUiRealtimeRankingElementView : public Component {
public:
  void SetValue(const GameRank&);
  void Describe(Fields&) override;

private:
  Ref<PlayerProfileView> m_playerProfileView;
  Ref<Text> scoreText, positionText;
  Ref<Image> backgroundImage;
  std::vector<Color> rankColors;  // by place; the last one for all others too
  std::vector<float> rankSizes;
  Ref<LayoutElement> positionLayoutElement;
  Ref<Sprite> m_plate, m_ownPlate;  // the player's row stands out
};

// The best holes of the running match; the player has a row of his own when he isn't among them.
class PlayerRankingHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  void UpdateRanking(const std::vector<Ref<Hole>>& holes);  // the best first
  virtual std::vector<GameRank> ConvertToRanking(const std::vector<Ref<Hole>>& holes) const = 0;
  void Describe(Fields&) override;

private:
  std::vector<Ref<ImprovedUiRealtimeRankingElementView>> rankingElements;
  Ref<ImprovedUiRealtimeRankingElementView> localPlayerElement;
};

class PlayerRankingTimerHUD : public PlayerRankingHUD {
public:
  std::vector<GameRank> ConvertToRanking(const std::vector<Ref<Hole>>& holes) const override;
  void Describe(Fields&) override;

private:
  bool useHoleLevel = false;
};

// How many holes are left.
class PlayersCounterHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  void SetCount(int count);
  void Describe(Fields&) override;

private:
  Ref<Text> m_text;
  std::string countLocalizationLabel = "TXT_GAME_PLAYERS_LEFT";
};

}  // namespace game
