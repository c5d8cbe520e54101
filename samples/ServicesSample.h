#pragma once
#include "engine/ui/Text.h"

namespace samples {
using namespace engine;

// Calls each outside service and says what it answered.
class ServicesSample : public Component {
public:
  void Describe(Fields&) override;

private:
  void ShowAdvert(), ShowReward(), SwitchBanner(), OpenPrivacy(), Share(), ShowMessage(), OpenDebugger(), TellSignedIn();
  Ref<Text> m_answer;
};

}  // namespace samples
