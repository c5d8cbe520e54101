/*
 * Declares the quality service that judges the device itself, with no choice made by the user. The
 * base class starts it and stores the level; the overrides here put a level into effect and report
 * the profile.
 */
#pragma once
#include "game/feel/QualityProfileSettingsService.h"

namespace game {

// Chooses the level that the machine's memory, processors and graphics card allow.
class EmbeddedQualityProfileSettingsService : public QualityProfileSettingsService {
public:
  using SettingsById = OrderedMap<std::string, Ref<QualitySettingsServiceSettings>>;
  EmbeddedQualityProfileSettingsService(Ptr<DebugCanvasProviderService>, Ptr<AddressablesService>, const SettingsById&,
                                        Ref<QualitySettingsServiceSettings> usual, Ptr<OptimizationConfig>, NativeResolutionSource);
  std::string CurrentProfileName() const override;
  void SetQualityLevel(QualityLevel, bool applyToEngineSettings, bool changedByUser) override;
  // Measures the device again and applies the result to the engine too, marked as not changed by
  // the user.
  void SetAutoQualityLevel() override { SetQualityLevel(CalculateDefaultQualityLevel(), true, false); }

private:
  QualityLevel CalculateDefaultQualityLevel() const;
  void SetResolution(QualityLevel) const;
  void SetTimeSteps(QualityLevel) const;
  int FrameRate(FrameRateMode) const override;
  // Chosen once, in the constructor; either those for the config's id or the usual ones.
  Ref<QualitySettingsServiceSettings> m_settings;
  Ptr<OptimizationConfig> m_optimizationConfig;
};

}  // namespace game
