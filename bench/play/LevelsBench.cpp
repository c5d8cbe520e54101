// The built-in player plays the levels as they stand in content/levels, without drawing, several at once, and tells who wins,
// when the player first grows, in how many matches and how long a bigger rival is in view, how long somebody smaller stands above a
// bigger one in the list, how long rivals stay in the middle of the map, the best one's share of the player's points after 50 seconds,
// and the coins taken along.
//   LEVELS=10-20,30 GOOD=4 CLUMSY=8 IDLE=2 SEED=1 PROCESSES=4 bench/run Levels   so many matches each, by default on all levels
//   SECONDS_TO_PLAY=45 bench/run Levels   only how they begin
//   HEAR=1 bench/run Levels   also how loud each match and its end are, and what was cut off; HEAR=FOLDER keeps what is heard, SOUNDS=1 LOUD=1 names each sound
//   OVERTIME=40 bench/run Levels   goes on after the time is up: by how much is a late player late?
//   bench/run TenSeconds   over a thousand matches of ten seconds in a few processes: nothing may pile up
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <map>
#include <sstream>
#include <utility>

#include "bench/Ear.h"
#include "bench/Memory.h"
#include "bench/play/Thumb.h"
#include "engine/Loop.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/render/View.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/GoalHandlers.h"
#include "game/hole/LevelGoalService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParameters.h"
#include "game/levels/StageData.h"
#include "game/match/BaseGameManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/match/StageProgressionController.h"
#include "game/player/GameData.h"
#include "game/ui/IUITransitionService.h"
#include "sdk/SendReport.h"

using namespace engine;
using game::Hole, game::ServiceLocator;

static int Setting(const char* name, int otherwise) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}

struct Outcome {
  int level = 0;
  Player player = Player::Good;
  uint32_t seed = 1;
  char result = '?';  // won, late, eaten, or broken off
  int seconds = 0, left = 0, size = 0, percent = 0, coins = 0, gems = 0;
  int looks = 0, threats = 0;       // two a second, and those with a bigger rival in view
  int disorders = 0;                // looks at a list in which somebody smaller stands above a bigger one
  int rivalLooks = 0, middles = 0;  // each look at a living rival, and those that found it in the middle of the map
  float growth = -1;                // seconds until the first one; below 0: none
  int points[2] = {};               // after 20 and 40 seconds
  float rivalShare = -1;            // of the player's points after 50 seconds, or when he won before; below 0: no rivals
  game::LevelDifficulty difficulty = game::LevelDifficulty::Normal;
  char stage[24] = {};
  char heard[400] = {};
};

static const char* NameOf(Player player) { return player == Player::Good ? "good" : player == Player::Clumsy ? "clumsy" : "idle"; }

// The game without a window, each frame as long as it is told.
class Run {
public:
  explicit Run(int levelIndex, const std::string& name = "match") {
    Time::realClock = [] { return s_now; };
    Loop::Begin();
    if (const char* folder = std::getenv("HEAR")) s_ear = Make<Ear>(*folder == '1' ? "" : folder + ("/" + name + ".wav"));
    Preferences::Set("current_stage_index", levelIndex);
    game::StartGame("Empty", {});
    Reach([] { return Clouds() && !Clouds()->IsShown() && !Clouds()->IsTransitioning() && Scenes::Active()->name == "Empty"; });
  }
  ~Run() {
    s_ear = nullptr;
    Loop::End();
    Time::realClock = nullptr;
  }
  static void Frame(float seconds = 1 / 60.f) {
    s_now += seconds;
    Loop::Frame();
    if (s_ear) s_ear->Frame(seconds);
  }
  static bool IsHeard() { return bool(s_ear); }
  static std::string Hear() { return s_ear ? s_ear->Take().Text() : ""; }  // since the last time
  template <class F> static bool Reach(F condition, int frames = 3000) {
    for (; frames > 0 && !condition(); --frames) Frame();
    return condition();
  }
  static bool BeginMatch(game::MatchRequest next = {}) {
    const Ref<ServiceLocator> services = ServiceLocator::Global();
    const Ref<game::BaseGameManager> last = game::BaseGameManager::Instance();
    services->Get<game::EnergySystemService>()->DEBUG_REFILL();  // a match costs some
    services->Get<game::SimpleApplicationStateService>()->TryStartGame(std::move(next));
    const auto match = [] { return game::BaseGameManager::Instance(); };
    return Reach(
        [&] { return match() && match() != last && match()->CurrentHole() && !Clouds()->IsShown() && !Clouds()->IsTransitioning(); });
  }

private:
  static Ptr<game::IUITransitionService> Clouds() { return ServiceLocator::FindGlobal<game::IUITransitionService>(); }
  static inline double s_now = 0;
  static inline Ptr<Ear> s_ear;
};

