/*
 * Declares the hidden way into the debugger and the cheat buttons for a running match. Show and
 * Hide are empty in both classes, so calls through IHudElement don't change them; the cheats are
 * switched with SetActive. The session and the unblocker, found at the start, are shared by the
 * cheat methods.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/hud/BaseGameHud.h"

namespace game {

class Hole;
class HoleUnblocker;
struct RequestActivateGamePlayDebugSignal;

// Three buttons. Pressed in their order twice, they open the debugger.
class DebugMenuButtonsHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  static constexpr int DEBUG_MENU_BUTTONS_TIMES = 2;
  void OnSequenceCompleted();
  Ref<Button> m_debuggerButton0, m_debuggerButton1, m_debuggerButton2;
  // Counts finished rounds of the three buttons, not single presses.
  int m_debugMenuButtonsCounter = 0;
};

// Wins, loses and changes the running match.
class GamePlayDebugHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  // The state of m_root is the only record of whether the cheats are visible.
  bool Active() const { return m_root->IsActiveSelf(); }
  void SetActive(bool active) { m_root->SetActive(active); }
  void WinStageWithStars(int stars);

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  bool CanExecute() const;
  Hole& Player() const;
  void Kill(), WinStage(), Lose();
  void ChangeTime(int seconds), SetToTimeout();
  void ChangeLevel(int by), ChangeSkin();
  void ToggleUnblocker(), ShowUnblocker();
  void OnRequest(const RequestActivateGamePlayDebugSignal&);
  Ref<SceneObject> m_root, m_starResultsGroup, m_unblockerGroup;
  Ref<Button> m_dieButton, m_winButton, m_loseButton, m_homeLobbyButton, m_unblockerToggleButton;
  Ref<Button> m_addTimeButton, m_subtractTimeButton, m_setToTimeoutButton, m_levelUpButton, m_levelDownButton, m_changeSkinButton;
  std::vector<Ref<Button>> m_starButtons;  // for no star, one, two and three
  Ref<Image> m_unblockerOnImage, m_unblockerOffImage;
  // Both amounts are kept positive; the subtracted one is negated where it is used. As described
  // fields they can differ from these defaults.
  int m_secondsToAdd = 300, m_secondsToSubtract = 10, m_secondsBeforeTimeout = 5;
  Ptr<GameSessionService> m_gameSessionService;
  // Null if there was no session or hole at the start. The methods for the unblocker then do
  // nothing.
  Ref<HoleUnblocker> m_holeUnblocker;
};

}  // namespace game
