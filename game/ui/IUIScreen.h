#pragma once
#include <string>

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

enum class UIScreenState { None, Foreground, Background, Closing, Closed };  // open and focused, open only
enum class BackButtonAction { None, CloseScreen, CloseScreenOrExitGame, ExitGame, Custom };
enum class UILayer { Default, HUD, Popups, Overlay, System };  // higher ones keep the focus

struct IUIScreenParams {};
struct UIScreenEmptyParameters : IUIScreenParams {};

// A screen, as the screen service sees it.
struct IUIScreen {
  virtual ~IUIScreen() = default;
  virtual std::string ScreenId() const = 0;
  virtual UIScreenState State() const = 0;
  virtual UILayer Layer() const = 0;
  virtual void SetLayer(UILayer) = 0;
  virtual Ref<SceneObject> GetSceneObject() const = 0;
  virtual bool CloseOtherScreensOnOpen() const = 0;
  virtual game::BackButtonAction BackButtonAction() const = 0;
  virtual bool BlockInputOnLoseFocus() const = 0;
  virtual bool IsInitialized() const = 0;
  virtual bool IsConfigured() const = 0;
  virtual bool IsOpen() const = 0;
  virtual bool IsFocused() const = 0;
  virtual bool IsReady() const = 0;
  virtual bool IsFinalized() const = 0;
  virtual void Initialize() = 0;  // once, after it was loaded
  virtual Task<> NotifyOpenAsync() = 0;
  virtual void NotifyGetFocus() = 0;
  virtual void NotifyReady() = 0;  // at the end of every open request, also when it was open already
  virtual void Refresh() = 0;      // asks for one OnRefresh in the next late update
  virtual void NotifyLoseFocus() = 0;
  virtual Task<> NotifyCloseAsync() = 0;
  virtual void NotifyBackButtonPressed() = 0;
  virtual void Dispose() = 0;
};

template <class TParams> struct IUIScreenWith : virtual IUIScreen {
  virtual const TParams& ScreenParams() const = 0;
  virtual void ConfigureWithParams(TParams) = 0;
};

}  // namespace game