static bool IsInOrder(std::vector<Ref<Hole>> holes) {
  std::ranges::sort(holes, std::greater(), [](const Ref<Hole>& hole) { return std::pair(hole->Points, hole->Level); });
  return std::ranges::is_sorted(holes, std::greater(), [](const Ref<Hole>& hole) { return hole->Level; });
}

static void LookForRivals(Outcome& outcome, const game::GameSessionService& session) {
  const Hole& player = *session.CurrentHole;
  const View view(*Camera::Main());
  bool isBiggerNear = false;
  int best = -1;
  for (const Ref<Hole>& rival : session.CurrentHoles) {
    if (!rival || rival == session.CurrentHole) continue;
    best = std::max(best, rival->Points);
    outcome.rivalLooks += !rival->IsDead;
    outcome.middles += !rival->IsDead && glm::length(rival->CurrentPosition()) < 40;
    isBiggerNear |= !rival->IsDead && rival->Size > player.Size && view.Shows(rival->CurrentPosition(), rival->Size / 2);
  }
  if (const int second = session.TimeSinceStartOfTheGameInSeconds; second == 20 || second == 40)
    outcome.points[second / 40] = player.Points;
  ++outcome.looks;
  outcome.threats += isBiggerNear;
  outcome.disorders += !IsInOrder(session.CurrentHoles);
  if (best >= 0 && session.TimeSinceStartOfTheGameInSeconds <= 50) outcome.rivalShare = float(best) / float(std::max(1, player.Points));
}

static void TellWhereItHasGot(int second, const game::GameSessionService& session) {
  const Hole& player = *session.CurrentHole;
  std::printf("%4d s: %3.0f %%, size %d at %.0f %.0f, %d points; rivals' sizes, points and distances:", second,
              100 * game::BaseGameManager::Instance()->GoalPercentage(), player.Level, player.CurrentPosition().x,
              player.CurrentPosition().z, player.Points);
  for (const Ref<Hole>& rival : session.CurrentHoles)
    if (rival && rival != session.CurrentHole)
      std::printf(" %d:%d:%.0f", rival->Level, rival->Points, glm::distance(rival->CurrentPosition(), player.CurrentPosition()));
  for (const auto& goal : ServiceLocator::GetSceneService<game::LevelGoalService>()->GetGoalHandlersByType<game::EatGoalHandler>()) {
    int count = 0;
    float nearest = 999;
    for (const Ref<game::FallingObject>& one : session.StaticFallingObjects) {
      if (!one || one->UniqueObjectItemTag != goal->UniqueObjectItem() || !one->Behaviour || one->Behaviour->SwallowingHole) continue;
      ++count;
      nearest = std::min(nearest, glm::distance(one->transform->Position(), player.CurrentPosition()));
    }
    std::printf("; %g of %g %s, %d more, the next at %.0f", goal->CurrentValue(), goal->TargetValue(),
                goal->UniqueObjectItem()->name.c_str(), count, nearest);
  }
  std::puts("");
}

