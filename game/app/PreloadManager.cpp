/*
 * Runs the start of the game from the first frame to the first scene. OnCreated installs the
 * services that need no configuration and subscribes to Brindle; OnStarted sets the zero of the
 * timing; the callback then carries out the remaining steps in a fixed order. Each step updates
 * the version line and the bar, and an exception in one is reported without stopping the next. The
 * last step starts a task that opens the scene, or shows a failure on the loading canvas.
 */
#include "game/app/PreloadManager.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "engine/device/Screen.h"
#include "engine/scene/ContentFile.h"
#include "game/app/ABTestUIScreenAssetSelector.h"
#include "game/app/App.h"
#include "game/app/LoadingCanvas.h"
#include "game/app/PreloadAdditionalAssetsLoader.h"
#include "game/core/FilterLogsManager.h"
#include "game/core/LogChannels.h"
#include "game/devtools/DebugCanvasProviderService.h"
#include "game/economy/InventoryPreprocessor.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/MissedRewards.h"
#include "game/economy/SkinsManager.h"
#include "game/home/Diorama.h"
#include "game/match/MatchBooking.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/meta/BoostersService.h"
#include "game/publisher/FacebookValueOptimizationCampaignManager.h"
#include "game/publisher/KavroSdk.h"
#include "game/publisher/LocalNotificationManager.h"
#include "game/system/Brindle.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIScreenPreloaderService.h"
#include "game/ui/UIService.h"
#include "sdk/AnalyticsStorageHelper.h"
#include "sdk/BrindleBehaviour.h"

