/*
 * Holds the data of maps and two ways to draw one at random: by index from InGameMapSettingsList,
 * or by weight from RandomMapWeighter, where a validator set beforehand narrows the choice.
 */
#include "game/levels/MapParameters.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/render/Sprite.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/IQualityProfileSettingsService.h"

namespace game {

std::string MapParameters::MapId() const { return m_sceneAssetReference.SceneName(); }

// Case is ignored. Without a scene the answer is false, even for an empty name.
bool MapParameters::HasGameScene(const std::string& sceneName) const { return !MapId().empty() && ToLower(MapId()) == ToLower(sceneName); }

std::string MapParameters::PerformanceLocationSuffix() const {
  const auto quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>();
  return quality ? Format("{0}_{1}", MapId(), quality->GetQualityLevel()) : MapId();
}

void InGameMapSettingsList::Describe(Fields& fields) { fields(NAMED(_maps)); }

Ref<MapParameters> InGameMapSettingsList::GetMap(int index) const {
  return index >= 0 && index < int(_maps.size()) ? _maps[index] : Ref<MapParameters>();
}

// An empty list gives none, because GetMap then turns down every index.
Ref<MapParameters> InGameMapSettingsList::GetRandom() const { return GetMap(Random::Range(0, int(_maps.size()))); }

void RandomMapWeighter::Describe(Fields& fields) { fields(NAMED(m_MapWeights)); }

std::vector<RandomMapEntry> RandomMapWeighter::GetValidMaps() const {
  std::vector<RandomMapEntry> valid;
  // Without a validator, having a map is enough.
  for (const RandomMapEntry& entry : m_MapWeights)
    if (entry.m_Map && (!m_MapValidator || m_MapValidator(entry.m_Map->MapId()))) valid.push_back(entry);
  return valid;
}

Ref<MapParameters> RandomMapWeighter::GetRandom() const {
  const std::vector<RandomMapEntry> valid = GetValidMaps();
  float sum = 0;
  for (const RandomMapEntry& entry : valid) sum += entry.m_Weight;
  float left = Random::Range(0.f, sum);
  // Walks along the weights until the drawn number is used up. With weights 1 and 3 and a draw of
  // 2.5, the first leaves 1.5 and the second -1.5, so the second map is chosen.
  for (const RandomMapEntry& entry : valid)
    if ((left -= entry.m_Weight) <= 0) return entry.m_Map;
  // Rounding can leave a little over after the last entry, which is then the answer.
  return valid.empty() ? Ref<MapParameters>() : valid.back().m_Map;
}

void MapParameters::Describe(Fields& fields) {
  fields(NAMED(m_biome))(NAMED(_atmosphereId))(NAMED(m_sceneAssetReference))(NAMED(m_preview))(NAMED(InitialXPos));
}

void MapParametersConfig::Describe(Fields& fields) { fields(NAMED(_mapsV1)); }

void RandomMapEntry::Describe(Fields& fields) { fields(NAMED(m_Map))(NAMED(m_Weight)); }

}  // namespace game
