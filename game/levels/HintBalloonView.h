/*
 * Declares a text balloon that is shown until someone hides it or for a number of seconds, and a
 * variant with slots for rewards. The timed hide is a task that can be cancelled, and currentState
 * starts as Hidden.
 */
#pragma once
#include "engine/base/Task.h"
#include "engine/motion/Ease.h"
#include "engine/ui/Text.h"
#include "game/core/ResourceType.h"

namespace engine {
class CanvasGroup;
}

namespace game {
using namespace engine;

class CurrencyView;

// A balloon that tells the player something for a moment.
class HintBalloonView : public UIComponent {
public:
  enum class State { Showing, Hiding, Hidden };
  // Writes straight through _text, so that reference must be set before the first call.
  void SetText(std::string text) { _text->text = std::move(text); }
  void Show(bool animate) { ShowAction(animate, {}); }
  void ShowAction(bool animate, std::function<void()> onChangeScaleComplete);
  void ShowDuring(float seconds, bool animate);
  void Hide(bool animate);
  State CurrentState() const { return currentState; }
  void OnCreated() override;
  // Cancels the pending hide, so that its task doesn't go on to work on a balloon that is gone.
  void OnDestroyed() override { cancellationToken.Cancel(); }
  void Describe(Fields&) override;

private:
  Task<> HideAfter(float seconds);
  Ref<CanvasGroup> _canvasGroup;
  Ref<Transform> _content;
  Ref<Text> _text;
  Easing _showAnimCurve = Ease::OutQuad;
  Vec3 _finalScale{1};
  CancelSource cancellationToken;  // of the pending hide
  State currentState = State::Hidden;
};

class HintBalloonViewWithRewards : public HintBalloonView {  // says what there is to win
public:
  void Setup(const std::vector<ResourceData>& rewards);
  void Describe(Fields&) override;

private:
  std::vector<Ref<CurrencyView>> _rewardSlots;
};

}  // namespace game
