/*
 * Finds out at which level of the main list a world opens, picks the look of the progress bar and
 * remembers which of its two tutorials were shown. The constructor walks the list once and fills a
 * map from biome to level index; the two level queries compare that map with the current count in
 * GameData. The tutorial checks combine the config with the saved flags. The erase event of
 * GameData resets those flags until Dispose unhooks it.
 */
#include "game/meta/BiomesService.h"

#include "engine/render/Sprite.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/meta/BiomesProgressBar.h"
#include "game/player/GameData.h"

namespace game {

using Biome = MapParameters::Biome;

void BiomesVisualSettings::Describe(Fields& f) { f(NAMED(Data))(NAMED(ProgressBarPrefab)); }

Ref<Sprite> BiomesVisualSettings::GetBiomeIcon(Biome biomeType) const {
  if (const Ref<Sprite>* icon = Data.Find(biomeType)) return *icon;
  Log::Write(LogType::Error, Format("No BiomesVisualsData found for biome type {0}. Returning null.", biomeType));
  return {};
}

BiomesService::BiomesService(Ptr<LevelsService> levels, Ptr<BiomesProgressBarPolishConfig> config,
                             const BiomesVisualsSettingsDictionary& visuals)
    : m_levelsService(std::move(levels)),
      m_polishConfig(std::move(config)),
      m_data("pv_biomes_data", std::make_shared<BiomesPersistentData>(), ConflictResolution::Latest) {
  // Set and the CanShow tests dereference the stored value unchecked, so a null one has to be
  // replaced before they run.
  if (!m_data.Value()) m_data.Reset();
  // The look is chosen once, here: when IsActive changes later, m_visualSettings stays as it is.
  const auto* look = visuals.Find(PolishConfigActive() ? BiomesViewContext::NewUI_V241 : BiomesViewContext::Default);
  if (look) m_visualSettings = *look;
  if (const Ref<LevelsRegistry> list = m_levelsService->MainListRegistry()) {
    for (int i = 0; i < list->Count(); ++i) {
      // An empty slot or a missing map counts as None and is skipped, while i still advances, so
      // the stored levels remain positions in the main list.
      const Ref<MapParameters> map = list->items[i] ? list->items[i]->MapParameters() : Ref<MapParameters>();
      const Biome biome = map ? map->m_biome : Biome::None;
      if (biome != Biome::None && biome != Biome::Fruits) m_unlockedBiomesAtLevel.Add(biome, i);  // the first one counts
    }
  }
  GameData::OnEraseAllData().Add(this, &BiomesService::Reset);
}

void BiomesService::Dispose() { GameData::OnEraseAllData().RemoveAll(this); }

// A level counts as reached when it lies below the game count: with a count of 5, level 4 does and
// level 5 doesn't.
int BiomesService::GetLastBiomeUnlockedLevel() const {
  int last = -1;
  for (auto [biome, level] : m_unlockedBiomesAtLevel)
    if (level <= GameData::MainListGameCount() - 1) last = level;
  return last;
}

std::pair<Biome, int> BiomesService::GetNextLevelWithNewBiomeToUnlock() const {
  if (GameData::MainListGameCount() == 0) return {Biome::None, -1};  // the first levels lie in the first world: that's no news
  for (auto [biome, level] : m_unlockedBiomesAtLevel)
    if (level > GameData::MainListGameCount() - 1) return {biome, level};
  return {Biome::None, -1};
}

Ref<Sprite> BiomesService::GetBiomeProgressBarVisuals(Biome biomeType) const {
  return m_visualSettings ? m_visualSettings->GetBiomeIcon(biomeType) : Ref<Sprite>();
}

void BiomesPersistentData::Describe(Fields& f) { f(NAMED(FirstBiomeSeen))(NAMED(FirstBiomeUnlocked)); }

void BiomesService::Set(bool BiomesPersistentData::*flag, bool value) {
  (*m_data.Value()).*flag = value;
  // The flag was changed inside the shared struct, so the same pointer is handed back, and
  // comparing old with new would show no difference.
  m_data.SetValueForced(m_data.Value());
}

// The flag is stored before the answer is given, so CanShowFirstTutorial refuses the next call
// until a reset clears it.
bool BiomesService::CheckTriggerFirstProgressBarTutorial() {
  if (!CanShowFirstTutorial()) return false;
  Set(&BiomesPersistentData::FirstBiomeSeen, true);
  return true;
}

bool BiomesService::CheckTriggerProgressBarUnlocked() {
  if (!CanShowUnlockTutorial()) return false;
  Set(&BiomesPersistentData::FirstBiomeUnlocked, true);
  return true;
}

void BiomesService::DEBUG_ResetFirstBiomeProgressBarTutorial() { Set(&BiomesPersistentData::FirstBiomeSeen, false); }
void BiomesService::DEBUG_ResetFirstBiomeUnlockedProgressBarTutorial() { Set(&BiomesPersistentData::FirstBiomeUnlocked, false); }

void BiomesProgressBarPolishConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(ShowTutorial)); }

}  // namespace game
