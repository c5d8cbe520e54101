#include "samples/HuntSample.h"

#include "game/core/ServiceLocator.h"
#include "game/liveops/LiveOpsConfig.h"
#include "game/liveops/LiveOpsEventPopup.h"
#include "game/ui/UIService.h"

namespace samples {

void HuntSample::Show(const std::string& eventId) {
  const game::LiveOpsEventConfigPtr config = game::LiveOpsConfig::Instance().TryGetConfigFor(eventId);
  m_scheduler->object->SetActive(true);
  const game::LiveOpsEventPopupParams params{{}, config, m_scheduler.Get()};
  game::ServiceLocator::Global()->Get<game::UIService>()->OpenScreen<game::LiveOpsEventPopup>(params, game::UILayer::Popups);
}

void HuntSample::Describe(Fields& f) { f(NAMED(m_scheduler)).Operation<&HuntSample::Show>("Show"); }

}  // namespace samples
