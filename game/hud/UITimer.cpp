/*
 * Shows a match clock as minutes and seconds, and a start panel with its countdown text. UITimer
 * takes its text from SetTime, or from the count that AddTime runs, and isAddingTime shuts out the
 * first while the second goes on. UICountdown switches the parts of its panel and lets panel and
 * text grow from nothing.
 */
#include "game/hud/UITimer.h"

#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Localization.h"
#include "game/levels/StageProgression.h"

namespace game {

void UITimer::OnStarted() {
  if (contentRectTransform && StageProgression::Enabled()) contentRectTransform->SetLocalPosition(stageProgressionPosition);
}

// 75 seconds give 01:15; hours are not split off, so 3600 gives 60:00.
void UITimer::Write(int seconds) { timeText->text = Format("{0:00}:{1:00}", seconds / 60, seconds % 60); }

void UITimer::SetTime(int seconds) {
  if (!isAddingTime && timeText) Write(seconds);
}

void UITimer::AddTime(int oldTime, int newTime) {
  if (!timeText) return;
  isAddingTime = true;
  timeText->color = {0, 1, 0, 1};
  const Property<Vec3> scale = ScaleOf(*timeText->transform);
  // Eight passes of 0.1 seconds last as long as the count below, 0.8 seconds; change both
  // together.
  Tween::To(scale, Vec3(1.1f), 0.1f, {.loops = 8, .loopType = LoopType::Yoyo});
  // The count starts at oldTime whatever the text shows, and uses Write because SetTime does
  // nothing while isAddingTime is set.
  Tween::To(Property<int>{timeText, [oldTime] { return oldTime; }, [this](int seconds) { Write(seconds); }}, newTime, 0.8f,
            {.onComplete = [this, scale] {
              isAddingTime = false;
              timeText->color = {1, 1, 1, 1};
              Tween::To(scale, Vec3(1), 0.1f);
            }});
}

void UITimer::Describe(Fields& f) { f(NAMED(contentRectTransform))(NAMED(timeText))(NAMED(stageProgressionPosition)); }

void UICountdown::OnCreated() {
  content->SetActive(false);
  countdownTextTMP->text = "";
}

void UICountdown::Show() {
  content->SetActive(true);
  m_TapToStartContent->SetActive(true);
  m_CountdownContent->SetActive(false);
  content->transform->SetLocalScale(Vec3(0));
  Tween::To(ScaleOf(*content->transform), Vec3(1), 0.2f, {.ease = Ease::OutBack});
}

void UICountdown::Hide() {
  Tween::To(ScaleOf(*content->transform), Vec3(0), 0.2f, {.onComplete = [this] { content->SetActive(false); }});
}

// The content itself stays on; only the two parts in it are switched off.
void UICountdown::HideContentInstant() {
  content->SetActive(true);
  m_TapToStartContent->SetActive(false);
  m_CountdownContent->SetActive(false);
}

void UICountdown::SetCountdown(int countdown) {
  // Without a phrase the number itself is shown, 0 for instance.
  const Phrase* go = countdown < 1 ? Localization::Find("TXT_GAME_GO") : nullptr;
  countdownTextTMP->text = go ? go->text : std::to_string(countdown);
  if (countdown < 1 && Localization::Language() == "Japanese") countdownTextTMP->fontSize = 40;
  countdownTextTMP->transform->SetLocalScale(Vec3(0));
  Tween::To(ScaleOf(*countdownTextTMP->transform), Vec3(1), 0.2f);
}

void UICountdown::Describe(Fields& f) { f(NAMED(content))(NAMED(countdownTextTMP))(NAMED(m_CountdownContent))(NAMED(m_TapToStartContent)); }

}  // namespace game