static void PlayLevel(Outcome& outcome) {
  Run run(outcome.level - 1, Format("{0}-{1}-{2}", outcome.level, NameOf(outcome.player), outcome.seed));
  Random::Seed(outcome.seed);
  if (!Run::BeginMatch()) return;
  Run::Hear();
  const Ptr<game::GameSessionService> session = ServiceLocator::GetSceneService<game::GameSessionService>();
  const Ptr<game::DeathUIService> death = ServiceLocator::GetSceneService<game::DeathUIService>();
  const Ref<game::StageProgressionController> stages = game::StageProgressionController::Instance();
  const auto levels = ServiceLocator::FindGlobal<game::LevelsService>();
  if (levels->GetCurrentStage()) levels->GetCurrentStage()->name.copy(outcome.stage, sizeof outcome.stage - 1);
  outcome.difficulty = levels->CurrentDifficulty();
  const bool isBonus = levels->IsCurrentLevelBonusLevel();
  Thumb thumb(session->CurrentHole, outcome.player);
  int overtime = Setting("OVERTIME", 0), sinceStart = 0;
  for (int i = 0; i < 30 * Setting("SECONDS_TO_PLAY", 400) && outcome.result == '?'; ++i) {
    if (i % 300 == 0 && std::getenv("LOUD") && session->CurrentHole) TellWhereItHasGot(i / 30, *session);
    thumb.Frame(1 / 30.f);
    Run::Frame(1 / 30.f);
    sinceStart += session->HasGameStarted && !session->GameIsPaused();
    if (outcome.growth < 0 && session->CurrentHole->Level > 1) outcome.growth = float(sinceStart) / 30;
    if (i % 15 == 0 && session->HasGameStarted && !session->HasGameEnded && !session->CurrentHole->IsDead) LookForRivals(outcome, *session);
    if (session->HasGameStarted && session->GameTimeLeft < 12) session->SetGameTimeLeft(session->GameTimeLeft + std::exchange(overtime, 0));
    if (stages->AllMissionsCompleted || (isBonus && session->HasGameStarted && session->GameTimeLeft <= 0))
      outcome.result = 'w';
    else if (death->IsShowingDeath)
      outcome.result = 'e';
    else if (session->HasGameEnded || (session->HasGameStarted && session->GameTimeLeft <= 0))
      outcome.result = 'l';
  }
  outcome.seconds = session->TimeSinceStartOfTheGameInSeconds;
  outcome.left = session->GameDurationInSeconds() - outcome.seconds;
  outcome.size = session->CurrentHole ? session->CurrentHole->Level : 0;
  outcome.percent = int(100 * game::BaseGameManager::Instance()->GoalPercentage());
  outcome.coins = session->CoinsCollected;
  outcome.gems = session->GemsCollected;
  if (!Run::IsHeard()) return;
  const std::string match = Run::Hear();
  for (int i = 0; i < 30 * 8; ++i) Run::Frame(1 / 30.f);
  ("; heard " + match + "; its end " + Run::Hear()).copy(outcome.heard, sizeof outcome.heard - 1);
}

// Each task in a process of its own, some at once: one that breaks off costs only its own answer.
template <class Answer> static std::vector<Answer> InProcesses(int count, int atOnce, const std::function<Answer(int)>& task) {
  std::FILE* const file = std::tmpfile();  // a pipe holds too few answers until the end
  if (!file) return {};
  std::fflush(stdout);
  for (int i = 0; i < count + atOnce; ++i) {
    if (i >= atOnce) wait(nullptr);
    if (i >= count || fork() != 0) continue;
    const Answer answer = task(i);
    (void)!write(fileno(file), &answer, sizeof answer);  // all share one place in the file
    std::fflush(stdout);
    _exit(0);
  }
  std::rewind(file);
  std::vector<Answer> answers;
  for (Answer answer; std::fread(&answer, sizeof answer, 1, file) == 1;) answers.push_back(answer);
  std::fclose(file);
  return answers;
}

