/*
 * Turns what happens in the game into named events with JSON parameters and passes them to Brindle
 * for one or both providers. Item events usually go out as a pair: a common name with parameters
 * for the first provider, and a name that contains the item for the second. Match events collect
 * their data from whichever managers exist at that moment. Views are remembered one at a time, so
 * that leaving one can report the time spent in it.
 */
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"

#include <cmath>

#include "engine/base/Culture.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "engine/scene/PerRun.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/SkinParameters.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/LevelGoalService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParameters.h"
#include "game/levels/Referee.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsRecords.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using Wrapper = OptimizationCustomEventTrackerWrapper;
using Providers = std::vector<Brindle::AnalyticsProvider>;
static const Providers Both{Brindle::AnalyticsProvider::QuenzoAnalytics, Brindle::AnalyticsProvider::GameAnalytics};
static const Providers Own{Brindle::AnalyticsProvider::QuenzoAnalytics};
static const Providers Second{Brindle::AnalyticsProvider::GameAnalytics};
using Storage = sdk::AnalyticsStorageHelper;

// The cast matters, since tolower is undefined for negative characters. Only parameter values are
// lowered; the event names built from items keep their case.
static std::string Lower(std::string text) {
  for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
  return text;
}

// The date is written in the device's culture, so its form differs between devices. It is empty as
// long as no first launch is known.
static Json GetNewContext() {
  const std::optional<DateTime> first = Storage::GetFirstAppLaunchDate();
  return {{"game_count", Storage::GetGameCount()}, {"first_launch_date", first ? first->Text("G", Culture::Current()) : ""}};
}

// The caller's own values replace the common ones, and the additional ones only fill free keys.
// With own {"name": "a"} and more {"name": "b", "level": 3}, the result has name "a" and level 3.
// Additional parameters that are no object, such as null, are skipped.
static Json Merged(Json own, const Json& more) {  // who is there already wins
  Json all = GetNewContext();
  all.update(own);
  if (more.is_object())
    for (const auto& [key, value] : more.items())
      if (!all.contains(key)) all[key] = value;
  return all;
}

// Passes the parameters a second time as the last argument, which SendPlain leaves at its default.
static void Send(const std::string& name, const Json& parameters, const Providers& providers) {
  Brindle::TrackCustomEvent(name, parameters, "custom", providers, parameters);
}
// Adds no common context. Called with a name alone, it reaches just the second provider, which
// makes it the second half of a pair.
static void SendPlain(const std::string& name, Json parameters = {}, const Providers& providers = Second) {
  Brindle::TrackCustomEvent(name, std::move(parameters), "custom", providers);
}

// ---- The match

static Json GetLaunchedGameData() {
  // These two counts are there in any case. The keys below appear only if their manager, map,
  // match or hole exists, so a missing key means unknown and not zero.
  Json data{{"game_count", Storage::GetGameCount()}, {"successful_game_count", Storage::GetSuccessfulGameCount()}};
  if (const Ref<GameModeManager> modes = GameModeManager::Instance())
    data["game_mode"] = GameModeManager::GetModeId(modes->CurrentGameMode());
  if (const Ref<MapManager> maps = MapManager::Instance(); maps && maps->CurrentMap) data["map"] = maps->CurrentMap->MapId();
  if (const Ref<Referee> match = Referee::Instance()) {
    data["death_count"] = match->DeathCount;
    data["spawn_point"] = match->SpawnGroupIndex;
    if (const Ref<Hole> hole = match->CurrentHole(); hole && hole->CurrentSkinParameters) data["skin"] = hole->CurrentSkinParameters->name;
  }
  return data;
}

static Json GetRealTimeGameData() {
  Json data = GetLaunchedGameData();
  data["game_round_id"] = Storage::GetGameRoundId();
  Ptr<LevelGoalService> goals;
  if (ServiceLocator::TryGetSceneService(goals)) goals->TrackGameFinishAnalytics(data);
  const Ref<Referee> match = Referee::Instance();
  // Stops at the first thing missing: without a match none of the keys below are set, and without
  // a hole only the half time is.
  if (!match) return data;
  data["half_time_number"] = match->Session().HalfTimeNumber;
  const Ref<Hole> hole = match->CurrentHole();
  if (!hole) return data;
  data["leaderboard_position"] = hole->Position;
  data["size"] = hole->Level;
  data["score"] = hole->Points;
  return data;
}

// Uses the shorter set of data, without round id, position, size or score.
void Wrapper::TrackPlayerSpawn(float cameraAngle, float mapRotation) {
  Json context = GetLaunchedGameData();
  context["camera_angle"] = cameraAngle;
  context["map_rotation"] = mapRotation;
  Brindle::TrackCustomEventWithContext("player_spawned", std::move(context), "custom", Both);
}
void Wrapper::TrackHalfTimeStart() { SendPlain("half_time_started", GetRealTimeGameData(), Both); }
void Wrapper::TrackHalfTimeEnd() { SendPlain("half_time_ended", GetRealTimeGameData(), Both); }
void Wrapper::TrackFirstQuarterTime() { SendPlain("first_quarter_time_passed", GetRealTimeGameData(), Both); }
void Wrapper::TrackThirdQuarterTime() { SendPlain("third_quarter_time_passed", GetRealTimeGameData(), Both); }

