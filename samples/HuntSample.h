#pragma once
#include "game/liveops/WeeklyEventsController.h"

namespace samples {
using namespace engine;

// The hunts' popups with made up rivals: whoever joins wins soon.
class HuntSample : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnFrame() override;
  void Show(const std::string& eventId);
  game::LiveOpsEventConfigPtr m_config;  // of the hunt that is shown
  Ref<game::MockLiveOpsEventScheduler> m_scheduler;
};

}  // namespace samples
