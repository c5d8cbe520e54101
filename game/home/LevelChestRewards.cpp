/*
 * Shows how far the level chest has filled, on a home screen widget and in the popup that a click
 * on it opens. Both look the chest up afresh through one helper and draw it with another, so
 * slider and label follow the same rules in both places. The widget hides when there is no chest,
 * and can animate from the previous progress to the current one.
 */
#include "game/home/LevelChestRewards.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/publisher/AnalyticsController.h"
#include "game/ui/UIService.h"

namespace game {

static Ptr<LevelChestRewardsStrategy> LevelChest() {
  const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
  return chests ? chests->LevelChest() : Ptr<LevelChestRewardsStrategy>();
}

// Callers must have checked that a chest exists, because it is looked up again here without a
// test. The label counts from the start of the shown stretch: with start 10, target 30 and value
// 15 it reads "5/20", and a value of 35 is held at "20/20".
static void ShowChest(const Ref<Slider>& slider, const Ref<Text>& text, float progress, int value) {
  if (slider) slider->SetValue(progress);
  const int start = LevelChest()->ShownStart(), span = LevelChest()->ShownTarget() - start;
  if (text) text->text = Format("{0}/{1}", std::clamp(value - start, 0, span), span);
}

void LevelChestRewardsWidget::Describe(Fields& f) {
  f(NAMED(m_progressSlider))(NAMED(m_progressText))(NAMED(m_icon));
  HomeScreenWidget::Describe(f);
}

std::string LevelChestRewardsWidget::ResolveWidgetState() const { return LevelChest() ? BaseStates::Active : BaseStates::Hidden; }
// While the bar is still short of the current progress the label keeps the previous value, and it
// jumps to the new one when the bar arrives.
void LevelChestRewardsWidget::UpdateProgress(float progress) {
  if (const auto chest = LevelChest())
    ShowChest(m_progressSlider, m_progressText, progress,
              progress < chest->GetCurrentProgress() ? chest->PreviousValue : chest->CurrentValue());
}

Task<> LevelChestRewardsWidget::PlayAsync() {
  const auto chest = LevelChest();
  if (!chest) co_return;
  const float from = chest->GetPreviousProgress();
  // The getter returns the captured start, so the fill begins at the previous progress whatever
  // the slider shows. The unscaled clock keeps it running while game time is slowed or stopped.
  const Ptr<Tween> fill = Tween::To(Property<float>{this, [from] { return from; }, [this](float progress) { UpdateProgress(progress); }},
                                    chest->GetCurrentProgress(), 0.5f, {.clock = Clock::Unscaled});
  Tween::Punch(*m_icon, 0.25f, 0.5f, 6, 1, {.clock = Clock::Unscaled});
  // Only the fill is awaited, not the punch of the icon.
  co_await Quietly(fill->Finished(Lifetime()));
}

void LevelChestRewardsWidget::OnWidgetClick() {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (!ui) return LogChannels::ChestRewards.LogError("[LevelChestRewardsWidget] UIService not registered, cannot open popup.");
  ui->OpenScreen<LevelChestRewardsPopup>(UILayer::Popups);
}

void LevelChestRewardsPopup::Describe(Fields& f) {
  f(NAMED(m_progressSlider))(NAMED(m_progressText));
  UIPopup::Describe(f);
}

void LevelChestRewardsPopup::OnOpenPreAnimation() {
  if (const auto chest = LevelChest()) ShowChest(m_progressSlider, m_progressText, chest->GetCurrentProgress(), chest->CurrentValue());
}
void LevelChestRewardsPopup::OnClosePostAnimation() { AnalyticsController::TrackHomeWidgetClose(); }

}  // namespace game
