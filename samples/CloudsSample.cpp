/*
 * Repeats a cycle of four seconds: Close shows the clouds, hides them after 2.5 and then calls
 * itself again, with this component as owner of both waits.
 */
#include "samples/CloudsSample.h"

#include "engine/motion/Tween.h"
#include "samples/UIServiceSample.h"

namespace samples {

void CloudsSample::OnStarted() {
  m_clouds = game::CloudTransitionService::Instantiate(m_clouds, &UIServiceSample::Instance());
  Close();
}

void CloudsSample::Close() {
  constexpr auto Reason = game::TransitionReason::Home;
  m_clouds->Show({}, Reason);
  Tween::Wait(2.5f, {.owner = this, .onComplete = [this] { m_clouds->Hide({}, Reason); }});
  Tween::Wait(4, {.owner = this, .onComplete = [this] { Close(); }});
}

}  // namespace samples
