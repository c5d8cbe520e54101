/*
 * Decides which level lists exist and builds them on request. Initialize fills m_lists with one
 * JSON value per list, from the remote text or, if that is empty, from the separate name fields.
 * The registry getters then pass their value to Resolve, which loads a named list from content or
 * builds one from the stages described. Initialize must therefore run before any getter, or the
 * lists are null.
 */
#include "game/levels/StageProgressionLevelRegistryConfig.h"

#include <algorithm>
#include <climits>

#include "engine/base/FileReader.h"
#include "engine/device/Files.h"
#include "engine/scene/ContentFile.h"
#include "game/core/LogChannels.h"
#include "game/levels/LevelConfig.h"
#include "game/system/Brindle.h"

namespace game {

using Config = StageProgressionLevelRegistryConfig;

void Config::Lists::Describe(Fields& f) { f(NAMED(ftue))(NAMED(mainList))(NAMED(endGame))(NAMED(battleRoyale))(NAMED(speedRun)); }

void Config::Initialize() {
  // Cleared first so nothing survives from an earlier call. A list the text doesn't mention stays
  // null: the default text has no battleRoyale, so its getter returns none.
  m_lists = {};
  if (LevelRegistryConfig.empty()) {
    LogChannels::LevelsRegistry.LogDebug("Initializing level registries parser from embedded registry assets.");
    // Wraps a name in the same shape as the remote text, so Resolve needs only one path. An empty
    // name has no stages beside it and ends as no list.
    auto named = [](const std::string& name) { return Json{{"registryName", name}}; };
    m_lists = {named(FTUE_LevelRegistryName), named(MainList_LevelRegistryName), named(GameLoop_LevelRegistryName),
               named(BattleRoyale_LevelRegistryName), named(SpeedRun_LevelRegistryName)};
    return;
  }
  LogChannels::LevelsRegistry.LogDebug("Initializing level registries parser from JSON config.");
  try {
    FileReader(ParseJson(LevelRegistryConfig), "LevelRegistryConfig").Read(m_lists);
  } catch (const std::exception& error) {
    // A broken text is logged and reported but not rethrown, so startup goes on without the lists
    // that weren't read.
    LogChannels::LevelsRegistry.LogError("Stage progression configuration JSON config couldn't be parsed correctly.\n" +
                                         std::string(error.what()));
    Brindle::LogException(std::current_exception());
  }
}

static Ref<LevelsRegistry> Resolve(const Json& list, bool needGoals) {
  if (list.is_null()) return nullptr;
  struct Entry {
    std::string registryName;
    Json stages;
    void Describe(Fields& f) { f(NAMED(registryName))(NAMED(stages)); }
  } entry;
  FileReader(list, "A list in LevelRegistryConfig").Read(entry);
  // A name takes precedence over stages, and there is no fallback to them if the content is
  // missing. The default mainList thus loads levels/MainList_Default and ignores its empty stages
  // array.
  if (!entry.registryName.empty()) {
    const std::string address = "levels/" + entry.registryName;
    // The name comes from configuration, so it must be a plain file name and the content must
    // exist before loading is tried.
    if (Files::IsFileName(entry.registryName) && Content::Text(address)) return Assets::Load<LevelsRegistry>(address);
    LogChannels::LevelsRegistry.LogError("LevelRegistryConfig: there is no list content/" + address);
    return nullptr;
  }
  // An empty array still counts: the default ftue gives a registry without levels, not a null one.
  if (!entry.stages.is_array()) return nullptr;
  const Ref<LevelsRegistry> registry = Assets::Make<LevelsRegistry>("Runtime-Generated");
  registry->ReadStages(entry.stages, needGoals);
  return registry;
}

// The last argument tells ReadStages whether stages need goals; it has no effect on a list loaded
// by name.
Ref<LevelsRegistry> Config::Ftue_Registry() const { return Resolve(m_lists.ftue, true); }
Ref<LevelsRegistry> Config::MainList_Registry() const { return Resolve(m_lists.mainList, true); }
Ref<LevelsRegistry> Config::EndGame_Registry() const { return Resolve(m_lists.endGame, true); }
Ref<LevelsRegistry> Config::BattleRoyale_Registry() const { return Resolve(m_lists.battleRoyale, false); }
Ref<LevelsRegistry> Config::SpeedRun_Registry() const { return Resolve(m_lists.speedRun, false); }

int Config::DurationOf(const LevelConfig& level) const {
  // Added in 64 bits so a large offset can't overflow, then clamped: 180 seconds with an offset of
  // -200 gives 1.
  return int(std::clamp<int64_t>(int64_t(level.Duration()) + DurationOffset, 1, INT_MAX));
}

// m_lists and DisableInstantPlayOnStart are left out, being run-time state and not configuration.
void Config::Describe(Fields& f) {
  f(NAMED(LevelRegistryConfig))(NAMED(FTUE_LevelRegistryName))(NAMED(MainList_LevelRegistryName))(NAMED(GameLoop_LevelRegistryName));
  f(NAMED(BattleRoyale_LevelRegistryName))(NAMED(SpeedRun_LevelRegistryName))(NAMED(SkinRewardsEnabled));
  f(NAMED(EnableInstantPlayOnStart))(NAMED(DurationOffset));
}

}  // namespace game
