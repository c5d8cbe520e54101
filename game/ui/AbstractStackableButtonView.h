#pragma once
#include "engine/ui/Button.h"
#include "game/ui/SecondsTimerView.h"

namespace game {
using namespace engine;

// A button at the screen's side that slides out with a countdown, and in again.
class AbstractStackableButtonView : public UIComponent {
public:
  Event<> Click, TimerFinish;
  virtual int Order() const = 0;
  void Show(int remainingSeconds, bool instantly);
  void Hide(bool instantly);
  void Describe(Fields&) override;

protected:
  virtual void OnShow() = 0;

private:
  void OnStarted() override;
  void Initialize();
  void MoveTo(const Transform& place, float seconds, Ease, std::function<void()> then = {});
  Ref<RectTransform> container;
  Ref<Button> button;
  Ref<common::TimerView> timerView;
  Ref<Transform> outPosition, inPosition;
  bool isEnabled = false, isInitialized = false;
  Ptr<Tween> m_move;
};

}  // namespace game
