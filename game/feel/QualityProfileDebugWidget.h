#pragma once
#include "engine/ui/Dropdown.h"
#include "game/devtools/DebugCanvasProviderService.h"
#include "game/feel/IQualityProfileSettingsService.h"

namespace game {

class QualityLevelWidget : public UIComponent {  // a list of the levels, to choose from
public:
  void Initialize(Ref<Object> service);  // an IQualityProfileSettingsService
  void Describe(Fields&) override;

private:
  Ref<Dropdown> m_qualityLevelDropdown;
};

// Shows it above everything else. It is made when it is first wanted.
class QualityProfileDebugWidget {
public:
  QualityProfileDebugWidget(Object& service, Ptr<DebugCanvasProviderService> canvas, Ptr<AddressablesService> addressables,
                            AssetReference widget)
      : m_qualityProfileSettingsService(&service),
        m_debugCanvasProviderService(std::move(canvas)),
        m_addressablesService(std::move(addressables)),
        m_qualityLevelWidgetAssetReference(std::move(widget)) {}
  void Toggle(bool toggle);
  bool IsActive() const;

private:
  Ref<Object> m_qualityProfileSettingsService;
  Ptr<DebugCanvasProviderService> m_debugCanvasProviderService;
  Ptr<AddressablesService> m_addressablesService;
  AssetReference m_qualityLevelWidgetAssetReference;
  Ref<QualityLevelWidget> m_qualityLevelWidget;
};

}  // namespace game
