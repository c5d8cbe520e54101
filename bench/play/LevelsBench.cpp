// The built-in player plays the levels as they stand in content/remote, without drawing, several at once, and tells who wins.
//   bench/run Levels                 all levels, two matches each by a good, a clumsy and an idle player
//   LEVELS=10-20 MATCHES=4 PLAYERS=Clumsy PROCESSES=3 bench/run Levels
//   MATCHES=1000 bench/run TenSeconds   so many matches of ten seconds in one run: nothing may pile up
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <map>

#include "bench/play/Thumb.h"
#include "engine/Loop.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageData.h"
#include "game/levels/StageProgressionController.h"
#include "game/match/BaseGameManager.h"
#include "game/match/DeathUIService.h"
#include "game/match/GameModeManager.h"
#include "game/match/GameSessionService.h"
#include "game/meta/LivesAndEnergy.h"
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
  char result = '?';  // won, late, eaten, or broken off
  int seconds = 0, size = 0, percent = 0;
  char stage[24] = {};
};

static const char* NameOf(Player player) { return player == Player::Good ? "good" : player == Player::Clumsy ? "clumsy" : "idle"; }

// The game without a window, each frame as long as it is told.
class Run {
public:
  explicit Run(int levelIndex) {
    Time::realClock = [] { return s_now; };
    Loop::Begin();
    Preferences::Set("current_stage_index", levelIndex);
    game::StartGame("Empty", {});
    Reach([] { return Clouds() && !Clouds()->IsShown() && !Clouds()->IsTransitioning() && Scenes::Active()->name == "Empty"; });
  }
  ~Run() {
    Loop::End();
    Time::realClock = nullptr;
  }
  static void Frame(float seconds = 1 / 60.f) {
    s_now += seconds;
    Loop::Frame();
  }
  template <class F> static bool Reach(F condition, int frames = 3000) {
    for (; frames > 0 && !condition(); --frames) Frame();
    return condition();
  }
  static bool BeginMatch() {
    const Ref<ServiceLocator> services = ServiceLocator::Global();
    const Ref<game::BaseGameManager> last = game::BaseGameManager::Instance();
    services->Get<game::EnergySystemService>()->DEBUG_REFILL();  // a match costs some
    services->Get<game::SimpleApplicationStateService>()->TryStartGame();
    const auto match = [] { return game::BaseGameManager::Instance(); };
    return Reach(
        [&] { return match() && match() != last && match()->CurrentHole() && !Clouds()->IsShown() && !Clouds()->IsTransitioning(); });
  }

private:
  static Ptr<game::IUITransitionService> Clouds() { return ServiceLocator::FindGlobal<game::IUITransitionService>(); }
  static inline double s_now = 0;
};

static void PlayLevel(Outcome& outcome, uint32_t seed) {
  Run run(outcome.level - 1);
  Random::Seed(seed);
  if (!Run::BeginMatch()) return;
  const Ptr<game::GameSessionService> session = ServiceLocator::GetSceneService<game::GameSessionService>();
  const Ptr<game::DeathUIService> death = ServiceLocator::GetSceneService<game::DeathUIService>();
  const Ref<game::StageProgressionController> stages = game::StageProgressionController::Instance();
  const auto levels = ServiceLocator::FindGlobal<game::LevelsService>();
  if (levels->GetCurrentStage()) levels->GetCurrentStage()->name.copy(outcome.stage, sizeof outcome.stage - 1);
  const bool isBonus = levels->IsCurrentLevelBonusLevel();
  Thumb thumb(session->CurrentHole, outcome.player);
  for (int i = 0; i < 30 * 400 && outcome.result == '?'; ++i) {
    if (i % 300 == 0 && std::getenv("LOUD") && session->CurrentHole)  // where it has got to
      std::printf("%4d s: size %d at %.0f %.0f\n", i / 30, session->CurrentHole->Level, session->CurrentHole->CurrentPosition().x,
                  session->CurrentHole->CurrentPosition().z);
    thumb.Frame(1 / 30.f);
    Run::Frame(1 / 30.f);
    if (stages->AllMissionsCompleted || (isBonus && session->HasGameStarted && session->GameTimeLeft <= 0))
      outcome.result = 'w';
    else if (death->IsShowingDeath)
      outcome.result = 'e';
    else if (session->HasGameEnded || (session->HasGameStarted && session->GameTimeLeft <= 0))
      outcome.result = 'l';
  }
  outcome.seconds = session->TimeSinceStartOfTheGameInSeconds;
  outcome.size = session->CurrentHole ? session->CurrentHole->Level : 0;
  outcome.percent = int(100 * game::BaseGameManager::Instance()->GoalPercentage());
}

// Each match in a process of its own: they run side by side, and one that breaks off costs only itself.
static std::vector<Outcome> PlayAll(const std::vector<std::pair<Outcome, uint32_t>>& matches, int processes) {
  int ends[2];
  if (pipe(ends) != 0) return {};
  std::vector<Outcome> outcomes;
  int running = 0;
  const auto collect = [&] {
    int status = 0;
    if (wait(&status) > 0) --running;
  };
  for (const auto& [match, seed] : matches) {
    if (running == processes) collect();
    if (fork() == 0) {
      Outcome outcome = match;
      const int out = dup(1);
      if (!std::getenv("LOUD")) (void)!freopen("/dev/null", "w", stderr), (void)!freopen("/dev/null", "w", stdout);
      PlayLevel(outcome, seed);
      (void)!write(ends[1], &outcome, sizeof outcome);
      dprintf(out, "level %d %s: %c after %d s\n", outcome.level, NameOf(outcome.player), outcome.result, outcome.seconds);
      _exit(0);
    }
    ++running;
  }
  while (running > 0) collect();
  close(ends[1]);
  for (Outcome outcome; read(ends[0], &outcome, sizeof outcome) == sizeof outcome;) outcomes.push_back(outcome);
  close(ends[0]);
  return outcomes;
}

