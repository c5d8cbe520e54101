#pragma once
#include "game/system/AddressablesService.h"

namespace game {

class GameServicesInstaller;

// Makes what each match needs before its scene comes: the scene's services and the object of the game mode. It outlives the scenes.
class GameLoaderManager : public Component {
public:
  Task<> CacheAddressables();                // loads both templates, unless they are there
  Task<> SetupAsync(std::string sceneName);  // before that scene is loaded
  void Dispose(bool unloadAddressables);     // of the scene that goes; false keeps the templates for the next match
  void UnloadCachedAddressables();
  void Describe(Fields&) override;

private:
  struct Cached {  // a loaded template, and its copy in the match
    std::string address;
    Ref<SceneObject> original, copy;
  };
  Task<> Load(Cached&, std::string address);
  void Unload(Cached&);
  void MakeCopy(Cached&);
  static std::string GameModeAddress();
  AddressablesService& Addressables();
  AssetReference m_gameServicesInstallerReference;
  Ptr<AddressablesService> m_addressablesService;
  Cached m_installer, m_gameMode;
};

enum class SceneObjectType { None, OutOfBoundsDarkOverlay, BottomCollider };

// Tells the match about one of the map's objects.
class RegisterSceneObject : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  SceneObjectType m_sceneObjectType = SceneObjectType::None;
};

}  // namespace game
