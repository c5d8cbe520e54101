#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "game/ui/UIScreen.h"

namespace game {

// Announces what follows the goals of a level, then closes by itself.
class KeepGoingScreen : public UIScreen {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::None; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnFinalize() override { m_cancellationTokenSource.Cancel(); }
  Task<> WaitKeepGoingAnimationEndAndClose();
  CancelSource m_cancellationTokenSource;
  float m_seconds = 1.6f;  // that it stays
  Ref<LocalizedText> m_title;
  Ref<Image> m_picture;  // of the tower that stands there; none: it is the same in all matches
};

// Each has a template of its own.
struct FeverTimeScreen : KeepGoingScreen {};
struct BonusLevelScreen : KeepGoingScreen {};

// Frames the screen while it rains coins: two lights travel round its corners.
class FeverTimeOverlay : public UIScreen {
public:
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnClosePostAnimation() override;
  void OnFinalize() override;
  void MoveLeftCircleAnchoredPositionToCornersLoop();
  Ref<RectTransform> m_feverTimeBottomLeft, m_feverTimeTopRight;
  Ptr<Sequence> m_leftCircleSequence, m_rightCircleSequence;
};

}  // namespace game
