#pragma once
#include "game/feel/QualityProfileSettingsService.h"

namespace game {

// Takes the levels, and the one that is used, from remote configuration.
class OrvaneQualityProfileSettingsService : public QualityProfileSettingsService {
public:
  OrvaneQualityProfileSettingsService(std::vector<Ptr<QualityProfileConfig>>, Ptr<QualityProfileSelectorConfig>,
                                      Ptr<DebugCanvasProviderService>, Ptr<AddressablesService>, NativeResolutionSource);
  std::string CurrentProfileName() const override;
  void SetQualityLevel(QualityLevel, bool applyToEngineSettings, bool changedByUser) override;  // nothing when it has it already
  void SetAutoQualityLevel() override { SetQualityLevel(m_qualityProfileSelectorConfig->QualityLevel, true, false); }

private:
  const QualityProfileConfig& Profile() const;  // the first, until a level is set that has one
  int FrameRate(FrameRateMode) const override;
  std::vector<Ptr<QualityProfileConfig>> m_qualityProfileConfigs;
  Ptr<QualityProfileSelectorConfig> m_qualityProfileSelectorConfig;
  Ptr<QualityProfileConfig> m_selectedQualityProfileConfig;
};

}  // namespace game