static void Levels(benchmark::State& state) {
  const std::string range = std::getenv("LEVELS") ? std::getenv("LEVELS") : "1-96";
  const std::string players = std::getenv("PLAYERS") ? std::getenv("PLAYERS") : "Good,Clumsy,Idle";
  const int first = std::atoi(range.c_str()), last = range.find('-') == range.npos ? first : std::atoi(&range[range.find('-') + 1]);
  std::vector<std::pair<Outcome, uint32_t>> matches;
  for (int level = first; level <= last; level += Setting("STEP", 1))
    for (const auto& [player, name] : {std::pair(Player::Good, "Good"), {Player::Clumsy, "Clumsy"}, {Player::Idle, "Idle"}})
      for (int i = 1; i <= (player == Player::Idle ? 1 : Setting("MATCHES", 2)) && players.find(name) != players.npos; ++i)
        matches.push_back({{.level = level, .player = player}, uint32_t(i + Setting("SEED", 1) - 1)});
  for (auto _ : state) {
    std::map<int, std::map<Player, std::string>> table;
    std::map<int, std::string> stages;
    std::map<Player, std::pair<int, int>> wins;
    for (const Outcome& one : PlayAll(matches, Setting("PROCESSES", 2))) {
      stages[one.level] = one.stage;
      char text[48];
      std::snprintf(text, sizeof text, " %c%3ds%4d%%/%-2d", one.result, one.seconds, one.percent, one.size);
      table[one.level][one.player] += text;
      wins[one.player].first += one.result == 'w';
      ++wins[one.player].second;
    }
    std::puts("w: won, l: too late, e: eaten; seconds, goals reached, size");
    for (auto& [level, rows] : table)
      std::printf("%3d %-12s good%s | clumsy%s | idle%s\n", level, stages[level].c_str(), rows[Player::Good].c_str(),
                  rows[Player::Clumsy].c_str(), rows[Player::Idle].c_str());
    for (const auto& [player, won] : wins)
      state.counters[player == Player::Good     ? "good"
                     : player == Player::Clumsy ? "clumsy"
                                                : "idle"] = double(won.first) / std::max(1, won.second);
  }
}
BENCHMARK(Levels)->Iterations(1)->Unit(benchmark::kSecond);

// The matches that are no levels: LEVELS=20 MODE=SpeedRun PLAYERS=Good bench/run OtherModes
static void PlayMode(Outcome& outcome, uint32_t seed, const std::string& mode) {
  Run run(outcome.level - 1);
  Random::Seed(seed);
  const Ref<game::GameModeManager> modes = game::GameModeManager::Instance();
  modes->SetLastMode(mode);
  modes->WasTriggeredFromHub = true;
  if (!Run::BeginMatch()) return;
  const Ref<game::BaseGameManager> match = game::BaseGameManager::Instance();
  const Ref<Hole> player = match->CurrentHole();
  Thumb thumb(player, outcome.player);
  for (int i = 0; i < 30 * 400 && !match->Session().HasGameEnded; ++i) {
    if (i % 450 == 0)
      std::printf("%4d s, %zu holes, size %d, at %.0f %.0f, ate %d, %.1f %%\n", i / 30, match->Session().CurrentHoles.size(), player->Level,
                  player->CurrentPosition().x, player->CurrentPosition().z, match->ObjectsEaten, 100 * match->GoalPercentage());
    thumb.Frame(1 / 30.f);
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
    Outcome outcome{.level = Setting("LEVELS", 30), .player = std::getenv("IDLE") ? Player::Idle : Player::Good};
    PlayMode(outcome, uint32_t(Setting("SEED", 1)), mode ? mode : "BattleRoyale");
  }
}
BENCHMARK(OtherModes)->Iterations(1)->Unit(benchmark::kSecond);

static double Megabytes() {
  std::ifstream status("/proc/self/statm");
  double all = 0, resident = 0;
  status >> all >> resident;
  return resident * 4096 / 1e6;
}

static void TenSeconds(benchmark::State& state) {
  Object listener;
  int errors = 0, matches = 0;
  double early = 0;
  Log::written.Add(&listener, [&](const LogLine& line) { errors += line.type == LogType::Error || line.type == LogType::Exception; });
  Run run(Setting("LEVELS", 12) - 1);
  const int count = Setting("MATCHES", 100);
  for (auto _ : state) {
    while (matches < count) {
      if (!Run::BeginMatch()) return state.SkipWithError("a match doesn't begin");
      Thumb thumb(game::BaseGameManager::Instance()->CurrentHole(), Player::Good);
      for (int i = 0; i < 30 * 10; ++i) {
        thumb.Frame(1 / 30.f);
        Run::Frame(1 / 30.f);
      }
      sdk::sentReports.clear();  // they would go to a file
      if (++matches == count / 5) early = Megabytes();
      if (matches % 20 == 0) std::printf("%4d matches, %.0f MB, %d errors\n", matches, Megabytes(), errors);
    }
  }
  state.counters["error lines"] = errors;
  state.counters["MB after a fifth"] = early;
  state.counters["MB at the end"] = Megabytes();
}
BENCHMARK(TenSeconds)->Iterations(1)->Unit(benchmark::kSecond);
