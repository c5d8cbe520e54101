/*
 * Works out the rank from the total experience in PlayerData, which is the one source; CachedRank
 * and CachedXp are derived from it and overwritten at each calculation.
 */
#include "game/meta/RankManager.h"

#include "game/meta/AchievementManager.h"
#include "game/player/PlayerData.h"

namespace game {

void RankManager::Describe(Fields& f) { f(NAMED(references)); }

void RankManager::EditorReferences::Describe(Fields& f) { f(NAMED(ranks)); }

void RankManager::RankParameters::Describe(Fields& f) { f(NAMED(icon))(NAMED(mainColor))(NAMED(xpRequired))(NAMED(rankId)); }

// With costs 10, 20 and 30, 100 XP pays for three ranks and leaves 40; that buys one more at 30,
// giving rank 4 with 10 left.
void RankManager::CalculatePlayerRank() {
  CachedXp = PlayerData::Instance()->Xp;
  CachedRank = 0;
  for (const RankParameters& rank : references.ranks) {
    if (CachedXp < rank.xpRequired) continue;
    CachedXp -= rank.xpRequired;
    ++CachedRank;
  }
  const int last = references.ranks.empty() ? 0 : references.ranks.back().xpRequired;
  if (last > 0 && CachedXp >= last) {
    CachedRank = int(references.ranks.size()) + CachedXp / last;
    CachedXp %= last;
  }
  if (const Ref<AchievementManager> achievements = FindFirst<AchievementManager>())
    achievements->SetPersistentData(AchievementKeys::Rank, CachedRank);
}

// Saves the exact cost of the rank, so progress towards the next is lost: with those costs, rank 2
// means 30 XP.
void RankManager::SetRank(int rank) {
  int xp = 0;
  for (int i = 0; i < std::min(rank, int(references.ranks.size())); ++i) xp += references.ranks[i].xpRequired;
  PlayerData::Instance()->Xp = xp;
  PlayerData::Instance()->SaveData();
  CalculatePlayerRank();
}

void RankManager::CashInXpReward() {
  XpReward = 0;
  CalculatePlayerRank();
}

}  // namespace game
