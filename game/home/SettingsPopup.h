#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/system/RemoteConfig.h"
#include "game/ui/UIScreen.h"

namespace game {

class MainPlayerProfileService;
class PlayerProfilesProviderService;
class PlayerProfileView;

class OpenSettingsButton : public UIComponent {
public:
  void Describe(Fields& f) override { f(NAMED(m_button)); }

private:
  void OnCreated() override;
  void Open();
  Ref<Button> m_button;  // none: the one beside it
};

// Sound, vibration, the player's profile, privacy and help.
class SettingsPopup : public UIPopup {
public:
  void RefreshProfile();
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override { ManageListeners(false); }
  void ManageListeners(bool add);
  void SetSounds(bool), SetMusic(bool), SetVibration(bool);
  void OpenProfile(), OpenPrivacy(), ContactSupport();
  Ref<Toggle> m_soundEffectsToggle, m_musicToggle, m_vibrationToggle;
  Ref<SceneObject> m_musicRow, m_vibrationRow;
  Ref<Button> m_playerProfileButton, m_privacyButton, m_contactSupportButton;
  Ref<PlayerProfileView> m_playerProfileView;
  Ref<Text> m_buildNumberText;
  Ptr<MainPlayerProfileService> m_mainPlayerProfileService;
  Ptr<PlayerProfilesProviderService> m_playerProfilesProviderService;
  bool m_listenersAdded = false;
};

struct SignInWithGoogleConfig : RemoteConfig {
  bool Enabled = false;
  void Describe(Fields& f) override { f(NAMED(Enabled)); }
};

class SignInWithGoogleButton : public UIComponent {  // the sign-in itself belongs to the start of the game
public:
  void SetAsLoggedIn();
  void CALLBACK_BUTTON_LogInWithGoogle() {}
  void Describe(Fields&) override;

private:
  void OnCreated() override { SetupSignInWithGoogle(); }
  void SetupSignInWithGoogle();
  Ref<Button> _signInWithGoogleButton;
  Ref<Text> _loginInText;
};

}  // namespace game
