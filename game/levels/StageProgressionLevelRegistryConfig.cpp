#include "game/levels/StageProgressionLevelRegistryConfig.h"

#include <algorithm>
#include <climits>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/device/Files.h"
#include "engine/scene/ContentFile.h"
#include "game/core/LogChannels.h"
#include "game/levels/LevelConfig.h"
#include "game/system/Brindle.h"

namespace game {

using Config = StageProgressionLevelRegistryConfig;

void Config::Initialize() {
  if (LevelRegistryConfig.empty()) {
    LogChannels::LevelsRegistry.LogDebug("Initializing level registries parser from embedded registry assets.");
    auto named = [](const std::string& name) { return Json{{"registryName", name}}; };
    m_lists = {{"ftue", named(FTUE_LevelRegistryName)},
               {"mainList", named(MainList_LevelRegistryName)},
               {"endGame", named(GameLoop_LevelRegistryName)},
               {"battleRoyale", named(BattleRoyale_LevelRegistryName)},
               {"speedRun", named(SpeedRun_LevelRegistryName)}};
    return;
  }
  LogChannels::LevelsRegistry.LogDebug("Initializing level registries parser from JSON config.");
  m_lists = {};
  try {
    m_lists = ParseJson(LevelRegistryConfig);
  } catch (const std::exception& error) {
    LogChannels::LevelsRegistry.LogError("Stage progression configuration JSON config couldn't be parsed correctly.\n" +
                                         std::string(error.what()));
    Brindle::LogException(std::current_exception());
  }
}

Ref<LevelsRegistry> Config::Resolve(const char* list, bool needGoals) const {
  struct Entry {
    std::string registryName;
    Json stages;
    void Describe(Fields& f) { f(NAMED(registryName))(NAMED(stages)); }
  } entry;
  OrderedMap<std::string, Json> lists;
  if (m_lists.is_object()) FromJson(m_lists, lists);
  for (auto [key, json] : lists)
    if (ToLower(key) == ToLower(list) && json.is_object()) FromJson(json, entry);
  if (!entry.registryName.empty()) {
    const std::string address = "levels/" + entry.registryName;
    const bool isThere = Files::IsFileName(entry.registryName) && Content::Text(address);
    return isThere ? Assets::Load<LevelsRegistry>(address) : nullptr;
  }
  if (!entry.stages.is_array()) return nullptr;
  const Ref<LevelsRegistry> registry = Assets::Make<LevelsRegistry>("Runtime-Generated");
  registry->ReadStages(entry.stages, needGoals);
  return registry;
}

Ref<LevelsRegistry> Config::Ftue_Registry() const { return Resolve("ftue", true); }
Ref<LevelsRegistry> Config::MainList_Registry() const { return Resolve("mainList", true); }
Ref<LevelsRegistry> Config::EndGame_Registry() const { return Resolve("endGame", true); }
Ref<LevelsRegistry> Config::BattleRoyale_Registry() const { return Resolve("battleRoyale", false); }
Ref<LevelsRegistry> Config::SpeedRun_Registry() const { return Resolve("speedRun", false); }

int Config::DurationOf(const LevelConfig& level) const {
  return int(std::clamp<int64_t>(int64_t(level.Duration()) + DurationOffset, 1, INT_MAX));
}

void Config::Describe(Fields& f) {
  f(NAMED(LevelRegistryConfig))(NAMED(FTUE_LevelRegistryName))(NAMED(MainList_LevelRegistryName))(NAMED(GameLoop_LevelRegistryName));
  f(NAMED(BattleRoyale_LevelRegistryName))(NAMED(SpeedRun_LevelRegistryName))(NAMED(SkinRewardsEnabled));
  f(NAMED(EnableInstantPlayOnStart))(NAMED(DurationOffset));
}

}  // namespace game
