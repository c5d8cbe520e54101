/*
 * Picks a quality level for the device and applies it to resolution, physics step, frame length
 * and shaders. The constructor chooses the settings by the id in the optimization config, works
 * out the level and hands it to Begin. SetQualityLevel then applies a level; for resolution and
 * timing, remote values marked reliable replace the table here. FrameRate and CurrentProfileName
 * go by the saved level.
 */
#include "game/feel/EmbeddedQualityProfileSettingsService.h"

#include <algorithm>

#include "engine/Loop.h"
#include "engine/device/Device.h"

namespace game {

// Indexed by the number of the QualityLevel, so the rows must keep the order of that enum, and a
// new level needs a row.
static constexpr struct {
  float step;  // of physics
  int height;  // 0: as the screen has
} OfflineValues[] = {{0.06f, 1280}, {0.047f, 1280}, {0.035f, 1920}, {0.02f, 0}};

EmbeddedQualityProfileSettingsService::EmbeddedQualityProfileSettingsService(Ptr<DebugCanvasProviderService> canvas,
                                                                             Ptr<AddressablesService> addressables,
                                                                             const SettingsById& settings,
                                                                             Ref<QualitySettingsServiceSettings> usual,
                                                                             Ptr<OptimizationConfig> config, NativeResolutionSource source)
    : QualityProfileSettingsService({.canvas = std::move(canvas), .addressables = std::move(addressables), .resolution = source}),
      m_optimizationConfig(std::move(config)) {
  // The parameter was moved from above, so the member is read. An id without settings falls back
  // to the usual ones.
  const Ref<QualitySettingsServiceSettings>* own = settings.Find(m_optimizationConfig->QualitySettingsID);
  m_settings = own ? *own : std::move(usual);
  // m_settings must be set by now, as the calculation reads its profiles.
  Begin(CalculateDefaultQualityLevel(), m_settings->SleepTimeout);
}

QualityLevel EmbeddedQualityProfileSettingsService::CalculateDefaultQualityLevel() const {
  if (!m_settings->AndroidProfiles.Count()) return m_settings->DefaultLevel;
  QualityLevel best = QualityLevel::VeryLow;
  for (const QualityLevel level : {QualityLevel::VeryLow, QualityLevel::Low, QualityLevel::Medium, QualityLevel::High}) {
    const Ref<QualityProfile>* found = m_settings->AndroidProfiles.Find(level);
    if (!found) continue;
    const QualityProfile& profile = **found;
    // A listed card takes this level without the memory and processor test, but only if the loop
    // got this far: the levels below come first.
    if (std::ranges::count(profile.ForcedGpuModels, Device::gpu)) return level;
    // One level too demanding ends the search. With 1000, 2000, 3000 and 6000 MB asked for, a
    // device with 4000 MB and enough processors gets Medium.
    if (Device::memoryMegabytes < profile.MinMemory || Device::processors < profile.MinCpuCores) break;
    best = level;
  }
  return best;
}

void EmbeddedQualityProfileSettingsService::SetQualityLevel(QualityLevel level, bool applyToEngineSettings, bool changedByUser) {
  const Ref<QualityProfile> profile = m_settings->GetProfileForQualityLevel(level);
  // Without this flag the engine's own level stays, while resolution, time steps and shaders still
  // change.
  if (applyToEngineSettings) SetEngineLevel(level, changedByUser);
  SetResolution(level);
  SetTimeSteps(level);
  ShaderSettingsUtils::UpdateShadersGlobalProperties(profile->LightingOn, profile->TransparencyHigh);
  Store(level);
}

void EmbeddedQualityProfileSettingsService::SetResolution(QualityLevel level) const {
  const OptimizationConfig& remote = *m_optimizationConfig;
  int height = OfflineValues[int(level)].height;
  // Reliable remote values replace the table entirely; 0 then means the native size.
  if (remote.ReliableRemoteValues) height = remote.ApplyMaxResolution ? remote.MaxResolutionHeight : 0;
  if (height <= 0) return Screen::SetSize(Native());
  const ScreenSize native = Native();  // the screen may still have a lower level's size
  // The limit only lowers: a screen smaller than it keeps its own height. The width keeps the
  // proportions, so 1080 by 2400 limited to 1280 becomes 576 by 1280.
  height = std::min(height, native.height);
  Screen::SetSize({native.width * height / native.height, height});
}

void EmbeddedQualityProfileSettingsService::SetTimeSteps(QualityLevel level) const {
  const OptimizationConfig& remote = *m_optimizationConfig;
  Loop::SetStep(remote.ReliableRemoteValues ? remote.FixedDeltaTime : OfflineValues[int(level)].step);
  // No step in the table is longer than these 0.06 s.
  Loop::SetLongestFrame(remote.ReliableRemoteValues ? remote.MaximumDeltaTime : 0.06f);
}

int EmbeddedQualityProfileSettingsService::FrameRate(FrameRateMode mode) const {
  const Ref<QualityProfile> profile = m_settings->GetProfileForQualityLevel(QualityProfileSettingsPrefs::SavedQualityLevel());
  return mode == FrameRateMode::AppInMenus ? profile->TargetFrameRateInMenus : profile->TargetFrameRateInCoreGameplay;
}

std::string EmbeddedQualityProfileSettingsService::CurrentProfileName() const {
  if (!QualityProfileSettingsPrefs::HasQualityLevel()) return "(not set)";
  return m_settings->GetProfileForQualityLevel(QualityProfileSettingsPrefs::SavedQualityLevel())->name;
}

}  // namespace game
