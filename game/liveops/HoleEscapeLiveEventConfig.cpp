/*
 * Supplies the event's default settings and turns its raw milestones into checked ones. The
 * constructor writes the defaults, with the milestones as JSON text. Initialize runs the base
 * class first, then has Process copy each metadata entry into a HoleEscapeMilestone and Check test
 * it. An exception from either is caught for that milestone and ends up in Damage, so bad data
 * marks the event instead of stopping the game.
 */
#include "game/liveops/HoleEscapeLiveEventConfig.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/economy/Reward.h"

namespace game {

// A missing key leaves its field empty. Check then refuses a milestone without player counts, but
// lets one without shared rewards pass.
void HoleEscapeMilestone::Process(const BaseEventMilestoneMetadata& raw) {
  static_cast<BaseEventMilestone&>(*this) = raw;
  if (const Json* counts = raw.metadata.Find("playerCountPerStage")) FromJson(*counts, playerCountPerStage);
  if (const Json* shared = raw.metadata.Find("sharedRewards")) FromJson(*shared, sharedRewards);
}

static std::string DefaultMilestones() {  // the survivors share 10000 coins
  // Eight numbers a row: the players at the start, then those left after each of the seven levels.
  static const int counts[][8] = {{100, 70, 43, 32, 19, 11, 11, 8}, {100, 73, 49, 38, 23, 20, 14, 7},  {100, 71, 48, 31, 20, 14, 11, 7},
                                  {100, 78, 32, 23, 19, 17, 9, 6},  {100, 78, 47, 31, 19, 13, 7, 3},   {100, 72, 49, 33, 30, 12, 11, 11},
                                  {100, 71, 63, 42, 40, 24, 19, 7}, {100, 76, 53, 37, 24, 23, 13, 10}, {100, 94, 88, 54, 39, 32, 19, 12},
                                  {100, 80, 70, 54, 39, 28, 28, 12}};
  Json milestones = Json::array();
  // Adding half the divisor rounds the share to the nearest coin: 7 survivors get (10000 + 3) / 7
  // = 1429 each, 8 get 1250.
  for (const auto& players : counts)
    milestones.push_back({{"id", std::to_string(milestones.size() + 1)},
                          {"levels", 7},
                          {"countdownMinutes", 0},
                          {"rewards", {{{"Coins", (10000 + players[7] / 2) / players[7]}}}},
                          {"claimRewards", true},
                          {"metadata", {{"playerCountPerStage", players}, {"sharedRewards", {{{"Coins", 10000}}}}}}});
  return JsonText(milestones);
}

HoleEscapeLiveEventConfig::HoleEscapeLiveEventConfig() {
  IsActive = true;
  Id = "hole_escape_data";
  AcknowledgeEventFinished = game::AcknowledgeEventFinished::IfAnyProgress;
  AcknowledgeTypes = {"Popup"};
  DurationMinutes = 1440;
  CooldownMinutes = 1;
  MaxTimesToJoin = -1;
  EventStartHour = 7;
  UnlockConditions = "{\"Level\":8}";
  Milestones = DefaultMilestones();
  ShowWidgetAtLevel = 5;
}

static void Check(const HoleEscapeMilestone& milestone) {
  const auto readAll = [](const BaseEventMilestone::Rewards& rewards) {  // throws for an unknown name
    for (const auto& reward : rewards)
      for (auto [name, amount] : reward)
        if (amount <= 0) throw Error("a reward of no " + name);
    return RewardsListParser::RewardsFromDictionary(rewards, "").size();
  };
  if (readAll(milestone.rewards) == 0) throw Error("it pays nothing");
  // Only read for what it throws; an empty list is allowed here.
  readAll(milestone.sharedRewards);
  const std::vector<int>& counts = milestone.playerCountPerStage;
  if (counts.size() <= size_t(HoleEscapeLiveEventConfig::LevelsToComplete)) throw Error("playerCountPerStage is too short");
  // Read from the back the counts may not drop, so equal neighbours such as 11, 11 pass. The last
  // is then the smallest, and testing it covers the whole row.
  if (!std::is_sorted(counts.rbegin(), counts.rend()) || counts.back() < 1)
    throw Error("playerCountPerStage must fall, and leave somebody");
}

void HoleEscapeLiveEventConfig::Describe(Fields& f) { f(NAMED(MaxPlayersToDisplay)), LiveEventConfig::Describe(f); }

void HoleEscapeLiveEventConfig::Initialize() {
  LiveEventConfig::Initialize();
  AutoJoin = false;
  MaxPlayersToDisplay = std::clamp(MaxPlayersToDisplay, 0, 100);
  // One entry for each metadata entry, even a damaged one, so that indices agree in both lists.
  HoleEscapeEventMilestones.assign(EventMilestonesMetadata.size(), {});
  const auto damaged = [this](const std::string& what) {
    // Only the first problem is kept and logged; later ones find Damage already filled.
    if (Damage.empty()) LogChannels::LiveOps.LogError("[HoleEscapeLiveEventConfig] " + Id + " stays away: " + (Damage = what));
  };
  for (size_t i = 0; i < EventMilestonesMetadata.size(); ++i) try {
      HoleEscapeEventMilestones[i].Process(EventMilestonesMetadata[i]);
      Check(HoleEscapeEventMilestones[i]);
    } catch (const std::exception& error) {
      damaged("milestone " + std::to_string(i + 1) + ": " + error.what());
    }
  if (EventMilestonesMetadata.empty()) damaged("it has no milestones");
}

}  // namespace game
