#pragma once
#include <functional>

#include "engine/base/Event.h"
#include "engine/scene/Transform.h"
#include "game/core/IService.h"
#include "game/system/BackgroundLoadingProfile.h"

namespace game {

enum class TransitionReason { Unknown = -1, GameStart, Home };

// The curtain between two scenes: Show, load behind it, Hide. A call that comes at the wrong moment is refused with a warning, and its
// callback is never called.
struct IUITransitionService : virtual IService {
  virtual bool IsShown() const = 0;                                              // nothing can be seen behind it, or it has begun to leave
  virtual bool IsTransitioning() const = 0;                                      // from Show until the end of Hide
  Event<TransitionReason> TransitionStarted, TransitionHidden, TransitionEnded;  // Hidden: it begins to leave
  virtual Ref<Transform> Root() const = 0;                                       // whatever shall lie on the curtain
  virtual void Show(std::function<void()> onTransitionShown, TransitionReason, bool autoComplete = false,
                    BackgroundLoadingProfile onShown = BackgroundLoadingProfile::Loading) = 0;
  virtual void Hide(std::function<void()> onTransitionCompleted, TransitionReason,
                    BackgroundLoadingProfile = BackgroundLoadingProfile::Default) = 0;
  virtual void Execute(std::function<void()> onTransitionShown, std::function<void()> onTransitionCompleted, TransitionReason) = 0;
};

}  // namespace game
