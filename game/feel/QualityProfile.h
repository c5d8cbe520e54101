#pragma once
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Asset.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/system/RemoteConfig.h"

namespace game {

enum class NativeResolutionSource { Screen, LastScreenResolution, DisplaySystem, DisplayRendering };

class QualityProfile : public Asset {  // what a level asks of the machine, and gives
public:
  std::vector<std::string> ForcedGpuModels;  // these take the level at once
  int MinMemory = 0, MinCpuCores = 0;        // megabytes
  int TargetFrameRateInCoreGameplay = 60, TargetFrameRateInMenus = 30;
  bool LightingOn = true, TransparencyHigh = false;
  void Describe(Fields&) override;
};

class QualitySettingsServiceSettings : public Asset {
public:
  OrderedMap<QualityLevel, Ref<QualityProfile>> AndroidProfiles;
  QualityLevel DefaultLevel = QualityLevel::Low;  // without any profile
  Ref<QualityProfile> DefaultProfile;             // of a level that has none
  int SleepTimeout = -2;                          // -1: never; any other: as the system says
  Ref<QualityProfile> GetProfileForQualityLevel(QualityLevel) const;
  void Describe(Fields&) override;
};

struct OptimizationConfig : RemoteConfig {
  bool ApplyMaxResolution = false;
  int MaxResolutionHeight = 1920;
  std::string QualitySettingsID;
  float FixedDeltaTime = 0.02f, MaximumDeltaTime = 0.06f;
  bool ReliableRemoteValues = false;  // the values above hold for every level
  void Describe(Fields&) override;
};

struct QualityProfileSourceConfig : RemoteConfig {
  bool ActiveFromOrvane = false;
  game::NativeResolutionSource NativeResolutionSource = game::NativeResolutionSource::Screen;
  void Describe(Fields&) override;
};

struct QualityProfileConfig : RemoteConfig {  // one for each level
  int ResolutionHeight = 1920;                // of the longer side; below 1: as the screen has
  float FixedDeltaTime = 0.035f, MaximumDeltaTime = 0.06f;
  int TargetFrameRateInCoreGameplay = 60, TargetFrameRateInMenus = 30;
  game::QualityLevel QualityLevel = game::QualityLevel::Medium;
  int SleepTimeout = -2;
  bool LightingOn = false, TransparencyHigh = false;
  void Describe(Fields&) override;
};

struct QualityProfileSelectorConfig : RemoteConfig {
  game::QualityLevel QualityLevel = game::QualityLevel::Medium;  // unless the player chose one
  void Describe(Fields&) override;
};

// What the device keeps of all this.
struct QualityProfileSettingsPrefs {
  static constexpr const char *QualityLevelKey = "QualitySettingsService.QualityLevel",
                              *ChangedByUserKey = "QualitySettingsService.ChangedByUser",
                              *IsDebugWidgetActiveKey = "QualitySettingsService.IsDebugWidgetActive",
                              *OverrideTimestepEnabledKey = "QualitySettingsService.OverrideTimestepEnabled",
                              *OverrideFixedDeltaTimeKey = "QualitySettingsService.OverrideFixedDeltaTime",
                              *OverrideMaximumDeltaTimeKey = "QualitySettingsService.OverrideMaximumDeltaTime";
  static bool HasQualityLevel();  // a damaged one doesn't count
  static QualityLevel SavedQualityLevel();
  static bool IsOn(const char* key);
  static void ApplyTimestepOverrideIfEnabled();
};

struct QualityProfileUtils {
  static Vec2 GetNativeResolution(NativeResolutionSource);
  static void AdjustScreenResolution(int maxSize, Vec2 originalScreenSize);  // of the longer side
};

struct ShaderSettingsUtils {
  static void UpdateShadersGlobalProperties(bool isLightingOn, bool isTransparencyHigh);
  static void EnableBendyWorld(bool enable, float worldSize, float worldHeight);
};

}  // namespace game