// "3,10-12": 3, 10, 11, 12
static std::vector<int> LevelsOf(const char* text) {
  std::vector<int> levels;
  std::istringstream ranges(text);
  for (std::string range; std::getline(ranges, range, ',');) {
    int first = 0, last = 0;
    if (std::sscanf(range.c_str(), "%d-%d", &first, &last) < 2) last = first;
    for (; first <= last; ++first) levels.push_back(first);
  }
  return levels;
}

static void Levels(benchmark::State& state) {
  const char* levels = std::getenv("LEVELS");
  std::vector<Outcome> matches;
  for (int level : LevelsOf(levels ? levels : "1-96"))
    for (const auto& [player, most] :
         {std::pair(Player::Good, Setting("GOOD", 4)), {Player::Clumsy, Setting("CLUMSY", 8)}, {Player::Idle, Setting("IDLE", 2)}})
      for (int i = 0; i < most; ++i) matches.push_back({.level = level, .player = player, .seed = uint32_t(i + Setting("SEED", 1))});
  for (auto _ : state) {
    struct Wins {
      int won = 0, played = 0, left = 0, looks = 0, threats = 0, disorders = 0, rivalLooks = 0, middles = 0, rivalled = 0, seen = 0,
          grown = 0, coins = 0, gems = 0;
      float growth = 0, leftShare = 0, rivalShare = 0;
      std::string matches;
    };
    std::map<int, std::pair<Outcome, std::map<Player, Wins>>> table;
    std::map<std::string, Wins> all;
    const bool isLoud = std::getenv("LOUD");
    for (const Outcome& one : InProcesses<Outcome>(int(matches.size()), Setting("PROCESSES", 4), [&](int i) {
           const int out = dup(1);
           if (!isLoud) (void)!freopen("/dev/null", "w", stderr), (void)!freopen("/dev/null", "w", stdout);
           Outcome& one = matches[i];
           PlayLevel(one);
           dprintf(
               out,
               "level %d %s %u: %c %d + %d s, first growth at %.1f, %d of %d looks at a bigger one, %d and %d points after 20 and 40%s\n",
               one.level, NameOf(one.player), one.seed, one.result, one.seconds, one.left, double(one.growth), one.threats, one.looks,
               one.points[0], one.points[1], one.heard);
           return matches[i];
         })) {
      static constexpr const char* Kinds[] = {"", "hard ", "very hard ", "special "};
      auto& [example, players] = table[one.level];
      example = one;
      for (Wins* wins : {&players[one.player], &all[Kinds[int(one.difficulty)] + std::string(NameOf(one.player))]}) {
        const bool won = one.result == 'w' && one.left >= 0;
        ++wins->played;
        wins->won += won;
        wins->left += won ? one.left : 0;
        wins->leftShare += won ? float(one.left) / float(one.seconds + one.left) : 0;
        wins->looks += one.looks;
        wins->threats += one.threats;
        wins->disorders += one.disorders;
        wins->seen += one.threats > 0;
        wins->grown += one.growth >= 0;
        wins->growth += std::max(0.f, one.growth);
        wins->rivalLooks += one.rivalLooks;
        wins->middles += one.middles;
        wins->rivalled += one.rivalShare >= 0;
        wins->rivalShare += std::max(0.f, one.rivalShare);
        wins->coins += one.coins;
        wins->gems += one.gems;
      }
      char text[16];
      std::snprintf(text, sizeof text, " %d%c", one.seconds, one.result);
      players[one.player].matches += text;
    }
    std::puts(
        "level stage        kind   good clumsy idle  seconds: all, left by good, clumsy; good: % with a bigger rival in view, best rival's "
        "% of his points, coins; each match: seconds, (w)on, (l)ate or (e)aten");
    for (auto& [level, row] : table) {
      auto& [example, players] = row;
      Wins &good = players[Player::Good], &clumsy = players[Player::Clumsy], &idle = players[Player::Idle];
      const auto left = [](const Wins& wins) { return wins.left / std::max(1, wins.won); };
      std::printf("%3d %-14s %-6s %3d/%d %3d/%d %3d/%d %5d %3d %3d  %3d %3d %3d  good%s, clumsy%s, idle%s\n", level, example.stage,
                  example.difficulty == game::LevelDifficulty::Hard        ? "hard"
                  : example.difficulty == game::LevelDifficulty::SuperHard ? "very"
                                                                           : "",
                  good.won, good.played, clumsy.won, clumsy.played, idle.won, idle.played, example.seconds + example.left, left(good),
                  left(clumsy), 100 * good.threats / std::max(1, good.looks),
                  int(100 * good.rivalShare / float(std::max(1, good.rivalled))), good.coins / std::max(1, good.played),
                  good.matches.c_str(), clumsy.matches.c_str(), idle.matches.c_str());
    }
    for (const auto& [name, wins] : all) {
      state.counters[name + " won"] = double(wins.won) / wins.played;
      state.counters[name + " time left"] = double(wins.leftShare) / std::max(1, wins.won);
      state.counters[name + " coins"] = double(wins.coins) / wins.played;
      state.counters[name + " gems"] = double(wins.gems) / wins.played;
      state.counters[name + " first growth"] = double(wins.growth) / std::max(1, wins.grown);
      if (wins.rivalled == 0) continue;
      state.counters[name + " saw a bigger one"] = double(wins.seen) / wins.rivalled;
      state.counters[name + " bigger in view"] = double(wins.threats) / std::max(1, wins.looks);
      state.counters[name + " smaller above bigger"] = double(wins.disorders) / std::max(1, wins.looks);
      state.counters[name + " rivals in the middle"] = double(wins.middles) / std::max(1, wins.rivalLooks);
      state.counters[name + " best rival"] = double(wins.rivalShare) / wins.rivalled;
    }
  }
}
BENCHMARK(Levels)->Iterations(1)->Unit(benchmark::kSecond);

