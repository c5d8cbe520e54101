#include "samples/CloudsSample.h"

#include "engine/motion/Tween.h"
#include "samples/UIServiceSample.h"

namespace samples {

void CloudsSample::OnStarted() {
  m_clouds = game::CloudTransitionService::Instantiate(m_clouds, &UIServiceSample::Instance());
  Close();
}

void CloudsSample::Close() {
  m_clouds->Execute(
      {}, [this] { Tween::Wait(1, {.owner = this, .onComplete = [this] { Close(); }}); }, game::TransitionReason::Home);
}

}  // namespace samples
