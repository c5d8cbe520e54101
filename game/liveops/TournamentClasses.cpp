/*
 * Pairs the classes of the tournaments with text names, one Register call for each. The names
 * repeat the C++ names letter for letter, apart from nested classes, so when a class is renamed
 * its text stays the same unless the string is changed too.
 */
#include "engine/scene/Type.h"
#include "game/liveops/LiveOps.h"
#include "game/liveops/LiveOpsEventPopup.h"
#include "game/liveops/LiveOpsMainMenuAnimation.h"
#include "game/liveops/LiveOpsObjectsSpawners.h"
#include "game/liveops/WeeklyEventsController.h"

namespace game {

void RegisterTournaments() {
  Register<LiveOpsEventsRemoteConfig>("LiveOpsEventsRemoteConfig");
  Register<LiveOpsDailyCollectEventRemoteConfig>("LiveOpsDailyCollectEventRemoteConfig");
  Register<SeasonalThemeConfig>("SeasonalThemeConfig");
  Register<LiveOpsEventSettings>("LiveOpsEventSettings");
  Register<LiveOpsItemPreviewData>("LiveOpsItemPreviewData");
  Register<LiveOpsEventScheduler>("LiveOpsEventScheduler");
  Register<WeeklyEventsController>("WeeklyEventsController");
  Register<MockLiveOpsEventScheduler>("MockLiveOpsEventScheduler");
  Register<LiveOpsDailyEventButton>("LiveOpsDailyEventButton");
  Register<LiveOpsLeaderboardCell>("LiveOpsLeaderboardCell");
  Register<LiveOpsLeaderboardDynamicScrollView>("LiveOpsLeaderboardDynamicScrollView");
  Register<LiveOpsEventTutorial>("LiveOpsEventTutorial");
  Register<ItemPreview>("ItemPreview");
  Register<LiveOpsItemPreview>("LiveOpsItemPreview");
  Register<LiveOpsEventPopup>("LiveOpsEventPopup");
  // A nested class is written with a dot where C++ has two colons, so this one goes by
  // LiveOpsEventPopup.HomeScreenTriggerStrategy. The outer class is part of the name, which keeps
  // it apart from a strategy of another class.
  Register<LiveOpsEventPopup::HomeScreenTriggerStrategy>("LiveOpsEventPopup.HomeScreenTriggerStrategy");
  Register<LiveOpsEventPopup::FinishedLiveOpsHomeScreenTriggerStrategy>("LiveOpsEventPopup.FinishedLiveOpsHomeScreenTriggerStrategy");
  Register<LiveOpsMainMenuAnimation>("LiveOpsMainMenuAnimation");
  Register<LiveOpsMainMenuAnimation::TriggerStrategy>("LiveOpsMainMenuAnimation.TriggerStrategy");
  Register<LiveOpsObjectsSpawners>("LiveOpsObjectsSpawners");
}

}  // namespace game
