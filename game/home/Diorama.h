#pragma once
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/MapParameters.h"

namespace game {

class UIAnimator;

enum class DioramaViewContext { Default, NewUI_V241 };
enum class MapPreviewType { SagaMap, PlayerAttackPregamePopup };

// The islands that stand for the worlds. The joker stands for any other place. Their files are read once they are shown.
class DioramaServiceSettings : public Asset {
public:
  SerializableDictionary<MapParameters::Biome, std::string> DioramasVisuals;
  std::string JokerDioramaPrefab;
  bool ShowJokerOnPlayerAttackInSagaMap = false;
  bool IsJokerBiome(MapParameters::Biome, MapPreviewType) const;
  void Describe(Fields&) override;

private:
  std::vector<MapParameters::Biome> m_jokerBiomes{MapParameters::Biome::None};
};

class DioramaVisualsSettings : public Asset {
public:
  SerializableDictionary<DioramaViewContext, Ref<DioramaServiceSettings>> Settings;
  void Describe(Fields&) override;
};

class DioramaService : public Object, public virtual IService {
public:
  explicit DioramaService(Ref<DioramaVisualsSettings>);
  void Process();  // once remote configuration is there
  void Dispose() override {}
  Ref<SceneObject> GetDioramaPrefabForMap(const MapParameters&, MapPreviewType) const;  // none: it has no model, which is told

private:
  void Choose(DioramaViewContext);
  Ref<DioramaVisualsSettings> m_allSettings;
  Ref<DioramaServiceSettings> m_settings;
};

// A place for the island of one map.
class DioramaPreviewer : public Component {
public:
  Ref<SceneObject> InstantiateDioramaPreview(const Ref<MapParameters>&, MapPreviewType);  // none: the present one stays
  void Show(), Hide();
  void Describe(Fields&) override;

private:
  Ref<Transform> m_container;
  Ref<UIAnimator> m_animator;
  Ref<SceneObject> m_preview, m_previewPrefab;
};

}  // namespace game
