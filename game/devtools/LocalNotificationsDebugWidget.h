/*
 * Declares a debug list of planned local notifications and the pill that stands for one of them.
 * Whatever notification a change report carries, it ends in Refresh. The list holds pills in two
 * places, those in use by id and spare ones in a vector, and TakePill supplies the pill for a
 * given id.
 */
#pragma once
#include <map>

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/devtools/CheatDebugPanelCustomWidget.h"
#include "game/publisher/LocalNotificationsDebugModule.h"

namespace game {

// A planned notification. A tap shows all that is known of it.
class LocalNotificationsDebugWidgetNotificationPill : public UIComponent {
public:
  LocalNotificationsDebugModule::NotificationData NotificationData;
  void InitWithNotificationData(const LocalNotificationsDebugModule::NotificationData&);
  // The toggle itself holds the expanded state, so there is no second flag to keep in step with
  // it.
  bool IsExpanded() const { return m_foldoutToggle->Value(); }
  void SetExpanded(bool isExpanded) { m_foldoutToggle->SetValue(isExpanded); }
  void Describe(Fields&) override;

private:
  Ref<Text> m_idText, m_trackingIdText, m_typeText, m_titleText, m_bodyText, m_scheduledTimeText;
  Ref<Toggle> m_foldoutToggle;
};

// All notifications that are planned, the next one first.
class LocalNotificationsDebugWidget : public CheatDebugPanelCustomWidget {
public:
  void Describe(Fields&) override;

private:
  using Pill = Ref<LocalNotificationsDebugWidgetNotificationPill>;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnChanged(const LocalNotificationsDebugModule::NotificationData&) { Refresh(); }
  void Refresh();
  Pill TakePill(const std::string& id);
  Pill m_notificationPillPrefab;
  Ref<Transform> m_notificationsListContainer;
  // A map, so one id can have at most one pill in use.
  std::map<std::string, Pill> m_activePillsById;
  std::vector<Pill> m_inactivePills;
};

}  // namespace game