// The matches that are no levels: LEVELS=20 MODE=SpeedRun CLUMSY=1 bench/run OtherModes, or IDLE=1; MODE=Timer MAP=Mars: on another map
// STILL=60: he stands still from then on
static void PlayMode(Outcome& outcome, uint32_t seed, const std::string& mode) {
  Run run(outcome.level - 1);
  Random::Seed(seed);
  const Ref<game::GameModeManager> modes = game::GameModeManager::Instance();
  modes->SetLastMode(mode);
  modes->WasTriggeredFromHub = true;
  const char* map = std::getenv("MAP");
  if (!Run::BeginMatch({.SpecialMap = map ? game::MapManager::Instance()->GetMapWithId(map) : nullptr})) return;
  const Ref<game::BaseGameManager> match = game::BaseGameManager::Instance();
  const Ref<Hole> player = match->CurrentHole();
  Thumb thumb(player, outcome.player);
  Object listener;
  game::BaseGameManager::OnCollect().Add(&listener, [&](int holeId, game::FallingObject& thing) {
    if (thing.HasObjectTag("event_item"))
      std::printf("%4d s, %s eats a chest\n", match->Session().TimeSinceStartOfTheGameInSeconds,
                  holeId == player->PlayerId ? "he" : "a rival");
  });
  const auto isOver = [&] {  // on another map he is then asked whether he wants more time
    return match->Session().HasGameEnded || (map && match->Session().HasGameStarted && match->Session().GameTimeLeft <= 0);
  };
  for (int i = 0; i < 30 * 400 && !isOver(); ++i) {
    if (i % 450 == 0) {
      std::printf("%4d s, size %d, %d points, at %.0f %.0f, ate %d, %.1f %%; rivals' sizes and points:", i / 30, player->Level,
                  player->Points, player->CurrentPosition().x, player->CurrentPosition().z, match->ObjectsEaten,
                  100 * match->GoalPercentage());
      for (const Ref<Hole>& rival : match->Session().CurrentHoles)
        if (rival != player) std::printf(" %d:%d", rival->Level, rival->Points);
      std::puts("");
    }
    if (i < 30 * Setting("STILL", 400))
      thumb.Frame(1 / 30.f);
    else
      Input::Release();
    Run::Frame(1 / 30.f);
  }
  outcome.seconds = match->Session().TimeSinceStartOfTheGameInSeconds;
  outcome.result = player->IsDead ? 'e' : 'w';
  outcome.size = player->Level;
  std::printf("%s: %c after %d s, size %d, place %d, %d coins, %d kills\n", mode.c_str(), outcome.result, outcome.seconds, outcome.size,
              player->Position, match->Reward, match->KillCount);
}

