#pragma once
#include "game/core/LogChannel.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/MapParameters.h"
#include "game/system/AddressablesService.h"

namespace engine {
class Camera;
}

namespace game {

class HomeUIService;
class LevelsService;
class UIService;
struct IUIScreen;
struct UIArtStyleConfig;

// At the root of a scene that stands behind the home screen.
class NewHomeV235_SceneController : public Component {
public:
  void Show(), Hide();
  void DeleteAllUnsupportedComponents();  // for authors: a home holds nothing that falls, moves or collides
  void Describe(Fields&) override;

private:
  void SetShown(bool);
  Ref<Camera> m_camera;
  Ref<SceneObject> m_sceneRoot;
};

class NewHomeV235_ServiceSettings : public Asset {
public:
  using SceneAssetByBiomeDictionary = SerializableDictionary<MapParameters::Biome, SceneAssetReference>;
  SceneAssetByBiomeDictionary m_sceneAssetByBiome;
  SceneAssetReference m_fallbackSceneAsset, m_playerAttackSceneAsset;
  void Describe(Fields&) override;
};

// Keeps a whole scene behind the home screen, chosen by the world of the next level.
class NewHomeV235_Service : public Object, public virtual IService {
public:
  NewHomeV235_Service(Ref<NewHomeV235_ServiceSettings>, Ptr<UIArtStyleConfig>, Ptr<HomeUIService>, Ptr<UIService>, Ptr<LevelsService>,
                      Ptr<AddressablesService>);
  void Dispose() override;
  bool IsFeatureActive() const;
  Task<> InitHomeSceneIfNeededAsync(Token);
  Task<> SetupForLevelAsync(int level, Token);
  static const LogChannel Log;

private:
  Task<> LoadScene(SceneAssetReference, Token);
  Task<> ClearCurrentScene();
  void OnScreenOpened(Ref<IUIScreen>);
  void OnScreenClosed(Ref<IUIScreen>);
  Ref<NewHomeV235_ServiceSettings> m_settings;
  Ptr<UIArtStyleConfig> m_artStyle;
  Ptr<HomeUIService> m_home;
  Ptr<UIService> m_ui;
  Ptr<LevelsService> m_levels;
  Ptr<AddressablesService> m_addressables;
  Ref<NewHomeV235_SceneController> m_controller;
  SceneAssetReference m_loaded;
};

}  // namespace game
