#pragma once
#include <vector>

#include "engine/render/Sprite.h"
#include "game/core/Singleton.h"

namespace game {

// Turns the player's experience into a rank. Each rank costs its own amount; beyond the table, the last one's again and again.
class RankManager : public SingletonMBNotDestroyable<RankManager> {
public:
  struct RankParameters {
    Ref<Sprite> icon;
    Color mainColor{1, 1, 1, 1};
    int xpRequired = 1, rankId = 0;
    void Describe(Fields&);
  };
  struct EditorReferences {
    std::vector<RankParameters> ranks;
    void Describe(Fields&);
  } references;
  int CachedRank = 0;  // 0: no rank yet
  int CachedXp = 0;    // towards the next one
  int XpReward = 0;    // to be cashed in

  void CalculatePlayerRank();
  void IncreaseRank() { SetRank(CachedRank + 1); }
  void ReduceRank() {
    if (CachedRank > 0) SetRank(CachedRank - 1);
  }
  const RankParameters& GetRankParameters(int rank) const { return references.ranks.at(Clamped(rank)); }
  const RankParameters& GetCurrentRankParameters() { return GetRankParameters(CachedRank = Clamped(CachedRank)); }
  int GetCurrentRankIndex() const { return Clamped(CachedRank); }
  void CashInXpReward();
  void OnStarted() override { CalculatePlayerRank(); }
  void Describe(Fields&) override;

private:
  int Clamped(int rank) const { return std::clamp(rank, 0, std::max(int(references.ranks.size()) - 1, 0)); }
  void SetRank(int rank);
};

}  // namespace game
