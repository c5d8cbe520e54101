#include "game/home/SettingsPopup.h"

#include "engine/base/Format.h"
#include "engine/device/Application.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/BackgroundMusicConfig.h"
#include "game/feel/HapticFeedback.h"
#include "game/home/PlayerProfilePopup.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProfileService.h"
#include "game/player/PlayerProfileView.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/publisher/AdManager.h"
#include "game/publisher/NativeShareService.h"
#include "game/publisher/SupportUtils.h"
#include "game/system/ABTestLoader.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"

namespace game {

void OpenSettingsButton::OnCreated() {
  if (!m_button) m_button = Get<Button>();
  m_button->clicked.Add(this, &OpenSettingsButton::Open);
}

void OpenSettingsButton::Open() {
  HapticFeedback::OnButtonPressed();
  ServiceLocator::Global()->Get<UIService>()->OpenScreen<SettingsPopup>(UILayer::Popups);
}

// ---- The popup

void SettingsPopup::Describe(Fields& f) {
  f(NAMED(m_soundEffectsToggle))(NAMED(m_musicToggle))(NAMED(m_vibrationToggle))(NAMED(m_musicRow))(NAMED(m_vibrationRow));
  f(NAMED(m_playerProfileButton))(NAMED(m_privacyButton))(NAMED(m_contactSupportButton))(NAMED(m_playerProfileView));
  f(NAMED(m_buildNumberText));
  UIPopup::Describe(f);
}

void SettingsPopup::OnOpenPreAnimation() {
  m_mainPlayerProfileService = ServiceLocator::FindGlobal<MainPlayerProfileService>();
  m_playerProfilesProviderService = ServiceLocator::FindGlobal<PlayerProfilesProviderService>();
  m_vibrationRow->SetActive(HapticFeedback::IsSupported());
  m_musicRow->SetActive(ABTestLoader::GetRemoteConfig<BackgroundMusicConfig>()->IsActive);
  const PlayerData& player = *PlayerData::Instance();
  m_soundEffectsToggle->SetValueSilently(player.IsSfxEnabled());
  m_musicToggle->SetValueSilently(player.IsMusicEnabled());
  m_vibrationToggle->SetValueSilently(player.IsVibrationEnabled());
  m_buildNumberText->text = Format("{0} ({1})", Application::info.version, Application::info.versionCode);
  ManageListeners(true);
  RefreshProfile();
}

void SettingsPopup::ManageListeners(bool add) {
  if (m_listenersAdded == add) return;
  m_listenersAdded = add;
  auto listen = [&](auto& event, auto method) { add ? event.Add(this, method) : event.Remove(this, method); };
  listen(m_soundEffectsToggle->changed, &SettingsPopup::SetSounds);
  listen(m_musicToggle->changed, &SettingsPopup::SetMusic);
  listen(m_vibrationToggle->changed, &SettingsPopup::SetVibration);
  listen(m_playerProfileButton->clicked, &SettingsPopup::OpenProfile);
  listen(m_privacyButton->clicked, &SettingsPopup::OpenPrivacy);
  listen(m_contactSupportButton->clicked, &SettingsPopup::ContactSupport);
  if (m_mainPlayerProfileService) listen(m_mainPlayerProfileService->ProfileChanged, &SettingsPopup::RefreshProfile);
}

void SettingsPopup::SetSounds(bool on) {
  PlayerData::Instance()->SetSfxEnabled(on);
  PlayerData::Instance()->SaveData();
}

void SettingsPopup::SetMusic(bool on) {
  PlayerData::Instance()->SetMusicEnabled(on);
  PlayerData::Instance()->SaveData();
}

void SettingsPopup::SetVibration(bool on) {
  PlayerData::Instance()->SetVibrationEnabled(on);
  PlayerData::Instance()->SaveData();
}

void SettingsPopup::RefreshProfile() {
  if (m_playerProfilesProviderService) m_playerProfileView->Setup(m_playerProfilesProviderService->GetLocalPlayerProfile());
}

void SettingsPopup::OpenProfile() { ServiceLocator::Global()->Get<UIService>()->OpenScreen<PlayerProfilePopup>(UILayer::Popups); }
void SettingsPopup::OpenPrivacy() { AdManager::ShowGDPRSettings(); }

void SettingsPopup::ContactSupport() {
  const auto [subject, body] = SupportUtils::GetDefaultSupportEmailSubjectAndBody(true);
  ServiceLocator::Global()->Get<NativeShareService>()->SendEmail(SupportUtils::ReadSettings().address, subject, body);
}

// ---- Signing in

void SignInWithGoogleButton::Describe(Fields& f) {
  f(NAMED(_signInWithGoogleButton))(NAMED(_loginInText));
  f.Operation<&SignInWithGoogleButton::CALLBACK_BUTTON_LogInWithGoogle>("CALLBACK_BUTTON_LogInWithGoogle");
}

void SignInWithGoogleButton::SetupSignInWithGoogle() {
  object->SetActive(ABTestLoader::GetRemoteConfig<SignInWithGoogleConfig>()->Enabled);
}

void SignInWithGoogleButton::SetAsLoggedIn() {
  _signInWithGoogleButton->interactable = false;
  _loginInText->text = LocalizationService::Text("LOGGED IN");
}

}  // namespace game
