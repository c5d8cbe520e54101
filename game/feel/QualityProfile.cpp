/*
 * Holds the data and helpers with which a quality level reaches the engine. Profiles and
 * configurations describe the values, the preferences keep the player's level and a time step
 * override on the device, and the utilities write the screen size and the global shader values.
 * The helpers keep no state of their own; what they set stays in the engine until it is set again.
 */
#include "game/feel/QualityProfile.h"

#include <algorithm>

#include "engine/Loop.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "engine/render/ShaderValues.h"
#include "game/core/LogChannels.h"

namespace game {

void QualityProfile::Describe(Fields& f) {
  f(NAMED(ForcedGpuModels))(NAMED(MinMemory))(NAMED(MinCpuCores))(NAMED(TargetFrameRateInCoreGameplay))(NAMED(TargetFrameRateInMenus));
  f(NAMED(LightingOn))(NAMED(TransparencyHigh));
}

void QualitySettingsServiceSettings::Describe(Fields& f) {
  f(NAMED(AndroidProfiles))(NAMED(DefaultLevel))(NAMED(DefaultProfile))(NAMED(SleepTimeout));
}

// A level without a profile is logged as an error and gets DefaultProfile, which is null if nobody
// set it.
Ref<QualityProfile> QualitySettingsServiceSettings::GetProfileForQualityLevel(QualityLevel level) const {
  if (const Ref<QualityProfile>* profile = AndroidProfiles.Find(level)) return *profile;
  LogChannels::Tech.LogError(
      Format("Attempting to obtain quality profile for quality level {0}, but none was defined for the current platform {1}. "
             "Returning default profile.",
             level, Device::platform));
  return DefaultProfile;
}

void OptimizationConfig::Describe(Fields& f) {
  f(NAMED(ApplyMaxResolution))(NAMED(MaxResolutionHeight))(NAMED(QualitySettingsID))(NAMED(FixedDeltaTime))(NAMED(MaximumDeltaTime));
  f(NAMED(ReliableRemoteValues));
}

void QualityProfileConfig::Describe(Fields& f) {
  f(NAMED(ResolutionHeight))(NAMED(FixedDeltaTime))(NAMED(MaximumDeltaTime))(NAMED(TargetFrameRateInCoreGameplay));
  f(NAMED(TargetFrameRateInMenus))(NAMED(QualityLevel))(NAMED(SleepTimeout))(NAMED(LightingOn))(NAMED(TransparencyHigh));
}

// ---- What the device keeps

bool QualityProfileSettingsPrefs::HasQualityLevel() {
  // A missing value reads as -1 and so fails the range check; only 0 to 3 are levels.
  const int level = Preferences::GetInt(QualityLevelKey, -1);
  return level >= 0 && level <= int(QualityLevel::High);
}

QualityLevel QualityProfileSettingsPrefs::SavedQualityLevel() {
  // The cast relies on the range check just before it; without a usable value the level is Medium.
  return HasQualityLevel() ? QualityLevel(Preferences::GetInt(QualityLevelKey)) : QualityLevel::Medium;
}

bool QualityProfileSettingsPrefs::IsOn(const char* key) { return Preferences::GetInt(key) != 0; }

void QualityProfileSettingsPrefs::ApplyTimestepOverrideIfEnabled() {
  // With the override off the loop's present steps are left as they are.
  if (!IsOn(OverrideTimestepEnabledKey)) return;
  // The second argument is used when the switch is on but no number was saved.
  Loop::SetStep(Preferences::GetFloat(OverrideFixedDeltaTimeKey, 0.02f));
  Loop::SetLongestFrame(Preferences::GetFloat(OverrideMaximumDeltaTimeKey, 1 / 3.f));
}

// ---- The screen

Vec2 QualityProfileUtils::GetNativeResolution(NativeResolutionSource source) {
  // The current size serves for the source Screen, and also for LastScreenResolution when the list
  // of sizes is empty.
  ScreenSize size = Screen::Size();
  if (source == NativeResolutionSource::LastScreenResolution && !Screen::sizes.empty()) size = Screen::sizes.back();
  if (source == NativeResolutionSource::DisplaySystem) size = Screen::systemSize;
  if (source == NativeResolutionSource::DisplayRendering) size = Screen::renderingSize;
  return {size.width, size.height};
}

void QualityProfileUtils::AdjustScreenResolution(int maxSize, Vec2 original) {
  // The limit only shrinks: with 1920, a longer side of 2880 becomes 1920, while 1280 stays 1280.
  const float longer = std::min(float(maxSize), std::floor(std::max(original.x, original.y)));
  // The shorter side follows in proportion, its fraction cut off: 1440 by 2880 with a limit of
  // 1920 gives 960 by 1920. A square screen takes the second branch, with both sides equal.
  if (original.x > original.y)
    Screen::SetSize({int(longer), int(original.y / original.x * longer)});
  else
    Screen::SetSize({int(original.x / original.y * longer), int(longer)});
}

// ---- Shaders

void ShaderSettingsUtils::UpdateShadersGlobalProperties(bool isLightingOn, bool isTransparencyHigh) {
  // The two lighting keywords exclude each other. Global keywords stay set, so the opposite one
  // has to be cleared explicitly on each change.
  ShaderValues::global.SetKeyword(isLightingOn ? "_MS_LIT" : "_MS_UNLIT", true);
  ShaderValues::global.SetKeyword(isLightingOn ? "_MS_UNLIT" : "_MS_LIT", false);
  ShaderValues::global.SetKeyword("_MS_ALPHA_QUALITY_HIGH", isTransparencyHigh);
}

void ShaderSettingsUtils::EnableBendyWorld(bool enable, float worldSize, float worldHeight) {
  ShaderValues::global.SetKeyword("_MS_USE_WORLD_BEND", enable);
  // When bending is turned off, size and height keep their last values; only the keyword changes.
  if (!enable) return;
  ShaderValues::global.Set("_BendyWorldSize", worldSize);
  ShaderValues::global.Set("_BendyWorldHeight", worldHeight);
}

void QualityProfileSourceConfig::Describe(Fields& f) { f(NAMED(ActiveFromOrvane))(NAMED(NativeResolutionSource)); }

void QualityProfileSelectorConfig::Describe(Fields& f) { f(NAMED(QualityLevel)); }

}  // namespace game
