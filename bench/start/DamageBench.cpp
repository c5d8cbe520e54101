// Damaged starts: each stored record in turn is text that makes no sense, or of another kind. It alone may be lost.
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <sstream>

#include "engine/Loop.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/core/ServiceLocator.h"
#include "game/ui/IUITransitionService.h"

namespace game {
using namespace engine;

using Records = std::map<std::string, Preferences::Value>;

static std::string TextOf(const Preferences::Value& value) {  // its kind first
  std::ostringstream text;
  text << value.index();
  std::visit([&](const auto& one) { text << one; }, value);
  return text.str();
}

// What is stored once the first scene has opened; empty: none did. In a process of its own, as players start.
static std::map<std::string, std::string> StartWith(const Records& records) {
  std::FILE* answer = std::tmpfile();
  const pid_t child = fork();
  if (child == 0) {
    double now = 0;
    Time::realClock = [&] { return now; };
    Loop::Begin();
    for (const auto& [key, value] : records) Preferences::Set(key, value);
    if (!StartGame("", {})) _exit(1);
    for (int frames = 0; frames < 1000; ++frames) {
      now += 1 / 60.;
      Loop::Frame();
      const Ptr<IUITransitionService> clouds = ServiceLocator::FindGlobal<IUITransitionService>();
      if (Scenes::Active()->name == "Preload" || !clouds || clouds->IsShown() || clouds->IsTransitioning()) continue;
      for (const auto& [key, value] : Preferences::All()) {
        const std::string text = TextOf(value);
        std::fwrite(key.c_str(), 1, key.size() + 1, answer);
        std::fwrite(text.c_str(), 1, text.size() + 1, answer);
      }
      std::fflush(answer);
      _exit(0);
    }
    _exit(2);
  }
  int result = 0;
  waitpid(child, &result, 0);
  std::map<std::string, std::string> stored;
  std::rewind(answer);
  std::string content;
  for (int c; (c = std::fgetc(answer)) != EOF;) content += char(c);
  std::fclose(answer);
  if (result) return stored;
  for (size_t at = 0; at < content.size();) {
    const std::string key = content.c_str() + at;
    at += key.size() + 1;
    stored[key] = content.c_str() + at;
    at += stored[key].size() + 1;
  }
  return stored;
}

static void DamagedStarts(benchmark::State& state) {
  Records whole;
  Loop::Begin();
  Preferences::Open(std::getenv("GULPIX_SAVE") ? std::getenv("GULPIX_SAVE") : "");
  whole = Preferences::All();
  Preferences::Open("");
  Loop::End();
  if (whole.empty()) whole["current_stage_index"] = 30;
  int starts = 0, failed = 0, losses = 0;
  for (auto _ : state) {
    const auto first = StartWith(whole);
    for (const auto& [key, text] : first) {
      if (text[0] == '0') whole.try_emplace(key, std::stoi(text.substr(1)));
      if (text[0] == '1') whole.try_emplace(key, std::stof(text.substr(1)));
      if (text[0] == '2') whole.try_emplace(key, text.substr(1));
    }
    const auto healthy = StartWith(whole);
    sleep(1);  // what counts seconds differs from now on
    const auto later = StartWith(whole);
    for (const auto& [damaged, value] : Records(whole)) {
      const bool isText = std::holds_alternative<std::string>(value);
      for (const Preferences::Value& wrong :
           {Preferences::Value("{\"damaged"), isText ? Preferences::Value(7) : Preferences::Value("[7]")}) {
        Records records = whole;
        records[damaged] = wrong;
        const auto after = StartWith(records);
        ++starts;
        if (after.empty()) {
          ++failed;
          std::printf("%s = %s: no scene opens\n", damaged.c_str(), TextOf(wrong).c_str());
          continue;
        }
        for (const auto& [key, text] : healthy) {
          const auto found = after.find(key);
          const bool isSteady = later.contains(key) && later.at(key) == text && !key.starts_with("timestamp_");
          if (key == damaged || !isSteady || (found != after.end() && found->second == text)) continue;
          ++losses;
          std::printf("%s = %s: %s was %.80s, is %.80s\n", damaged.c_str(), TextOf(wrong).c_str(), key.c_str(), text.c_str(),
                      found == after.end() ? "gone" : found->second.c_str());
        }
        std::fflush(stdout);
      }
    }
  }
  state.counters["starts"] = starts;
  state.counters["failed"] = failed;
  state.counters["others lost"] = losses;
}
BENCHMARK(DamagedStarts)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace game
