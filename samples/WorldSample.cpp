#include "samples/WorldSample.h"

#include "game/core/ServiceLocator.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/feel/LUTManager.h"
#include "game/match/GameplayBendyWorldService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/publisher/SceneLoaderAnalytics.h"
#include "game/system/ABTestLoader.h"

namespace samples {

static void Play() {
  game::SceneLoaderAnalytics::SceneLoadRequest("City");
  if (const auto reports = game::SceneLoaderAnalytics::Instance()) reports->CheckSceneLoad("City");
  game::ServiceLocator::Global()->Get<game::SimpleApplicationStateService>()->TryStartGame();
}

void WorldSample::ShowBend() {
  const auto config = game::ABTestLoader::GetRemoteConfig<game::GameplayBendyWorldConfig>();
  config->IsActive = true;
  config->MaxLevelIndex = 1000;
  Play();
}

static void PlayGraded(game::LUTType type) {
  game::ABTestLoader::GetRemoteConfig<game::LUTTypeConfig>()->ActiveLUTType = type;
  Play();
}
void WorldSample::ShowPlain() { PlayGraded(game::LUTType::Neutral); }
void WorldSample::ShowWarm() { PlayGraded(game::LUTType::StylePresetA); }
void WorldSample::ShowOld() { PlayGraded(game::LUTType::StylePresetD); }
void WorldSample::ShowPoster() { PlayGraded(game::LUTType::StylePresetC); }

static void PlayAt(game::QualityLevel level) {
  game::ServiceLocator::Global()->Get<game::IQualityProfileSettingsService>()->SetQualityLevel(level, true, true);
  Play();
}
void WorldSample::ShowVeryLow() { PlayAt(game::QualityLevel::VeryLow); }
void WorldSample::ShowLow() { PlayAt(game::QualityLevel::Low); }
void WorldSample::ShowMedium() { PlayAt(game::QualityLevel::Medium); }
void WorldSample::ShowHigh() { PlayAt(game::QualityLevel::High); }

void WorldSample::Describe(Fields& fields) {
  fields.Operation<&WorldSample::ShowBend>("ShowBend").Operation<&WorldSample::ShowPlain>("ShowPlain");
  fields.Operation<&WorldSample::ShowWarm>("ShowWarm").Operation<&WorldSample::ShowOld>("ShowOld");
  fields.Operation<&WorldSample::ShowPoster>("ShowPoster").Operation<&WorldSample::ShowVeryLow>("ShowVeryLow");
  fields.Operation<&WorldSample::ShowLow>("ShowLow").Operation<&WorldSample::ShowMedium>("ShowMedium");
  fields.Operation<&WorldSample::ShowHigh>("ShowHigh");
}

}  // namespace samples
