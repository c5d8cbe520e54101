#include "game/ui/RestGuard.h"

#include "engine/device/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "game/ui/UIAnimator.h"

namespace game {

void RestGuard::LetAnswer(bool answer) {
  Ref<CanvasGroup> group = Get<CanvasGroup>();
  if (!group) group = object->Add<CanvasGroup>();
  group->interactable = answer;
}

void RestGuard::OnLateFrame() {
  constexpr double Rest = 0.5, Longest = 1.5;  // seconds: by then also who taps without a pause has seen the screen
  const Ref<UIAnimator> animator = Get<UIAnimator>();
  if (!Input::Touches().empty() || (animator && animator->IsPlaying())) m_restsSince = Time::unscaledNow;
  if (Time::unscaledNow - m_restsSince >= Rest || Time::unscaledNow - m_opened >= Longest) SetEnabled(false);
}

void RestGuard::OnDisabled() {  // also when the screen closes before: the next time it may be asked for
  if (object->IsDoomed()) return;
  LetAnswer(true);
  Destroy(Ref<RestGuard>(this));
}

}  // namespace game
