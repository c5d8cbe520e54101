#pragma once
#include <functional>

#include "game/app/GlobalServicesInstaller.h"
#include "sdk/Settings.h"

namespace game {

class LoadingCanvas;
class VersionSetter;

enum class StartupSequenceStep {
  None = 0,
  BrindleRequestStarted = 100,
  LoadingConfigs = 200,
  AuthenticatePlayerInGameKit = 250,
  SendDeviceResolutionValues = 275,
  InstallBrindleDependentServices = 300,
  GameDataInitialize = 400,
  AppSingletonInitializeDependencies = 500,
  SetupAdditionalAssets = 600,
  LocalNotificationsRequested = 800,
  InitializeAdUserId = 900,
  FacebookValueOptimizationCampaignManagerInit = 1100,
  BrindleInitFinished = 1200,
  ABTestScreenAssets = 1300,
  PreloadScreens = 1400,
  LoadScene = 1500
};

}  // namespace game

template <> struct engine::EnumRange<game::StartupSequenceStep> {
  static constexpr int First = 0, Last = 1500;
};

namespace game {

// Where a platform has a sign-in of its own for games, it belongs here. This one has none.
struct GameKitAuthenticationService {
  void AuthenticatePlayer() {}
};

// The start of the game, step by step, behind the first picture. A step that fails is reported, and the next one comes.
class PreloadManager : public Component {
public:
  static inline std::string sceneToOpen;  // in place of the first one; empty: none
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnBrindleInitFinished(sdk::BrindleInitCallbackResult);
  void UpdateStartupSequenceStep(StartupSequenceStep);
  void ExecuteStartupSequenceStep(StartupSequenceStep, const std::function<void()>& action);
  void SendDeviceResolutions();
  void SolveInitializationBrindleDependencies();
  void ExecutePreprocessors();
  Task<> LoadNextScene();
  static void ReportInitException(std::exception_ptr);
  Ref<GlobalServicesInstaller> m_installer;
  Ref<LoadingCanvas> m_loadingCanvas;
  Ref<VersionSetter> m_versionSetter;
  GameKitAuthenticationService m_gameKitAuthService;
  double m_initialStepTime = 0;
};

}  // namespace game
