#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "game/ui/ConditionalTrigger.h"
#include "game/ui/UIScreen.h"

namespace game {

class BoostPlayRVButton;
class DioramaPreviewer;
class HomeScreenDifficulty;
class HomeScreenWidget;
class RVButton;
class SagaMapController;
class SagaMapInitializer;
class StageProgressionMainMenuView;
struct WidgetDestroyedSignal;
struct WidgetInstantiatedSignal;

// The lobby: the row of levels, the play button and the widgets, before the world that the player is in.
class HomeScreen : public UIScreen {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::ExitGame; }
  bool IsLevelUnlockAnimationNeeded() const;  // a level was won, and the map hasn't moved on yet
  Task<> LaunchLevelUnlockAnimationAsync();
  void UpdateContent();
  void DEBUG_Refresh(), DEBUG_OnPreviousLevelClick(), DEBUG_OnNextLevelClick();
  void Describe(Fields&) override;

  struct LevelUnlockAnimationTriggerStrategy : IConditionalTriggerStrategy {
    std::string TriggerId() const override { return "LevelUnlockAnimationTriggerStrategy"; }
    bool CanBePostponed() const override { return false; }
    bool ShouldTrigger() const override;
    Task<> ExecuteAndAwaitAsync(Token) override;
  };

private:
  void OnInitialize() override;
  void OnFinalize() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void SetupDioramaPreview();
  void ShowLevelStepper();  // to developers
  void OnLevelUnlockAnimationFinished();
  void OnWidgetInstantiated(const WidgetInstantiatedSignal&);
  void OnWidgetDestroyed(const WidgetDestroyedSignal&);
  void OnBoostPlayClicked(RVButton&);
  void OnBoostPlayCompleted(RVButton&, bool success);

  Ref<RVButton> m_boostPlayRVButton;
  Ref<BoostPlayRVButton> m_boostPlayRVButtonContent;
  Ref<UIAnimator> m_playButtonAnimator;
  Ref<StageProgressionMainMenuView> m_stageProgressionMainMenuView;
  Ref<SagaMapInitializer> m_sagaMapInitializer;
  Ref<HomeScreenDifficulty> m_homeScreenDifficulty;
  Ref<DioramaPreviewer> m_dioramaPreviewer;  // none: the scene's
  Ref<SceneObject> m_screenBackground, m_screenContent, m_debugRoot, m_debugPanel;
  Ref<Button> m_debugPreviousLevelButton, m_debugNextLevelButton;
  Ref<SagaMapController> m_sagaMap;
  bool m_wasLevelUnlockAnimationLaunched = false, m_levelUnlockAnimationFinished = false;
  std::vector<Ref<HomeScreenWidget>> m_widgets;
};

// Leads into the match. A popup in which it stands closes first.
class HomePlayButton : public UIComponent {
public:
  void SetLevel(int levelIndex);
  void OnClickPlay();
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnEnabled() override { m_playButton->clicked.Add(this, &HomePlayButton::OnClickPlay); }
  void OnDisabled() override { m_playButton->clicked.Remove(this, &HomePlayButton::OnClickPlay); }
  Ref<Button> m_playButton;
  Ref<LocalizedText> m_playButtonText;
  std::string m_controlTextKey = "TXT_PLAY", m_noSagaMapTextKey = "TXT_LEVEL_X";
};

class BoostPlayRVButton : public UIComponent {  // offers a bigger start for a video, where no popup before the match does
public:
  void SetActive(bool active);
};

}  // namespace game
