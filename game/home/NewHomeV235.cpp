/*
 * Keeps one additively loaded scene behind the home screen and swaps it when the level calls for
 * another. The service picks a scene reference from the level's config, unloads the old scene,
 * loads the new one and finds the controller in it. After that, opening and closing the home
 * screen shows and hides the scene through that controller. m_loaded and m_controller hold the
 * current state, and both are cleared before an unload begins. The controller also offers authors
 * an operation that strips physics and movement from the scene.
 */
#include "game/home/NewHomeV235.h"

#include "engine/base/Wait.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/home/HomeUIService.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/map/Map.h"
#include "game/map/MovableAnimation.h"
#include "game/system/SceneCamerasService.h"
#include "game/ui/UIService.h"
#include "game/ui/UiConfigs.h"

namespace game {

// Declared only, since it serves here just as a type to name the screen by.
class HomeScreen;

const LogChannel NewHomeV235_Service::Log{"NewHome", "#FF4500"};

NewHomeV235_Service::NewHomeV235_Service(Ref<NewHomeV235_ServiceSettings> settings, Ptr<UIArtStyleConfig> artStyle, Ptr<HomeUIService> home,
                                         Ptr<UIService> ui, Ptr<LevelsService> levels, Ptr<AddressablesService> addressables)
    : m_settings(settings), m_artStyle(artStyle), m_home(home), m_ui(ui), m_levels(levels), m_addressables(addressables) {}

void NewHomeV235_Service::Dispose() {
  // Dispose cannot wait, so the unload is started and left to run.
  Start(ClearCurrentScene());
  m_ui->ScreenOpened.RemoveAll(this);
  m_ui->ScreenClosed.RemoveAll(this);
}

bool NewHomeV235_Service::IsFeatureActive() const { return m_artStyle && m_artStyle->HomeScreenV235; }

Task<> NewHomeV235_Service::InitHomeSceneIfNeededAsync(Token token) {
  if (!IsFeatureActive()) co_return;
  try {
    co_await SetupForLevelAsync(m_levels->CurrentLevelIndex(), token);
  } catch (const Cancelled&) {
    // A cancellation that gets this far goes on to the caller, and the listeners are not added.
    // Other errors are only logged, so the home screen still works and a later level can bring its
    // scene.
    throw;
  } catch (const std::exception& error) {
    Log.LogWarning(std::string("Home stands without its scene: ") + error.what());
  }
  // Added after the first load. A home screen that opened in the meantime is caught by the check
  // in LoadScene.
  m_ui->ScreenOpened.Add(this, &NewHomeV235_Service::OnScreenOpened);
  m_ui->ScreenClosed.Add(this, &NewHomeV235_Service::OnScreenClosed);
}

Task<> NewHomeV235_Service::SetupForLevelAsync(int level, Token token) {
  if (!IsFeatureActive()) co_return;
  const Ref<LevelConfig> config = m_levels->GetLevelData(level);
  // The fallback stands unless something better is found. An attack level wins over its biome; a
  // biome without an entry keeps the fallback, but its own name still appears in the log.
  SceneAssetReference scene = m_settings->m_fallbackSceneAsset;
  std::string name = "None";
  if (config && config->IsAttackLevel()) {
    scene = m_settings->m_playerAttackSceneAsset;
    name = "PlayerAttack";
  } else if (config && config->MapParameters()) {
    const MapParameters::Biome biome = config->MapParameters()->m_biome;
    if (const SceneAssetReference* found = m_settings->m_sceneAssetByBiome.Find(biome)) scene = *found;
    name = EnumName(biome);
  }
  // Two levels in a row with the same scene keep it loaded, without a reload. This also ends the
  // call quietly when nothing is loaded and nothing is configured.
  if (scene == m_loaded) co_return;
  if (scene) {
    // Quietly yields true for a cancelled task, so a cancelled load ends here as a warning and
    // does not reach the caller.
    if (co_await Quietly(LoadScene(scene, token))) Log.LogWarning("Loading new scene for biome " + name + " was canceled.");
    co_return;
  }
  Log.LogWarning("No scene address configured for biome " + name + ", clearing current scene");
  if (co_await Quietly(ClearCurrentScene())) Log.LogWarning("Clearing current scene was canceled.");
}

Task<> NewHomeV235_Service::LoadScene(SceneAssetReference reference, Token token) {
  // The old scene goes first, so the two do not stand loaded together. A cancelled unload is
  // logged and loading continues.
  if (co_await Quietly(ClearCurrentScene())) Log.LogWarning("Loading new scene canceled while unloading current scene.");
  const Ref<Scene> scene = co_await m_addressables->LoadSceneAsync(reference.SceneAddressableKey, OpenMode::Additive, token);
  if (!scene) co_return Log.LogWarning("Loading scene " + reference.SceneAddressableKey + " was canceled.");
  // Recorded only once the scene has arrived. After a failed load it stays empty, so the next
  // request for the same scene tries again instead of returning early.
  m_loaded = reference;
  Scenes::SetActive(scene);
  m_controller = scene->Get<NewHomeV235_SceneController>(true);
  if (!m_controller) co_return;
  // The home screen may have opened before the controller existed, in which case OnScreenOpened
  // had nothing to show.
  if (m_ui->IsScreenOpen<HomeScreen>()) m_controller->Show();
  // The ordinary background gives way only to a scene with a controller; the return above leaves
  // it alone otherwise.
  if (m_home->ScreenBackground) m_home->ScreenBackground->SetActive(false);
}

Task<> NewHomeV235_Service::ClearCurrentScene() {
  // Dropped before the first wait, so screen events during the unload do not reach a scene that is
  // going away.
  m_controller = nullptr;
  if (!m_loaded) co_return;
  // Emptying the reference before waiting means a second call meanwhile finds nothing to unload. A
  // failed unload is logged, but the scene still counts as gone.
  const std::string address = std::exchange(m_loaded, {}).SceneAddressableKey;
  if (!co_await m_addressables->UnloadSceneAsync(address)) Log.LogWarning("Failed to unload scene: " + address);
}

void NewHomeV235_Service::OnScreenOpened(Ref<IUIScreen> screen) {
  // Every screen reports here, so the id is compared with the type name of the home screen.
  if (m_controller && screen->ScreenId() == TypeOf<HomeScreen>().name) m_controller->Show();
}
void NewHomeV235_Service::OnScreenClosed(Ref<IUIScreen> screen) {
  if (m_controller && screen->ScreenId() == TypeOf<HomeScreen>().name) m_controller->Hide();
}

// ---- The scene's own part

void NewHomeV235_SceneController::Show() { SetShown(true); }
void NewHomeV235_SceneController::Hide() { SetShown(false); }

void NewHomeV235_SceneController::SetShown(bool shown) {
  Ptr<SceneCamerasService> cameras;
  // Where a camera service exists, the switch goes through it; otherwise the camera is enabled or
  // disabled directly.
  if (ServiceLocator::TryGetSceneService(cameras))
    cameras->SetActiveCamera(m_camera, shown);
  else
    m_camera->SetEnabled(shown);
  m_sceneRoot->SetActive(shown);
}

void NewHomeV235_SceneController::DeleteAllUnsupportedComponents() {
  std::string deleted;
  const auto remove = [&]<class T>(const std::vector<Ref<T>>& components) {
    for (const Ref<T>& component : components) {
      std::string path = component->object->name;
      // Builds a path for the log by walking up to the scene root, which is itself left out: a
      // Collider on Tree under Island is listed as "Island/Tree.Collider". This comes before
      // Destroy, while the component can still be read.
      for (Ref<Transform> above = component->transform->Parent(); above && above->object != m_sceneRoot; above = above->Parent())
        path = above->object->name + "/" + path;
      deleted += path + "." + TypeOf<T>().name + "\n";
      Destroy(component);
    }
  };
  // The argument is a list gathered beforehand, so destroying components does not disturb the loop
  // over them.
  remove(m_sceneRoot->GetAllBelow<FallingObjectBehaviour>(true));
  remove(m_sceneRoot->GetAllBelow<MovableAnimation>(true));
  remove(m_sceneRoot->GetAllBelow<RigidBody>(true));
  remove(m_sceneRoot->GetAllBelow<Collider>(true));
  remove(m_sceneRoot->GetAllBelow<Map>(true));
  NewHomeV235_Service::Log.LogDebug(deleted.empty() ? "No unsupported components were found."
                                                    : "The following unsupported components were deleted:\n" + deleted);
}

void NewHomeV235_SceneController::Describe(Fields& f) {
  f(NAMED(m_camera))(NAMED(m_sceneRoot))
      .Operation<&NewHomeV235_SceneController::DeleteAllUnsupportedComponents>("DeleteAllUnsupportedComponents");
}

void NewHomeV235_ServiceSettings::Describe(Fields& f) {
  f(NAMED(m_sceneAssetByBiome))(NAMED(m_fallbackSceneAsset))(NAMED(m_playerAttackSceneAsset));
}

}  // namespace game
