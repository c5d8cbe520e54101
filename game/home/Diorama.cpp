/*
 * Picks the model that stands for a map and places it in the scene. DioramaService holds one
 * active group of settings, Default at first and possibly another after Process, and looks up a
 * prefab by biome, with the joker taking precedence. DioramaPreviewer asks the service for that
 * prefab and keeps a single instance of it under its container.
 */
#include "game/home/Diorama.h"

#include <algorithm>

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelConfig.h"
#include "game/match/StageProgressionController.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/UIAnimator.h"

namespace game {

void DioramaServiceSettings::Describe(Fields& f) {
  f(NAMED(DioramasVisuals))(NAMED(JokerDioramaPrefab))(NAMED(ShowJokerOnPlayerAttackInSagaMap))(NAMED(m_jokerBiomes));
}

// Without a controller or a current level the answer is no.
static bool IsAttackLevel() {
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  const Ref<LevelConfig> level = stages ? stages->CurrentLevel() : Ref<LevelConfig>();
  return level && level->IsAttackLevel();
}

bool DioramaServiceSettings::IsJokerBiome(MapParameters::Biome biome, MapPreviewType type) const {
  const std::string* own = DioramasVisuals.Find(biome);
  // One of three things is enough: an attack level shown on the saga map with the option on, a
  // biome whose own model is the joker's, or a biome in the joker list.
  return (type == MapPreviewType::SagaMap && ShowJokerOnPlayerAttackInSagaMap && IsAttackLevel()) || (own && *own == JokerDioramaPrefab) ||
         std::find(m_jokerBiomes.begin(), m_jokerBiomes.end(), biome) != m_jokerBiomes.end();
}

DioramaService::DioramaService(Ref<DioramaVisualsSettings> settings) : m_allSettings(std::move(settings)) {
  Choose(DioramaViewContext::Default);
}

void DioramaService::Choose(DioramaViewContext context) {
  // A context without an entry leaves the present settings in place. Default itself needs an
  // entry, since GetDioramaPrefabForMap uses m_settings without a check.
  if (const Ref<DioramaServiceSettings>* settings = m_allSettings->Settings.Find(context)) m_settings = *settings;
}

void DioramaService::Process() {
  const auto map = ABTestLoader::GetRemoteConfig<SagaMapConfig>();
  if (map && map->Active && map->ShowNewPlayerAttackAndFruitDioramas) Choose(DioramaViewContext::NewUI_V241);
}

Ref<SceneObject> DioramaService::GetDioramaPrefabForMap(const MapParameters& map, MapPreviewType type) const {
  // Tested first, so a biome in the joker list gets the joker even if it has a model of its own.
  if (m_settings->IsJokerBiome(map.m_biome, type)) return Assets::Load<SceneObject>(m_settings->JokerDioramaPrefab);
  if (const std::string* own = m_settings->DioramasVisuals.Find(map.m_biome)) return Assets::Load<SceneObject>(*own);
  LogChannels::Diorama.LogError("Diorama item for map <b>" + map.MapId() + "</b> has no prefab assigned.");
  return {};
}

void DioramaPreviewer::Describe(Fields& f) { f(NAMED(m_container))(NAMED(m_animator)); }

Ref<SceneObject> DioramaPreviewer::InstantiateDioramaPreview(const Ref<MapParameters>& map, MapPreviewType type) {
  const auto service = ServiceLocator::FindGlobal<DioramaService>();
  const Ref<SceneObject> model = service && map ? service->GetDioramaPrefabForMap(*map, type) : Ref<SceneObject>();
  if (!model) {
    LogChannels::Diorama.LogError("No diorama prefab found for map id: " + (map ? map->MapId() : std::string()));
    return {};
  }
  // Compared by prefab, not by map: going between two maps that share a model keeps the same
  // instance.
  if (m_preview && m_previewPrefab == model) return m_preview;
  if (m_preview) Destroy(m_preview);
  // Remembered along with the instance, since the next call compares against it.
  m_previewPrefab = model;
  return m_preview = Instantiate(model, {.parent = m_container});
}

void DioramaPreviewer::Show() { m_animator ? m_animator->Show() : object->SetActive(true); }
void DioramaPreviewer::Hide() { m_animator ? m_animator->Hide() : object->SetActive(false); }

void DioramaVisualsSettings::Describe(Fields& f) { f(NAMED(Settings)); }

}  // namespace game
