/*
 * Covers the screen with clouds while something beneath them changes, and lets callers wait for
 * both ends of that. Show takes a callback for the covered state, Hide one for the end, and
 * Execute takes both. The two public questions, IsShown and IsTransitioning, are answered from
 * plain flags and start nothing.
 */
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LocalizedText.h"
#include "game/ui/IUITransitionService.h"

namespace game {

class CloudTransitionParticle;
class UIService;

// A curtain of clouds. While it is there no touch and no back key gets through.
class CloudTransitionService : public UIComponent, public virtual IUITransitionService {
public:
  // The global installer passes the component found on the loaded "ui/Clouds" object and registers
  // the result as IUITransitionService, so other services reach the clouds through that interface.
  static Ref<CloudTransitionService> Instantiate(Ref<CloudTransitionService> cloudTransitionService, Ptr<UIService>);
  void Dispose() override {}
  bool IsShown() const override { return _isShown; }
  bool IsTransitioning() const override { return _isTransitioning; }
  Ref<Transform> Root() const override { return transform; }
  void Show(std::function<void()> onTransitionShown, TransitionReason, bool autoComplete = false,
            BackgroundLoadingProfile onShown = BackgroundLoadingProfile::Loading) override;
  void Hide(std::function<void()> onTransitionCompleted, TransitionReason,
            BackgroundLoadingProfile = BackgroundLoadingProfile::Default) override;
  void Execute(std::function<void()> onTransitionShown, std::function<void()> onTransitionCompleted, TransitionReason) override;
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnResized() override;
  void ShowTip(TransitionReason);
  void OnShown(TransitionReason);
  void OnCompleted(TransitionReason);
  float _appearDuration = 0.8f, _disappearDuration = 0.7f;
  std::vector<Ref<CloudTransitionParticle>> _particles;
  // One slot, unlike the list below: it holds a single waiter for the covered state at a time.
  std::function<void()> _onTransitionShown;
  std::vector<std::function<void()>> _onTransitionCompleted;  // of all who asked while it left
  // Three separate flags, because being shown, being in motion and being on the way out can't be
  // told from one another by a single value.
  bool _isTransitioning = false, _isShown = false, _isLeaving = false;
  bool _autoComplete = false;
  BackgroundLoadingProfile _backgroundLoadingProfileOnShown = BackgroundLoadingProfile::Loading;
  Ref<RectTransform> m_curtain;
  Ref<CanvasGroup> m_tip;
  Ref<LocalizedText> m_tipTitle, m_tipText;
  Ref<SceneObject> m_touchCatcher;
  Ptr<UIService> m_uiService;
};

}  // namespace game
