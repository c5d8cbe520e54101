/*
 * Shows a short announcement screen that closes itself, and a frame of two lights circling the
 * screen's edge. The announcement takes its title from the current end-of-level handler, plays its
 * fanfare and haptics as it opens, and then waits. The frame builds endless tween sequences on
 * opening, pauses them after closing and kills them on finalizing.
 */
#include "game/match/KeepGoingScreen.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/hole/InfiniteTower.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/match/BaseEndOfLevelMechanicHandler.h"
#include "game/system/ABTestLoader.h"

namespace game {

void KeepGoingScreen::OnInitialize() {
  Ptr<EndOfLevelMechanicService> mechanics;
  if (ServiceLocator::TryGetSceneService(mechanics)) m_title->Show(mechanics->CurrentEndOfLevelMechanicHandler->TitleId());
  // The template's own picture stays when no tower stands in the scene.
  if (const Ref<InfiniteTower> tower = FindFirst<InfiniteTower>(); tower && m_picture) m_picture->sprite = tower->Picture;
}

void KeepGoingScreen::OnOpenPreAnimation() {
  SoundManager::PlaySound("win_fanfare");
  HapticFeedback::OnEndGameReached();
  Start(WaitKeepGoingAnimationEndAndClose());
}

Task<> KeepGoingScreen::WaitKeepGoingAnimationEndAndClose() {
  // OnFinalize cancels this wait, and a cancelled wait must not call Close on a screen that is
  // already going.
  if (!co_await Quietly(Delay(m_seconds, Clock::Scaled, m_cancellationTokenSource)) && IsAlive()) Close();
}

void KeepGoingScreen::Describe(Fields& fields) {
  fields(NAMED(m_seconds))(NAMED(m_title))(NAMED(m_picture));
  UIScreenBase::Describe(fields);
}

// ---- The frame

void FeverTimeOverlay::OnInitialize() {
  // When this is off, both sequences stay null, hence the checks before Pause and Kill.
  if (ABTestLoader::GetRemoteConfig<EndOfLevelMechanicsRemoteConfig>()->FeverTimeOverlayCirclesEnabled)
    return MoveLeftCircleAnchoredPositionToCornersLoop();
  m_feverTimeBottomLeft->object->SetActive(false);
  m_feverTimeTopRight->object->SetActive(false);
}

// Corners run clockwise from bottom left. From 2, the stops are 3, 0, 1 and 2 again, so the loop
// restarts without a jump; a lap takes 4 × 0.4 = 1.6 seconds.
static Ptr<Sequence> TravelRound(RectTransform& circle, Vec2 half, int from) {
  const Vec2 corners[] = {{-half.x, -half.y}, {-half.x, half.y}, half, {half.x, -half.y}};
  const Ptr<Sequence> lap = Sequence::Make({.loops = -1});
  circle.SetAnchoredPosition(corners[from]);
  for (int i = 1; i <= 4; ++i)
    lap->Append(Tween::To(PropertyOf(circle, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition),
                          corners[(from + i) % 4], 0.4f, {.ease = Ease::InOutSine}));
  return lap;
}

void FeverTimeOverlay::MoveLeftCircleAnchoredPositionToCornersLoop() {
  constexpr float Margin = 40;
  // A 1080 by 1920 frame gives half = (500, 920).
  const Vec2 half = transform.As<RectTransform>()->Size() / 2.f - Vec2(Margin);
  m_leftCircleSequence = TravelRound(*m_feverTimeBottomLeft, half, 0);
  m_rightCircleSequence = TravelRound(*m_feverTimeTopRight, half, 2);
}

void FeverTimeOverlay::OnClosePostAnimation() {
  for (const Ptr<Sequence>& lap : {m_leftCircleSequence, m_rightCircleSequence})
    if (lap) lap->Pause();
}

void FeverTimeOverlay::OnFinalize() {
  // With loops = -1 a lap never ends by itself.
  for (const Ptr<Sequence>& lap : {m_leftCircleSequence, m_rightCircleSequence})
    if (lap) lap->Kill();
}

void FeverTimeOverlay::Describe(Fields& fields) {
  fields(NAMED(m_feverTimeBottomLeft))(NAMED(m_feverTimeTopRight));
  UIScreenBase::Describe(fields);
}

}  // namespace game
