/*
 * Makes up the rivals of a race, moves them on and ranks them together with the player. StartRace
 * draws how long each one needs, UpdateBotProgress adds a random share of that time, and the
 * calculator turns levels into places. The rivals live in the data controller: a change copies the
 * whole list, edits the copy and hands it back to be saved. Final ranks stay as given by
 * ValidatePersistedRanks, while ongoing ones are worked out on each call.
 */
#include "game/liveops/LevelRaceBots.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Random.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/LogChannels.h"
#include "game/liveops/LevelRaceConfigs.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/system/ABTestLoader.h"

namespace game {

static int Draw(int min, int max) {
  // Bounds that are negative, too large or the wrong way round still give a usable range: Draw(5,
  // 3) becomes Range(5, 6).
  min = std::clamp(min, 0, 1'000'000);
  return Random::Range(min, std::clamp(max, min, 1'000'000) + 1);
}

LevelRaceBotsManager::LevelRaceBotsManager(Ptr<LevelRaceDataController> data, Ptr<PlayerProfilesProviderService> profiles)
    : m_data(std::move(data)), m_kinds(ABTestLoader::GetRemoteMultiInstanceConfig<LevelRaceBotConfig>()), m_profiles(std::move(profiles)) {}

void LevelRaceBotsManager::StartRace(const Ptr<LevelRacePackConfig>& pack) {
  std::vector<LevelRaceBotProgress> bots;
  if (pack) {
    // At least one of the best kind is asked for, even if the pack allows 0. With a maximum of 2
    // there are one or two, and the default kind fills up to four; it fills all four if the best
    // kind's index is out of range.
    AddBots(bots, Draw(1, std::min(pack->MaxBestBotsCount, MAX_NUM_BOTS)), pack->BestBotIndex, *pack);
    AddBots(bots, MAX_NUM_BOTS - int(bots.size()), pack->DefaultBotIndex, *pack);
  }
  if (int(bots.size()) < MAX_NUM_BOTS) LogChannels::LevelRace.LogError("The race lacks rivals: its pack or their kind isn't configured");
  m_data->UpdateBotsProgress(std::move(bots));
}

void LevelRaceBotsManager::AddBots(std::vector<LevelRaceBotProgress>& bots, int count, int kind, const LevelRacePackConfig& pack) const {
  if (kind < 0 || kind >= int(m_kinds.size())) return;
  const LevelRaceBotConfig& config = *m_kinds[kind];
  std::vector<int> taken;
  // AddBots runs twice per race, so the profiles of those already in the list are excluded, too,
  // not just the ones drawn below.
  for (const LevelRaceBotProgress& bot : bots) taken.push_back(m_profiles->GetProfileIndex(bot.PlayerProfile));
  for (; count > 0; --count) {
    LevelRaceBotProgress bot;
    bot.BotId = config.BotId;
    int index = 0;
    bot.PlayerProfile = m_profiles->GetRandomProfile(index, taken);
    taken.push_back(index);
    bot.TimeToFinishRace = Draw(config.MinTimeToFinishRace, config.MaxTimeToFinishRace);
    bot.RaceLength = pack.Levels;
    bots.push_back(std::move(bot));
  }
}

Ptr<LevelRaceBotConfig> LevelRaceBotsManager::GetBotConfig(const std::string& botId) const {
  const auto found = std::find_if(m_kinds.begin(), m_kinds.end(), [&](const auto& kind) { return kind->BotId == botId; });
  return found == m_kinds.end() ? Ptr<LevelRaceBotConfig>() : *found;
}

void LevelRaceBotsManager::UpdateBotProgress(bool playerWonLevel) {
  auto bots = m_data->BotsProgress();
  if (bots.empty()) return;
  for (LevelRaceBotProgress& bot : bots) {
    const Ptr<LevelRaceBotConfig> kind = GetBotConfig(bot.BotId);
    if (bot.CurrentTimeProgress == bot.TimeToFinishRace || !kind) continue;  // one whose kind is gone stays where he is
    const int64_t percent = playerWonLevel ? Draw(kind->MinProgressWhenWinningLevel, kind->MaxProgressWhenWinningLevel)
                                           : Draw(kind->MinProgressWhenFailingLevel, kind->MaxProgressWhenFailingLevel);
    // The percentage is of the whole race, not of what remains: at 900 of 1000, a draw of 15 gives
    // 1050, cut to 1000. The product is taken in 64 bits because both factors may reach a million.
    const int64_t time = bot.CurrentTimeProgress + bot.TimeToFinishRace * percent / 100;
    bot.CurrentTimeProgress = int(std::clamp<int64_t>(time, 0, std::max(bot.TimeToFinishRace, 0)));
    // Rounding down can yield a level too many: a time of 11 over 4 levels is 2 per level, so the
    // end gives 11 / 2 = 5. UpdateBotsProgress cuts that to the current target.
    const int timePerLevel = bot.RaceLength > 0 ? bot.TimeToFinishRace / bot.RaceLength : 0;
    bot.CurrentLevel = timePerLevel > 0 ? bot.CurrentTimeProgress / timePerLevel : 0;
  }
  m_data->UpdateBotsProgress(std::move(bots));
}

void LevelRaceBotsManager::MarkBotsProgressAsSeen() {
  auto bots = m_data->BotsProgress();
  // UpdateBotProgress leaves PreviousLevel alone, so until this call the gap between the two is
  // what was gained since the last one.
  for (LevelRaceBotProgress& bot : bots) bot.PreviousLevel = bot.CurrentLevel;
  m_data->UpdateBotsProgress(std::move(bots));
}

void LevelRaceBotsManager::UpdateBotRank(int index, int rank) {
  auto bots = m_data->BotsProgress();
  bots.at(index).Rank = rank;
  m_data->UpdateBotsProgress(std::move(bots));
}

// ---- Places

bool LevelRaceRankComparer::operator()(const LevelRaceRankedPlayer& a, const LevelRaceRankedPlayer& b) const {
  const bool hasA = a.FinalRank >= 0, hasB = b.FinalRank >= 0;
  // Whoever has a final rank is ahead of all who are still running, whatever their progress.
  if (hasA != hasB) return hasA;
  return hasA ? a.FinalRank < b.FinalRank : CompareCurrentProgress(a, b);
}

bool LevelRaceRankComparer::CompareCurrentProgress(const LevelRaceRankedPlayer& a, const LevelRaceRankedPlayer& b) {
  // On equal progress the player is put before a rival. Two equal rivals compare as neither ahead,
  // and the stable sort keeps their order.
  return a.CurrentProgress != b.CurrentProgress ? a.CurrentProgress > b.CurrentProgress : a.IsThisPlayer && !b.IsThisPlayer;
}

std::vector<int> LevelRaceRankProgressCalculator::GetOngoingRanks() const {
  std::vector<LevelRaceRankedPlayer> players{{m_data->PlayerRank(), m_data->CurrentProgress(), 0, -1, true}};
  for (const LevelRaceBotProgress& bot : m_data->BotsProgress())
    players.push_back({bot.Rank, bot.CurrentLevel, int(players.size()), -1, false});
  std::stable_sort(players.begin(), players.end(), LevelRaceRankComparer());
  std::vector<int> ranks(players.size());
  for (int rank = 0; rank < int(players.size()); ++rank) {
    players[rank].CalculatedRank = rank;
    // Turns the sorted order back into the order of the results: a player at level 3 against
    // rivals at 5, 3, 1 and 0, none with a final rank, gives {1, 0, 2, 3, 4}.
    ranks[players[rank].IndexInResults] = rank;
  }
  return ranks;
}

void LevelRaceRankProgressCalculator::ValidatePersistedRanks() {
  // The player goes first, so he gets the better place over rivals whose finish is noticed in the
  // same call.
  if (m_data->HasFinishedStage() && m_data->PlayerRank() < 0) m_data->SetRank(GetNextAvailableRank());
  std::vector<int> order(m_data->BotsProgress().size());  // who cross together get their places by chance
  std::iota(order.begin(), order.end(), 0);
  FisherYatesRandom::Shuffle_Fisher_Yates(order);
  for (const int index : order) {
    // Fetched anew in each round, because UpdateBotRank replaces the stored list.
    const LevelRaceBotProgress& bot = m_data->BotsProgress()[index];
    if (bot.CurrentLevel >= m_data->CurrentTarget() && bot.Rank < 0) m_bots->UpdateBotRank(index, GetNextAvailableRank());
  }
}

int LevelRaceRankProgressCalculator::GetNextAvailableRank() const {
  const auto& bots = m_data->BotsProgress();
  // Ranks are handed out without gaps from 0, so the number already given is the next free one:
  // the player and one rival ranked makes 2.
  return int(m_data->PlayerRank() >= 0) + int(std::count_if(bots.begin(), bots.end(), [](const auto& bot) { return bot.Rank >= 0; }));
}

}  // namespace game