namespace game {

static void Tell(const std::string& line) { LogChannels::Debug.LogTimedDebug("PreloadManager: " + line); }

void PreloadManager::OnCreated() {
  FilterLogsManager::Instance()->FilterLogs();
  // The container has to exist before anything is added to it, and the first wave has to be in it
  // before the Brindle callback can add the second.
  m_installer->Init();
  m_installer->InstallCoreServices();
  sdk::BrindleBehaviour::mediationStarting.Add(this, &KavroSdk::OnMediationStarting);
  Brindle::SubscribeOnInitFinishedEvent({this, &PreloadManager::OnBrindleInitFinished});
}

void PreloadManager::Describe(Fields& fields) { fields(NAMED(m_installer))(NAMED(m_loadingCanvas))(NAMED(m_versionSetter)); }

void PreloadManager::OnStarted() {
  // Zero of the milliseconds on the version line, so it has to be set before the first update of a
  // step below.
  m_initialStepTime = Time::Real();
  // Addressables may be absent if the first wave didn't get that far; the preprocessor is then
  // left out, and the start goes on.
  if (const Ptr<AddressablesService> assets = ServiceLocator::FindGlobal<AddressablesService>())
    DevelopmentBuildsPreprocessor(ServiceLocator::Global()->Get<DebugCanvasProviderService>(), assets).Process();
  Tell("Start development builds preprocessed");
  UpdateStartupSequenceStep(StartupSequenceStep::BrindleRequestStarted);
}

// Takes the same pair of object and method that was subscribed, so that no callback reaches a
// destroyed manager.
void PreloadManager::OnDestroyed() { Brindle::UnSubscribeOnInitFinishedEvent({this, &PreloadManager::OnBrindleInitFinished}); }

// The result goes unread, so the sequence is the same whatever it says. Order matters: configs are
// loaded before the services that read them, the services are complete before App and the
// preprocessors use them, and the scene comes last.
void PreloadManager::OnBrindleInitFinished(sdk::BrindleInitCallbackResult) {
  using enum StartupSequenceStep;
  Tell("OnBrindleInitFinished");
  ExecuteStartupSequenceStep(LoadingConfigs, [] { ABTestLoader::LoadAllConfigs(); });
  ExecuteStartupSequenceStep(AuthenticatePlayerInGameKit, [this] { m_gameKitAuthService.AuthenticatePlayer(); });
  ExecuteStartupSequenceStep(SendDeviceResolutionValues, [this] { SendDeviceResolutions(); });
  // The clouds, the screen preloader and the application state are made here; the last steps can't
  // work without them.
  ExecuteStartupSequenceStep(InstallBrindleDependentServices, [this] { m_installer->InstallBrindleDependantServices(); });
  // Separate from the step before, because these services need GameData, and a failure in either
  // is reported by itself.
  ExecuteStartupSequenceStep(GameDataInitialize, [this] { m_installer->InstallPersistenceDependantServices(); });
  ExecuteStartupSequenceStep(AppSingletonInitializeDependencies, [] { App::Instance()->InitializeConfigAndServiceDependencies(); });
  ExecuteStartupSequenceStep(SetupAdditionalAssets, [] {
    Tell("SetupPreloadAdditionalAssets");
    PreloadAdditionalAssetsLoader::Setup();
    Tell("SetupPreloadAdditionalAssets m_preloadAdditionalAssetsLoader Setup done");
  });
  // Shares its step with the one above, so the bar stands still here. It has to follow both waves:
  // the preprocessors ask for lives, energy, boosters and dioramas.
  ExecuteStartupSequenceStep(SetupAdditionalAssets, [this] { ExecutePreprocessors(); });
  ExecuteStartupSequenceStep(LocalNotificationsRequested, [] {
    // There may be no manager, in which case nothing is asked for. The request runs as a task of
    // its own, and the start doesn't wait for the player's answer.
    if (const Ref<LocalNotificationManager> notifications = LocalNotificationManager::Instance())
      Start(notifications->RequestPermissionAndSchedule(false));
  });
  ExecuteStartupSequenceStep(InitializeAdUserId, [] { Brindle::SetAdsUserId(sdk::AnalyticsStorageHelper::GetUserId()); });
  ExecuteStartupSequenceStep(FacebookValueOptimizationCampaignManagerInit,
                             [] { FacebookValueOptimizationCampaignManager::Instance().Init(); });
  ExecuteStartupSequenceStep(BrindleInitFinished, [this] { SolveInitializationBrindleDependencies(); });
  // Has to come before PreloadScreens, or the screens that are about to be replaced would be
  // preloaded.
  ExecuteStartupSequenceStep(ABTestScreenAssets, [] {
    if (const auto selector = FindFirst<ABTestUIScreenAssetSelector>())
      selector->ReplaceScreenAssetsIfNeeded(*ServiceLocator::Global()->Get<UIService>());
  });
  ExecuteStartupSequenceStep(PreloadScreens, [] { Start(ServiceLocator::Global()->Get<UIScreenPreloaderService>()->PreloadScreens()); });
  // Start returns before the scene is open. An exception after the first wait can't reach the
  // handler of this step, so LoadNextScene has one of its own.
  ExecuteStartupSequenceStep(LoadScene, [this] { Start(LoadNextScene()); });
}

// The display is updated inside the try as well, so trouble there is reported too, but the action
// is then skipped. As the sequence goes on after a failure, a later step can't take for granted
// that an earlier one succeeded.
void PreloadManager::ExecuteStartupSequenceStep(StartupSequenceStep step, const std::function<void()>& action) {
  try {
    UpdateStartupSequenceStep(step);
    action();
  } catch (...) {
    ReportInitException(std::current_exception());
  }
}

void PreloadManager::UpdateStartupSequenceStep(StartupSequenceStep step) {
  Tell("UpdateStartupSequenceStep: " + EnumName(step));
  m_versionSetter->UpdateVersionCode(int(step), float(Time::Real() - m_initialStepTime));
  // LoadScene is the measure of the whole: its own step gives 1, shown as 100%. It therefore has
  // to keep the highest number in the enum; if it were 20, step 5 would show 25%.
  m_loadingCanvas->ShowProgress(float(step) / float(StartupSequenceStep::LoadScene));
}

void PreloadManager::SendDeviceResolutions() {
  auto text = [](ScreenSize size) { return Format("{0}x{1}", size.width, size.height); };
  // Sizes are sent as text such as "1080x1920". An empty list of sizes sends the word "null", as
  // back() may not be called on it.
  Brindle::TrackCustomEventWithContext("device_resolutions",
                                       {{"screen_values", text(Screen::Size())},
                                        {"last_screen_resolution", Screen::sizes.empty() ? "null" : text(Screen::sizes.back())},
                                        {"display_system_resolution", text(Screen::systemSize)},
                                        {"display_rendering_resolution", text(Screen::renderingSize)}});
}

// Brings what is stored up to date before any scene uses it.
void PreloadManager::ExecutePreprocessors() {
  Tell("ExecutePreprocessors");
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  // Gives each piece of work its own Guard and name, so a problem can be told from those of its
  // neighbours. The configs and services are fetched inside the work, under that Guard.
  const auto process = [](const char* what, const std::function<void()>& work) {
    Guard(what, work);
    Tell(std::string("ExecutePreprocessors ") + what + " preprocessed");
  };
  process("looks of resources", [&] { services->Get<ResourceViewFactory>()->Process(); });
  // Fills in the starting resources before refillable resources, lives and energy are processed,
  // which all work with the inventory.
  process("inventory", [&] {
    InventoryPreprocessor(services->Get<InventoryService>(), ABTestLoader::GetRemoteConfig<InventoryInitialResourcesConfig>()).Process();
  });
  process("refillable resources", [&] { RefillableResourcesPreprocessor(services->Get<RefillableResourceService>()).Process(); });
  process("lives system", [&] { services->Get<LivesSystemService>()->Process(); });
  process("energy system", [&] { services->Get<EnergySystemService>()->Process(); });
  // Called on the class itself, after the inventory and the resources built on it have been
  // brought up to date.
  process("a match that never began", [] { SimpleApplicationStateService::GiveBackAfterKill(); });
  process("boosters service", [&] { services->Get<BoostersService>()->Process(); });
  process("DioramaService", [&] { services->Get<DioramaService>()->Process(); });
}

// What stands in the scenes and waited for remote configuration.
void PreloadManager::SolveInitializationBrindleDependencies() {
  // Stores the picture for the next start; the one on screen now was chosen before. Both this and
  // the skins may be missing from the scene.
  if (const auto splash = FindFirst<NewSplashScreensABTestController>()) splash->InitBrindle();
  if (const Ref<SkinsManager> skins = SkinsManager::Instance()) skins->InitBrindle();
  // Processed here, before the kept win is booked and well before the first scene opens.
  ServiceLocator::Global()->Get<MissedRewards>()->Process();
  MatchBooking::BookKeptWin();
}

// Without one of these, nobody could play for long.
static std::string FindDamagedFile() {
  // A file counts as damaged when its top level isn't an object. Only the first such file is
  // named, with the ending added for display: "ui/UIRoot" is returned as "ui/UIRoot.json".
  for (const char* file : {"ui/UIRoot", "app/Survivors", "home/HomeScreen", "scenes/Home"})
    if (!Content::ReadJson(file).is_object()) return std::string(file) + ".json";
  return "";
}

Task<> PreloadManager::LoadNextScene() {
  Tell("LoadNextScene preconditions completed");
  const std::string damaged = FindDamagedFile();
  // Ends before anything is opened: the failure stays on the canvas, and no exception is reported.
  if (!damaged.empty()) co_return m_loadingCanvas->ShowFailure(damaged);
  try {
    // Without a given scene the loader decides between match and home; otherwise it opens the one
    // that was asked for.
    co_await (sceneToOpen.empty() ? PreloadAdditionalAssetsLoader::LoadScene() : PreloadAdditionalAssetsLoader::LoadScene(sceneToOpen));
    Tell("OnPreloadCompleted");
  } catch (...) {
    ReportInitException(std::current_exception());
    // Opening a scene can destroy this object while the task waits, and its canvas may no longer
    // be touched then. The report above needs no member, so it is sent in either case.
    if (!IsAlive()) co_return;
    m_loadingCanvas->ShowFailure("");
    // The loader closes the clouds before it opens a scene, so they may be covering the failure
    // text. They may also be missing altogether if the second wave failed.
    const Ptr<IUITransitionService> clouds = ServiceLocator::FindGlobal<IUITransitionService>();
    if (clouds && clouds->IsShown()) clouds->Hide({}, TransitionReason::Unknown);
  }
}

void PreloadManager::ReportInitException(std::exception_ptr exception) {
  std::string message = "unknown";
  std::string trace;
  try {
    // Thrown once more because the type of a stored exception can only be told by catching it.
    std::rethrow_exception(exception);
  } catch (const Error& error) {
    message = error.what();
    trace = error.Trace();
  } catch (const std::exception& error) {
    message = error.what();
  } catch (...) {
  }
  Report(exception, "the start of the game");
  Brindle::TrackCustomEventWithContext("BrindleInit_Exception", {{"exception", message}, {"stacktrace", trace}});
}

}  // namespace game
