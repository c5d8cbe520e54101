/*
 * Small reactions to a press or click. PushButton and PushSound act on the press itself and so ask
 * the control first, while HapticButton and UIEventOptOutButton listen to the button's clicked
 * event.
 */
#include "game/ui/PushButton.h"

#include "engine/base/Json.h"
#include "engine/ui/Text.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/system/AppSession.h"
#include "game/system/Brindle.h"
#include "game/ui/Links.h"

namespace game {

static bool IsOn(const Component& beside) {
  // Without a Selectable on the object the answer is no, and the press has no effect.
  const Ref<Selectable> control = beside.Get<Selectable>();
  return control && control->IsInteractable();
}

void PushButton::OnPointerDown(PointerEvent&) {
  if (!IsOn(*this)) return;
  SoundManager::PlaySound("UI_Click");
  SetFace(downPosition);
}

void PushSound::OnPointerDown(PointerEvent&) {
  if (IsOn(*this)) SoundManager::PlaySound("UI_Click");
}

void HapticButton::OnStarted() {
  if (!_button) _button = Get<Button>();
  if (_button) _button->clicked.Add(this, [] { HapticFeedback::OnButtonPressed(); });
}

void HapticButton::OnDestroyed() {
  // An assigned button may live longer than this component and would go on calling the listener.
  if (_button) _button->clicked.RemoveAll(this);
}

void HyperLinkOpener::OnPointerClick(PointerEvent& event) {
  const Ref<Text> text = Get<Text>();
  const std::string link = text ? text->LinkAt(event.position) : "";
  if (!link.empty()) Links::Open(link);
}

void UIEventOptOutButton::OnStarted() {
  if (const Ref<Button> button = Get<Button>()) button->clicked.Add(this, &UIEventOptOutButton::OnClick);
}

void UIEventOptOutButton::OnClick() {
  // Without a session there is no count to reset, but the choice is still tracked.
  if (const Ref<AppSession> app = AppSession::Instance()) app->EventConsecutivePlays = 0;
  Brindle::TrackCustomEvent("event_game_end_opt_out");
}

}  // namespace game
