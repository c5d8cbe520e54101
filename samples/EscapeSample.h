#pragma once
#include "game/liveops/HoleEscapeEventInstance.h"

namespace samples {
using namespace engine;

// The escape's screens, on a run of their own that ignores the calendar.
class EscapeSample : public Component {
public:
  void ShowJoin(), ShowMatchmaking(), ShowRun(), ShowLost(), ShowRewards(), ShowRules();
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  game::HoleEscapeEventInstance& Begin(int wins);
  Ptr<game::HoleEscapeService> m_escapes;
  std::string m_first = "ShowRun";  // at once
};

}  // namespace samples
