#include "game/app/App.h"

#include "engine/base/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/ui/Localization.h"
#include "game/core/Ledger.h"
#include "game/devtools/PhysicsSettingsPrefs.h"
#include "game/feel/QualityProfile.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelsService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/system/FeatureManager.h"
#include "game/system/ShellConfigs.h"

namespace game {

void App::OnInitialize() {
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Init);
  GameData::IncrementSessionCount();
  Input::multiTouch = false;
  Application::focusChanged.Add(this, &App::OnApplicationFocus);
}

void App::OnApplicationFocus(bool hasFocus) {
  HasFocus = hasFocus;
  Brindle::TrackCustomEvent("has_focus_changed", {{"has_focus", hasFocus}});
  if (!hasFocus) Ledger::SaveChanges();
}

void App::OnApplicationQuitting() { Ledger::SaveChanges(); }

void App::InitializeConfigAndServiceDependencies() {
  PhysicsSettingsPrefs::ApplyOverridePhysicsSettingsIfEnabled();
  QualityProfileSettingsPrefs::ApplyTimestepOverrideIfEnabled();
  const std::vector<std::string>& languages = ABTestLoader::GetRemoteConfig<LocalizationRemoteConfig>()->EnabledLanguages;
  if (std::find(languages.begin(), languages.end(), Localization::Language()) == languages.end())
    Localization::SetLanguage(Localization::defaultLanguage);
  if (const Ref<GameModeManager> modes = GameModeManager::Instance())  // a special mode is played for its offer, once
    modes->SetLastMode(FeatureManager::Config.RVForSpecialMode ? "Timer" : PlayerData::Instance()->LastMode);
  GameData::LevelsService()->UpdateCurrentStage();
  AnalyticsController::UpdateStageProgressionAnalyticsContext();
  GameData::IncrementSessionCountToday();
}

}  // namespace game
