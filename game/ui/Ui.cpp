/*
 * Ties the UI classes to the text names by which content refers to them. The includes bring in the
 * class definitions, and RegisterUi then pairs each class with its string, one call after another.
 * It takes nothing and returns nothing, so its whole effect lies in those registrations, and they
 * have to be made before content that names one of these classes is read.
 */
#include "game/ui/Ui.h"

#include "game/ui/AnimationView.h"
#include "game/ui/BackButtonService.h"
#include "game/ui/Billboard.h"
#include "game/ui/CalendarButtonUI.h"
#include "game/ui/CalendarWidget.h"
#include "game/ui/CameraHelpers.h"
#include "game/ui/CircularLayout.h"
#include "game/ui/CloseScreenButton.h"
#include "game/ui/ColorRamp.h"
#include "game/ui/CurvedText.h"
#include "game/ui/DatePickerUI.h"
#include "game/ui/EmptyGraphic.h"
#include "game/ui/ExitGameConfirmationPopup.h"
#include "game/ui/FlexibleGridLayoutGroup.h"
#include "game/ui/GameStateVisibility.h"
#include "game/ui/GenericDialogPopup.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/LoadingOverlay.h"
#include "game/ui/LocalizedText3D.h"
#include "game/ui/LocalizedTextFont.h"
#include "game/ui/MultiText.h"
#include "game/ui/ParticleEmitterRectTransformAdapter.h"
#include "game/ui/PoolSceneObject.h"
#include "game/ui/PoolableParticle.h"
#include "game/ui/PushButton.h"
#include "game/ui/RadialDotWidget.h"
#include "game/ui/RestGuard.h"
#include "game/ui/ScreenFitters.h"
#include "game/ui/SecondsTimerView.h"
#include "game/ui/SingleTapButton.h"
#include "game/ui/SliderValueText.h"
#include "game/ui/SnapScrollView.h"
#include "game/ui/SpecialOfferTimer.h"
#include "game/ui/Text3D.h"
#include "game/ui/Text3DFont.h"
#include "game/ui/TimerView.h"
#include "game/ui/ToggleButton.h"
#include "game/ui/UIAnimations.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIAutoHideAnimator.h"
#include "game/ui/UIColorRamp.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIScreenController.h"
#include "game/ui/UIScreenPreloaderService.h"
#include "game/ui/UIScreensDatabase.h"
#include "game/ui/UIService.h"
#include "game/ui/UIServiceSettings.h"
#include "game/ui/UIStateToggle.h"
#include "game/ui/UIToast.h"
#include "game/ui/UIToastService.h"
#include "game/ui/UITutorial.h"
#include "game/ui/UiConfigs.h"
#include "game/ui/ZorbelCurrencyExplosion.h"
#include "game/ui/ZorbelFlash.h"
#include "game/ui/ZorbelHealthBar.h"
#include "game/ui/ZorbelLoadingPanel.h"
#include "game/ui/ZorbelNavigationButton.h"
#include "game/ui/ZorbelNavigationButtonBar.h"
#include "game/ui/ZorbelNestedScrollRect.h"
#include "game/ui/ZorbelPanel.h"
#include "game/ui/ZorbelPulse.h"
#include "game/ui/ZorbelSelectable.h"
#include "game/ui/ZorbelSlider.h"
#include "game/ui/ZorbelSnapScrollRect.h"
#include "game/ui/ZorbelTextFlash.h"
#include "game/ui/ZorbelTimer.h"

