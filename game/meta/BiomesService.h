/*
 * Declares the service that ties worlds to levels of the main list, together with the remote
 * switches, the saved flags and the art it draws on. The tests build on one another:
 * PolishConfigActive feeds IsTutorialActive, which feeds the two CanShow tests, and the
 * CheckTrigger methods add the saving. The art comes from a dictionary keyed by view context.
 */
#pragma once
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/core/PersistentValue.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/MapParameters.h"
#include "game/system/RemoteConfig.h"

namespace game {

class LevelsService;
class BiomesProgressBar;

// ShowTutorial has no effect alone, as IsTutorialActive wants IsActive too.
struct BiomesProgressBarPolishConfig : RemoteConfig {
  bool IsActive = false, ShowTutorial = false;
  void Describe(Fields&) override;
};

struct BiomesPersistentData {
  bool FirstBiomeSeen = false, FirstBiomeUnlocked = false;
  bool operator==(const BiomesPersistentData&) const = default;
  void Describe(Fields&);
};

class BiomesVisualSettings : public Asset {
public:
  SerializableDictionary<MapParameters::Biome, Ref<Sprite>> Data;
  Ref<BiomesProgressBar> ProgressBarPrefab;
  Ref<Sprite> GetBiomeIcon(MapParameters::Biome) const;  // none, with an error line
  void Describe(Fields&) override;
};

enum class BiomesViewContext { Default, NewUI_V241 };
using BiomesVisualsSettingsDictionary = SerializableDictionary<BiomesViewContext, Ref<BiomesVisualSettings>>;

// Knows at which level of the main list each world opens, and how far the player is from the next one. Levels count from 0.
class BiomesService : public Object, public virtual IService {
public:
  BiomesService(Ptr<LevelsService>, Ptr<BiomesProgressBarPolishConfig>, const BiomesVisualsSettingsDictionary&);
  void Dispose() override;
  int GetLastBiomeUnlockedLevel() const;                                          // -1: none yet
  std::pair<MapParameters::Biome, int> GetNextLevelWithNewBiomeToUnlock() const;  // None and -1: there is none
  // A missing config counts as inactive, which lets IsTutorialActive read ShowTutorial without a
  // null test of its own.
  bool PolishConfigActive() const { return m_polishConfig && m_polishConfig->IsActive; }
  bool IsTutorialActive() const { return PolishConfigActive() && m_polishConfig->ShowTutorial; }
  // Asking changes nothing; CheckTriggerFirstProgressBarTutorial is the call that uses up the
  // showing.
  bool CanShowFirstTutorial() const { return IsTutorialActive() && !m_data.Value()->FirstBiomeSeen; }
  bool CanShowUnlockTutorial() const { return IsTutorialActive() && !m_data.Value()->FirstBiomeUnlocked; }
  bool CheckTriggerFirstProgressBarTutorial();  // true once
  bool CheckTriggerProgressBarUnlocked();       // the same
  Ref<Sprite> GetBiomeProgressBarVisuals(MapParameters::Biome) const;
  // Empty when the dictionary given to the constructor had no entry for the chosen context.
  Ref<BiomesVisualSettings> VisualSettings() const { return m_visualSettings; }
  void DEBUG_ResetFirstBiomeProgressBarTutorial(), DEBUG_ResetFirstBiomeUnlockedProgressBarTutorial();

private:
  void Reset() { m_data.Reset(); }
  void Set(bool BiomesPersistentData::*flag, bool value);
  Ptr<LevelsService> m_levelsService;
  Ptr<BiomesProgressBarPolishConfig> m_polishConfig;
  Ref<BiomesVisualSettings> m_visualSettings;
  // From a world to the index of its first level in the main list. None and Fruits aren't entered,
  // so Fruits isn't announced as a new world.
  OrderedMap<MapParameters::Biome, int> m_unlockedBiomesAtLevel;
  PersistentValue<std::shared_ptr<BiomesPersistentData>> m_data;
};

}  // namespace game
