/*
 * Puts a dropdown of quality levels on the debug canvas and keeps it in step with the quality
 * service in both directions. The first Toggle(true) loads the asset, instantiates it and connects
 * it to the service; later toggles only show or hide that instance. Every toggle is also saved as
 * a preference, which IsActive reads back.
 */
#include "game/feel/QualityProfileDebugWidget.h"

#include "engine/device/Preferences.h"
#include "game/feel/QualityProfile.h"

namespace game {

void QualityLevelWidget::Describe(Fields& fields) { fields(NAMED(m_qualityLevelDropdown)); }

void QualityLevelWidget::Initialize(Ref<Object> service) {
  auto* quality = dynamic_cast<IQualityProfileSettingsService*>(service.Get());
  m_qualityLevelDropdown->options.clear();
  // The position in the list is used as the enum value below, so the names must come in value
  // order, from 0 and without gaps.
  for (const auto& level : EnumNames<QualityLevel>()) m_qualityLevelDropdown->options.emplace_back(level.name);
  m_qualityLevelDropdown->SetValueSilently(int(quality->GetQualityLevel()));
  // Silent, so that a change made by the service does not return to it through the handler below
  // as a choice of the user.
  quality->OnQualityLevelChanged().Add(this, [this](QualityLevel level) { m_qualityLevelDropdown->SetValueSilently(int(level)); });
  m_qualityLevelDropdown->changed.Add(this, [service](int level) {
    if (service) dynamic_cast<IQualityProfileSettingsService*>(service.Get())->SetQualityLevel(QualityLevel(level), true, true);
  });
}

void QualityProfileDebugWidget::Toggle(bool toggle) {
  if (toggle && !m_qualityLevelWidget) {
    const Ref<SceneObject> asset = m_addressablesService->LoadAssetSync<SceneObject>(m_qualityLevelWidgetAssetReference);
    m_qualityLevelWidget = Instantiate(asset, {.parent = m_debugCanvasProviderService->SafeAreaTransform()})->Get<QualityLevelWidget>();
    m_qualityLevelWidget->Initialize(m_qualityProfileSettingsService);
  }
  if (m_qualityLevelWidget) m_qualityLevelWidget->object->SetActive(toggle);
  Preferences::Set(QualityProfileSettingsPrefs::IsDebugWidgetActiveKey, toggle);
}

bool QualityProfileDebugWidget::IsActive() const {
  return QualityProfileSettingsPrefs::IsOn(QualityProfileSettingsPrefs::IsDebugWidgetActiveKey);
}

}  // namespace game