// ---- Items. Their names' own events go to the second provider.

void Wrapper::TrackCustomEvent(const std::string& eventName, Json parameters, bool sendToGameAnalytics) {
  // Nothing here counts as the caller's own, so the common keys win: a "game_count" among the
  // parameters is ignored.
  Send(eventName, Merged(Json::object(), parameters), sendToGameAnalytics ? Both : Own);
}

// An item "Big_Offer" gives "show" with the name "big_offer", and also "show:Big_Offer". For a
// rewarded video Brindle's own call replaces the first of the two, and the parameters are not
// sent.
void Wrapper::TrackShowEvent(const std::string& item_id, bool isRv, Json parameters) {
  if (isRv)
    Brindle::OnRewardedVideoButtonShown(item_id);
  else
    Send("show", Merged({{"name", Lower(item_id)}}, parameters), Own);
  SendPlain("show:" + item_id);
}

// A click on a rewarded video sends just the plain event from here, without the parameters.
void Wrapper::TrackClickEvent(const std::string& item_id, bool isRv, Json parameters) {
  if (!isRv) Send("click", Merged({{"name", Lower(item_id)}}, parameters), Own);
  SendPlain("click:" + item_id);
}

// The type goes only into the parameters; the plain name is made of item and source, as in
// "new_item:Hat:Shop".
void Wrapper::TrackNewItem(const std::string& item_id, const std::string& item_type, const std::string& source, Json additionalParams) {
  Send("new_item", Merged({{"name", Lower(item_id)}, {"type", Lower(item_type)}, {"source", Lower(source)}}, additionalParams), Own);
  SendPlain("new_item:" + item_id + ":" + source);
}

void Wrapper::TrackCompleteMissionEvent(const std::string& description) {
  Json own{{"mission_name", Lower(description)}};
  if (const Ref<MapManager> maps = MapManager::Instance(); maps && maps->CurrentMap) own["map"] = maps->CurrentMap->MapId();
  Send("mission_completed", Merged(own, {}), Own);
  SendPlain("mission_completed:" + description);
}

void Wrapper::TrackUpgradeEvent(const std::string& item_id, int newLevel, int64_t cost) {
  Json own{{"name", Lower(item_id)}, {"upgraded_level", newLevel}};
  // A cost of 0 leaves the key out instead of reporting a free upgrade.
  if (cost) own["upgrade_cost"] = cost;
  SendPlain("upgrade", Merged(own, {}), Own);
  SendPlain("upgrade:" + item_id + ":" + std::to_string(newLevel));
}

void Wrapper::TrackFunnel(const std::string& funnelName, const std::string& funnelStep) { Brindle::TrackFunnel(funnelName, funnelStep); }

// The answer goes out as 1 or 0, so the average of "picked" is the share of accepted offers.
static void TrackRVOffer(const char* event, const std::string& name, bool accepted) {
  SendPlain(event, {{"name", name}, {"picked", float(accepted)}}, Both);
}
void Wrapper::TrackRVMapOffered(const std::string& mapName, bool accepted) { TrackRVOffer("rv_map_offered", mapName, accepted); }
void Wrapper::TrackRVGameModeOffered(const std::string& modeName, bool accepted) {
  TrackRVOffer("rv_game_mode_offered", modeName, accepted);
}
void Wrapper::TrackMapRespin(const std::string& mapBeforeRespin, int respinCount) {
  SendPlain("map_respin", {{"map", mapBeforeRespin}, {"respin_count", respinCount}}, Both);
}
void Wrapper::TrackSlotMachineResult(const std::string& result, int multiplier, int spinCount) {
  SendPlain("slot_machine_result", {{"result", result}, {"multiplier", multiplier}, {"spin_count", spinCount}}, Both);
}

// ---- Views

struct View {
  std::string name, map;
  double start = 0;
};
// The holder is allocated once and never freed, so no destructor at exit can take it away from
// late callers.
static View& CurrentView() {
  static auto& s_view = *new PerRun<View>;
  return *s_view;
}

// Replaces the view before it without reporting that one as left. Unscaled time keeps a changed
// game speed out of the measured stay.
void Wrapper::StartView(const std::string& view, const std::string& map) { CurrentView() = {view, map, Time::unscaledNow}; }

bool Wrapper::IsInView(const std::string& view) { return CurrentView().name == view; }

// A view started at 10.0 and left at 72.6 reports 63 seconds, as 62.6 is rounded to the nearest
// whole number. A view without a map reports "n_a".
void Wrapper::TrackViewExit(const std::string& view) {
  const View& current = CurrentView();
  if (view != current.name)
    return Log::Write(LogType::Error, "Exitting a different view (last view: " + current.name + ", exitting view: " + view + ")");
  SendPlain("leave_view",
            {{"map", current.map.empty() ? "n_a" : current.map},
             {"time_spent", int(std::nearbyint(Time::unscaledNow - current.start))},
             {"source", view}},
            Both);
}

}  // namespace game