static void OtherModes(benchmark::State& state) {
  const char* mode = std::getenv("MODE");
  for (auto _ : state) {
    const Player player = Setting("IDLE", 0) ? Player::Idle : Setting("CLUMSY", 0) ? Player::Clumsy : Player::Good;
    Outcome outcome{.level = Setting("LEVELS", 30), .player = player};
    PlayMode(outcome, uint32_t(Setting("SEED", 1)), mode ? mode : "BattleRoyale");
  }
}
BENCHMARK(OtherModes)->Iterations(1)->Unit(benchmark::kSecond);

struct Row {
  int matches = 0, errors = 0;
  double megabytes[2] = {};  // after the first round of levels, when everything has been met, and after the last
};

// Every level of the main list and the end game in turn, each broken off by the next, all in one process.
static Row PlayRow(int rounds, int start) {
  constexpr int First = 7, Count = 90;
  Row row;
  Object listener;
  Log::written.Add(&listener, [&](const LogLine& line) {
    if (line.type != LogType::Error && line.type != LogType::Exception) return;
    ++row.errors;
    std::printf("match %d, level %d: %s\n", row.matches + 1, game::GameData::CurrentLevelIndex() + 1, line.text.c_str());
  });
  Run run(First + start % Count - 1);
  for (; row.matches < rounds * Count; ++row.matches) {
    game::GameData::ForceLevel(First + (start + row.matches) % Count - 1);
    if (!Run::BeginMatch()) {
      Log::Write(LogType::Error, "a match doesn't begin");
      break;
    }
    Thumb thumb(game::BaseGameManager::Instance()->CurrentHole(), Player::Good);
    for (int i = 0; i < 30 * 10; ++i) {
      thumb.Frame(1 / 30.f);
      Run::Frame(1 / 30.f);
    }
    sdk::sentReports.clear();  // they would go to a file
    if ((row.matches + 1) % Count) continue;
    row.megabytes[row.matches >= Count] = Megabytes();
    std::printf("%d matches from level %d: %.1f MB, %d errors\n", row.matches + 1, First + start % Count, Megabytes(), row.errors);
    std::fflush(stdout);
  }
  return row;
}

static void TenSeconds(benchmark::State& state) {
  const int processes = Setting("PROCESSES", 4), rounds = Setting("ROUNDS", 3);
  for (auto _ : state) {
    const std::vector<Row> rows = InProcesses<Row>(processes, processes, [&](int i) { return PlayRow(rounds, i * 90 / processes); });
    Row all;
    for (const Row& row : rows) {
      all.matches += row.matches;
      all.errors += row.errors;
      for (int i : {0, 1}) all.megabytes[i] += row.megabytes[i] / double(rows.size());
    }
    state.counters["matches"] = all.matches;
    state.counters["error lines"] = all.errors;
    state.counters["MB after a round"] = all.megabytes[0];
    state.counters["MB at the end"] = all.megabytes[1];
  }
}
BENCHMARK(TenSeconds)->Iterations(1)->Unit(benchmark::kSecond);
