/*
 * Declares the hub for extra modes as three layers that know each other only downwards. A button
 * opens the popup, the popup holds the pills, and a pill reports back through an event instead of
 * calling its popup.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "game/core/GameMode.h"
#include "game/core/SerializableDictionary.h"
#include "game/economy/RVButton.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/system/RemoteConfig.h"
#include "game/ui/UIScreen.h"

namespace game {

struct GameModesHubConfig : RemoteConfig {
  bool Active = false;
  int FirstLevel = 1;  // past the first-time levels
  static bool ShouldShow();
  void Describe(Fields&) override;
};

// Another kind of match, for a video or a ticket.
class GameModePill : public UIComponent {
public:
  // Raised after the payment has gone through, so whoever listens may start the match without
  // asking again.
  Event<const MatchRequest&> PlayRequested;
  void InitForMode(GameMode);
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRVCompleted(RVButton&, bool success);
  // Stays Unknown until InitForMode, which has to run before the pill's button can ask for a
  // match.
  GameMode m_mode = GameMode::Unknown;
  Ref<LocalizedText> m_titleText, m_descriptionText;
  Ref<RVButton> m_playButton;
};

class GameModesHubPopup : public UIPopup {
public:
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnCloseClicked();
  void LaunchGameMode(const MatchRequest&);
  // Decides which modes the popup can offer. ShouldShow doesn't look in here; it asks about its
  // own two modes.
  SerializableDictionary<GameMode, Ref<GameModePill>> m_pillsByMode;
  Ref<Button> m_closeButton;
};

class GameModesHubButtonController : public UIComponent {
public:
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Open();
  Ref<SceneObject> m_buttonRoot;
  Ref<Button> m_button;
};

}  // namespace game
