/*
 * Fades a loading panel in and out and raises events at the start and end. FadeIn and FadeOut run
 * a tween held in m_tween, the Async pair steps alpha frame by frame as a routine, and TurnOn and
 * TurnOff jump to the end state. The Async pair touches neither content nor m_tween.
 */
#include "game/ui/ZorbelLoadingPanel.h"

#include <algorithm>

namespace game {

void ZorbelLoadingPanel::OnStarted() {
  fadeContent->alpha = 0;
  content->SetActive(false);
}

void ZorbelLoadingPanel::FadeIn() {
  FadeTo(1, fadeInSettings, [this] {
    content->SetActive(true);
    FadeInComplete.Raise(this);
  });
  // Raised once the tween exists, so a listener that calls TurnOn finds it and can kill it.
  FadeInStart.Raise(this);
}

void ZorbelLoadingPanel::FadeOut() {
  // Content goes before the fade begins, while FadeIn brings it only when the fade is done.
  content->SetActive(false);
  FadeTo(0, fadeOutSettings, [this] { FadeOutComplete.Raise(this); });
  FadeOutStart.Raise(this);
}

void ZorbelLoadingPanel::FadeTo(float alpha, const FadeSettings& settings, std::function<void()> onComplete) {
  if (m_tween) m_tween->Kill();
  m_tween = Tween::To(PropertyOf(*fadeContent, &CanvasGroup::alpha), alpha, settings.duration,
                      {.ease = settings.easeType, .owner = this, .onComplete = std::move(onComplete)});
}

// Runs on unscaled time. With a duration of 0 the loop is skipped, nothing is divided, and alpha
// goes straight to its end value.
static Routine Fade(Ref<CanvasGroup> group, float from, float to, ZorbelLoadingPanel::FadeSettings settings) {
  for (float time = 0; time < settings.duration; co_await NextFrame()) {
    time += Time::unscaledDelta;
    group->alpha = glm::mix(from, to, Evaluate(settings.easeType, std::min(time / settings.duration, 1.f), 0, 0));
  }
  group->alpha = to;
}

Routine ZorbelLoadingPanel::FadeInAsync() {
  FadeInStart.Raise(this);
  co_await Fade(fadeContent, 0, 1, fadeInSettings);
  FadeInComplete.Raise(this);
}

Routine ZorbelLoadingPanel::FadeOutAsync() {
  FadeOutStart.Raise(this);
  co_await Fade(fadeContent, 1, 0, fadeOutSettings);
  FadeOutComplete.Raise(this);
}

void ZorbelLoadingPanel::TurnOn() {
  // A fade still running would overwrite the alpha set next.
  if (m_tween) m_tween->Kill();
  fadeContent->alpha = 1;
  content->SetActive(true);
  TurnOnComplete.Raise(this);
}

void ZorbelLoadingPanel::TurnOff() {
  if (m_tween) m_tween->Kill();
  fadeContent->alpha = 0;
  content->SetActive(false);
  TurnOffComplete.Raise(this);
}

void ZorbelLoadingPanel::FadeSettings::Describe(Fields& fields) { fields(NAMED(duration))(NAMED(easeType)); }

void ZorbelLoadingPanel::Describe(Fields& fields) {
  fields(NAMED(fadeContent))(NAMED(content))(NAMED(fadeInSettings))(NAMED(fadeOutSettings));
}

}  // namespace game