namespace game {

// The string is what content holds, and it need not follow the C++ name: a class can be renamed
// here while its string stays. Change the string, and content written with the old one no longer
// finds the class. A new class needs its header among the includes and a line here. No class and
// no string occurs twice, and that should stay so.
void RegisterUi() {
  Register<IUIScreen>("Quenzo.UI.IUIScreen");
  Register<UIRoot>("Quenzo.UI.UIRoot");
  Register<UIScreensDatabase>("Quenzo.UI.UIScreensDatabase");
  Register<UIService>("Quenzo.UI.UIService");
  Register<UIServiceSettings>("Quenzo.UI.UIServiceSettings");
  Register<LoadingOverlay>("Quenzo.UI.LoadingOverlay");
  // The toast and, a few lines on, the settings whose ToastTemplate refers to it both have names,
  // since the service makes its toast from that template.
  Register<UIToast>("Quenzo.UI.UIToast");
  Register<UIToastService>("Quenzo.UI.UIToastService");
  Register<BackButtonService>("Quenzo.UI.BackButtonService");
  // Some names have no dotted prefix, like this one. That is the full name, not a short form, so
  // don't add a prefix to match the neighbours.
  Register<BackKeyButton>("BackKeyButton");
  Register<UIToastServiceSettings>("Quenzo.UI.UIToastServiceSettings");
  Register<GenericDialogPopup>("Quenzo.UI.GenericDialogPopup");
  Register<ExitGameConfirmationPopup>("ExitGameConfirmationPopup");
  Register<CloseScreenButton>("Quenzo.UI.CloseScreenButton");
  Register<RestGuard>("RestGuard");
  // The prefix differs from that of the lines around it; copy the whole string when looking for a
  // name, not just its last part.
  Register<IUITransitionService>("Quenzo.Gulpix.UI.IUITransitionService");
  Register<UIScreen>("Quenzo.UI.UIScreen");
  Register<UIScreenPreloaderService>("Quenzo.UI.UIScreenPreloaderService");
  // This config stands apart from the others declared in UiConfigs.h, which are registered near
  // the end of the function.
  Register<FooterHudConfig>("FooterHudConfig");
  // There are two classes called UIScreen. The one in legacy goes under its own longer name, so
  // content that names one does not get the other.
  Register<legacy::UIScreen>("W.Scripts.UI.Controllers.UIScreen");
  Register<legacy::UIScreenController>("W.Scripts.UI.Controllers.UIScreenController");
  Register<GameStateVisibility>("W.Scripts.UI.Utils.GameStateVisibility");
  Register<GameStateInvisibility>("W.Scripts.UI.Utils.GameStateInvisibility");

  // The TimerView of this namespace; the one in common follows two lines below under another name.
  Register<TimerView>("Quenzo.UI.TimerView");
  Register<SpecialOfferTimer>("SpecialOfferTimer");
  // The one entry whose string ends in something other than the class name: content says
  // SecondsTimerView and gets common::TimerView. Searching the code for the string's last part
  // will not lead to a class of that name.
  Register<common::TimerView>("Quenzo.Optimization._Common.SecondsTimerView");

  // Toggles and buttons, part of them under UI.Elements and part under bare names.
  Register<ToggleButtonSlider>("UI.Elements.Toggles.ToggleButtonSlider");
  Register<ToggleButtonText>("UI.Elements.Toggles.ToggleButtonText");
  Register<LocalizedToggle>("UI.Elements.Toggles.LocalizedToggle");
  Register<LocalizedButton>("UI.Elements.Buttons.LocalizedButton");
  Register<ButtonHold>("UI.Elements.Buttons.ButtonHold");
  Register<HapticButton>("UI.Elements.Buttons.HapticButton");
  Register<PushButton>("PushButton");
  Register<SingleTapButton>("SingleTapButton");
  Register<PushSound>("PushSound");
  Register<GummyButtonV2>("GummyButtonV2");
  Register<HyperLinkOpener>("HyperLinkOpener");
  Register<UIEventOptOutButton>("UIEventOptOutButton");
  // CanvasFitter has a long prefix and TabletMatchFitter has none, though both are fitters; the
  // prefix tells nothing about how classes are related.
  Register<CanvasFitter>("W.Scripts.UI.Utils.CanvasFitter");
  Register<TabletMatchFitter>("TabletMatchFitter");
  Register<RoomInWindow>("RoomInWindow");
  Register<FlexibleGridLayoutGroup>("UI.Utils.FlexibleGridLayoutGroup");
  // Two font classes with separate names, for world text and UI text; content has to pick the
  // right one itself.
  Register<LocalizedWorldTextFont>("LocalizedWorldTextFont");
  Register<LocalizedUITextFont>("LocalizedUITextFont");
  Register<MultiText>("MultiText");
  Register<Billboard>("Billboard");
  Register<LookAt>("LookAt");
  Register<UITutorial>("UITutorial");

  // The animation views share the prefix Quenzo.Optimization.UIKit. They are other classes than
  // the UI animations below, even where the names are close, as with FadeAnimationView and
  // UIFadeAnimation.
  Register<FadeAnimationView>("Quenzo.Optimization.UIKit.FadeAnimationView");
  Register<MoveAnimationView>("Quenzo.Optimization.UIKit.MoveAnimationView");
  Register<UiScaleAnimationView>("Quenzo.Optimization.UIKit.UiScaleAnimationView");
  Register<AnimationSequenceController>("Quenzo.Optimization.UIKit.AnimationSequenceController");

  // The doubled UIStateToggle is part of the name; shortening it would break the match.
  Register<UIStateToggle>("Quenzo.Utils.UIStateToggle.UIStateToggle");
  // UIToast shows and hides itself through this class.
  Register<UIAnimator>("Quenzo.UI.Animation.UIAnimator");
  Register<UIMoveAnimation>("Quenzo.UI.Animation.UIMoveAnimation");
  Register<UIRotateAnimation>("Quenzo.UI.Animation.UIRotateAnimation");
  Register<UIScaleAnimation>("Quenzo.UI.Animation.UIScaleAnimation");
  Register<UISizeAnimation>("Quenzo.UI.Animation.UISizeAnimation");
  Register<UIFadeAnimation>("Quenzo.UI.Animation.UIFadeAnimation");
  Register<UIIdleAnimation>("Quenzo.UI.Animation.UIIdleAnimation");
  Register<UIAutoHideAnimator>("Quenzo.UI.Animation.UIAutoHideAnimator");

  // ZorbelButton derives from ZorbelPressable, yet each has its own line: registering one does not
  // stand in for the other.
  Register<ZorbelPressable>("Quenzo.UI.ZorbelPressable");
  Register<ZorbelButton>("Quenzo.UI.ZorbelButton");
  Register<ZorbelSelectable>("Quenzo.UI.ZorbelSelectable");
  Register<ZorbelFlash>("Quenzo.UI.ZorbelFlash");
  Register<ZorbelTextFlash>("Quenzo.UI.ZorbelTextFlash");
  Register<ZorbelPulse>("Quenzo.UI.ZorbelPulse");
  Register<ZorbelCurrencyExplosion>("Quenzo.UI.ZorbelCurrencyExplosion");
  Register<ZorbelPanel>("Quenzo.UI.ZorbelPanel");
  Register<ZorbelSlider>("Quenzo.UI.ZorbelSlider");
  // Its four bars are ZorbelSlider objects, so content that builds a health bar needs both names.
  Register<ZorbelHealthBar>("Quenzo.UI.ZorbelHealthBar");
  Register<ZorbelTimer>("Quenzo.UI.ZorbelTimer");
  Register<ZorbelLoadingPanel>("Quenzo.UI.ZorbelLoadingPanel");
  Register<ZorbelNestedScrollRect>("Quenzo.UI.ZorbelNestedScrollRect");
  Register<ZorbelSnapScrollRect>("Quenzo.UI.ZorbelSnapScrollRect");
  Register<ZorbelNavigationButton>("Quenzo.UI.ZorbelNavigationButton");
  Register<ZorbelNavigationButtonBar>("Quenzo.UI.ZorbelNavigationButtonBar");

  // Two ramp assets and the class UIColorRamp share one prefix, which repeats ColorRamp as a
  // middle part.
  Register<ColorRampAssetRGB>("Quenzo.UI.ColorRamp.ColorRampAssetRGB");
  Register<ColorRampAssetSingleChannel>("Quenzo.UI.ColorRamp.ColorRampAssetSingleChannel");
  Register<UIColorRamp>("Quenzo.UI.ColorRamp.UIColorRamp");
  Register<Text3DFont>("Quenzo.UI.Text3D.Text3DFont");
  // No prefix here, unlike Text3D and Text3DFont on either side.
  Register<LocalizedText3D>("LocalizedText3D");
  Register<Text3D>("Quenzo.UI.Text3D.Text3D");
  Register<CurvedText>("Quenzo.UI.CurvedText");
  Register<EmptyGraphic>("Quenzo.UI.EmptyGraphic");
  Register<CircularLayout>("Quenzo.UI.CircularLayout");
  Register<SnapScrollView>("Quenzo.UI.SnapScrollView");
  Register<SnapScrollViewElement>("Quenzo.UI.SnapScrollViewElement");
  Register<SliderValueText>("Quenzo.UI.SliderValueText");
  Register<ParticleEmitterRectTransformAdapter>("Quenzo.UI.ParticleEmitterRectTransformAdapter");
  // The three classes after this one have a further part, DatePicker, in their prefix.
  Register<RadialDotWidget>("Quenzo.Gulpix.UI.Widgets.RadialDotWidget");
  Register<CalendarButtonUI>("Quenzo.Gulpix.UI.Widgets.DatePicker.CalendarButtonUI");
  Register<DatePickerUI>("Quenzo.Gulpix.UI.Widgets.DatePicker.DatePickerUI");
  Register<CalendarWidget>("Quenzo.Gulpix.UI.Widgets.DatePicker.CalendarWidget");

  // The pool classes keep a prefix outside Quenzo, the same for all four.
  Register<SceneObjectPoolReference>("Game.DynamicScrollView.Scripts.DynamicPool.SceneObjectPoolReference");
  Register<PoolObjectDestroyer>("Game.DynamicScrollView.Scripts.DynamicPool.PoolObjectDestroyer");
  Register<PoolableParticle>("Game.DynamicScrollView.Scripts.DynamicPool.PoolableParticle");
  Register<PoolableParticleHolder>("Game.DynamicScrollView.Scripts.DynamicPool.PoolableParticleHolder");
  // Configs from here on go by bare class names, mixed with a few camera classes.
  Register<SagaMapConfig>("SagaMapConfig");
  Register<SkipItConfig>("SkipItConfig");
  Register<TicketsConfig>("TicketsConfig");
  Register<UIKitConfig>("UIKitConfig");
  // The only entry that passes a second argument. Without it the class would be registered like
  // all the others.
  Register<CameraFOVFollow>("CameraFOVFollow", -10);
  Register<LookAtCamera>("LookAtCamera");
  Register<UICameraStacker>("UICameraStacker");
  Register<HomeScreenConfig>("HomeScreenConfig");
  Register<UIArtStyleConfig>("UIArtStyleConfig");
}

}  // namespace game
