/*
 * Applies the quality levels that remote configuration describes. The constructor starts from the
 * selector's level; SetQualityLevel then finds the first profile of the asked level and sets
 * resolution, shader keywords and time steps from it. Frame rates are read from the selected
 * profile, or from the first one while none is selected.
 */
#include "game/feel/OrvaneQualityProfileSettingsService.h"

#include <algorithm>

#include "engine/Loop.h"
#include "engine/base/Format.h"
#include "game/core/LogChannels.h"

namespace game {

using Prefs = QualityProfileSettingsPrefs;

OrvaneQualityProfileSettingsService::OrvaneQualityProfileSettingsService(std::vector<Ptr<QualityProfileConfig>> profiles,
                                                                         Ptr<QualityProfileSelectorConfig> selector,
                                                                         Ptr<DebugCanvasProviderService> canvas,
                                                                         Ptr<AddressablesService> addressables,
                                                                         NativeResolutionSource source)
    : QualityProfileSettingsService({.canvas = std::move(canvas), .addressables = std::move(addressables), .resolution = source}),
      m_qualityProfileConfigs(std::move(profiles)),
      m_qualityProfileSelectorConfig(std::move(selector)) {
  // The list must never be empty, since the lines below and Profile() read its first element.
  if (m_qualityProfileConfigs.empty()) m_qualityProfileConfigs.push_back(Make<QualityProfileConfig>());  // its usual values
  LogChannels::Tech.LogDebug(Format("Quality profile from selector config: {0}", m_qualityProfileSelectorConfig->QualityLevel));
  Begin(m_qualityProfileSelectorConfig->QualityLevel, m_qualityProfileConfigs.front()->SleepTimeout);
  // Read after Begin through Profile(), so a profile selected by then decides, and not simply the
  // first.
  Screen::neverSleeps = Profile().SleepTimeout == -1;
}

std::string OrvaneQualityProfileSettingsService::CurrentProfileName() const { return Format("Orvane_{0}", GetQualityLevel()); }

void OrvaneQualityProfileSettingsService::SetQualityLevel(QualityLevel level, bool applyToEngineSettings, bool changedByUser) {
  const auto found = std::ranges::find_if(m_qualityProfileConfigs, [&](const auto& one) { return one->QualityLevel == level; });
  // A level without a profile changes nothing and isn't stored; the old profile stays in use.
  if (found == m_qualityProfileConfigs.end() || *found == m_selectedQualityProfileConfig) return;
  // Set before the calls below, so that Profile() and FrameRate() already answer for the new
  // level.
  m_selectedQualityProfileConfig = *found;
  const QualityProfileConfig& profile = **found;
  if (applyToEngineSettings) SetEngineLevel(level, changedByUser);
  if (profile.ResolutionHeight < 1)
    Screen::SetSize(Native());
  else
    QualityProfileUtils::AdjustScreenResolution(profile.ResolutionHeight, OriginalScreenSize());
  ShaderSettingsUtils::UpdateShadersGlobalProperties(profile.LightingOn, profile.TransparencyHigh);
  // While the override on the device is on, the profile must not replace its time steps.
  if (!Prefs::IsOn(Prefs::OverrideTimestepEnabledKey)) {
    Loop::SetStep(profile.FixedDeltaTime);
    Loop::SetLongestFrame(profile.MaximumDeltaTime);
  }
  Store(level);
}

const QualityProfileConfig& OrvaneQualityProfileSettingsService::Profile() const {
  return m_selectedQualityProfileConfig ? *m_selectedQualityProfileConfig : *m_qualityProfileConfigs.front();
}

int OrvaneQualityProfileSettingsService::FrameRate(FrameRateMode mode) const {
  return mode == FrameRateMode::AppInMenus ? Profile().TargetFrameRateInMenus : Profile().TargetFrameRateInCoreGameplay;
}

}  // namespace game
