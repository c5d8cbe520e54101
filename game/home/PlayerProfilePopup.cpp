/*
 * Lets the player choose a name and a picture, and writes them to MainPlayerProfileService only on
 * a save that passes the checks. On opening, the popup takes a snapshot of the current name and
 * avatar, fills the list of pictures and starts listening. A tap travels from the cell's data to
 * the scroll view, which moves the highlight, and on to the popup, which keeps its own choice.
 * Saving compares that choice and the input field with the snapshot. The view on the home screen
 * redraws itself when the profile service reports a change.
 */
#include "game/home/PlayerProfilePopup.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/motion/Tween.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/HapticFeedback.h"
#include "game/player/PlayerProfileService.h"
#include "game/player/PlayerProfileView.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"
#include "game/ui/UIToastService.h"

namespace game {

// Works on one code point and knows only ASCII, so a space or an "é" (0xE9) falls outside the
// ranges and is refused.
bool PlayerProfileUIUtils::ValidateCharacterInput(char32_t c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '!' || c == '-' || c == '_';
}

// size() counts bytes, which equals letters here because the input filter lets only ASCII through.
// "Max" (3) fails, while names of 4 and of 12 pass.
bool PlayerProfileUIUtils::ValidatePlayerName(const std::string& name) { return name.size() >= 4 && name.size() <= 12; }

// Old and new values are both sent even where they are equal, so a change of picture alone arrives
// with the same name twice.
void PlayerProfileUIUtils::SendAnalytic(bool firstTime, const std::string& oldName, const std::string& newName,
                                        const std::string& oldAvatar, const std::string& newAvatar) {
  Brindle::TrackCustomEvent(
      "player_change_profile_info",
      {{"first_time", firstTime}, {"old_name", oldName}, {"new_name", newName}, {"old_avatar", oldAvatar}, {"new_avatar", newAvatar}});
}

// ---- The pictures

void PlayerProfileAvatarsCellView::Describe(Fields& f) { f(NAMED(m_root))(NAMED(m_stateToggle))(NAMED(m_image))(NAMED(m_button)); }

// The list reuses its lines, so this runs many times on one view. The exchange lets only the first
// run add the click listener; otherwise one tap would call Select several times.
void PlayerProfileAvatarsCellView::Init(Ptr<PlayerProfileAvatarsCellData> data) {
  if (!std::exchange(m_listenersAdded, true)) m_button->clicked.Add(this, &PlayerProfileAvatarsCellView::OnButtonClicked);
  m_data = std::move(data);
  Refresh();
}

// Without data the whole place is hidden, and the early return keeps the lines below from reading
// a null m_data.
void PlayerProfileAvatarsCellView::Refresh() {
  m_root->SetActive(HasData());
  if (!HasData()) return;
  m_image->sprite = m_data->sprite;
  m_stateToggle->SetState(m_data->isSelected ? "Selected" : "Unselected");
}

void PlayerProfileAvatarsCellView::OnButtonClicked() {
  if (m_data) m_data->Select();
}

void PlayerProfileAvatarsCellLine::Describe(Fields& f) { f(NAMED(m_cellViews)); }

// Places past the end get null data and hide themselves. With 10 pictures in 4 columns, the line
// starting at 8 shows pictures 8 and 9 and leaves two places empty. Every place is set, so nothing
// stays from the line's earlier use.
void PlayerProfileAvatarsCellLine::Init(const Cells& cells, int startingIndex) {
  for (int i = 0; i < Columns(); ++i)
    m_cellViews[i]->Init(startingIndex + i < int(cells.size()) ? cells[startingIndex + i] : Ptr<PlayerProfileAvatarsCellData>());
}

void PlayerProfileAvatarsCellLine::RefreshCellView() {
  for (const Ref<PlayerProfileAvatarsCellView>& view : m_cellViews) view->Refresh();
}

void PlayerProfileAvatarsScrollView::Describe(Fields& f) { f(NAMED(m_cellLinePrefab))(NAMED(m_scroller)); }

void PlayerProfileAvatarsScrollView::Initialize() { m_scroller->source = this; }

// Builds the cells anew from the provider. It sets AvatarIdSelected without raising
// AvatarSelectedChanged, so falling back to the standard picture only moves the highlight and
// doesn't count as a change in the popup.
void PlayerProfileAvatarsScrollView::ReloadData() {
  const auto profiles = ServiceLocator::Global()->Get<PlayerProfilesProviderService>();
  AvatarIdSelected = ServiceLocator::Global()->Get<MainPlayerProfileService>()->Avatar();
  m_cellsData.clear();
  const Ref<Sprite> standard = profiles->GetDefaultProfilePicture();
  if (standard && !profiles->GetProfileAvatarByName(AvatarIdSelected)) AvatarIdSelected = standard->name;  // he hasn't chosen yet
  for (const Ref<Sprite>& sprite : profiles->GetAllProfileAvatars()) {
    const auto cell = Make<PlayerProfileAvatarsCellData>();
    cell->id = sprite->name;
    cell->sprite = sprite;
    cell->isSelected = cell->id == AvatarIdSelected;
    cell->Selected.Add(this, &PlayerProfileAvatarsScrollView::OnAvatarSelected);
    const bool comesFirst = standard && cell->id == standard->name;
    // The standard picture goes to the front wherever the provider lists it; the others keep their
    // order.
    m_cellsData.insert(comesFirst ? m_cellsData.begin() : m_cellsData.end(), cell);
  }
  m_scroller->Reload();
}

// Counts lines, not pictures, rounding up: 10 pictures in 4 columns give 13 / 4 = 3 lines, and no
// pictures give 3 / 4 = 0. The line prefab needs at least one cell view, or this divides by zero.
int PlayerProfileAvatarsScrollView::GetNumberOfCells() { return (int(m_cellsData.size()) + Columns() - 1) / Columns(); }

Ref<ListCell> PlayerProfileAvatarsScrollView::GetCellView(int dataIndex, int) {
  const auto line = m_scroller->Take(m_cellLinePrefab).As<PlayerProfileAvatarsCellLine>();
  line->Init(m_cellsData, dataIndex * Columns());
  return line;
}

// Recomputing the flag of every cell keeps one id selected at a time. The flags must change before
// Refresh, because the views read them from the shared data.
void PlayerProfileAvatarsScrollView::OnAvatarSelected(PlayerProfileAvatarsCellData& selected) {
  AvatarIdSelected = selected.id;
  for (const auto& cell : m_cellsData) cell->isSelected = cell->id == AvatarIdSelected;
  Refresh();
  AvatarSelectedChanged.Raise(AvatarIdSelected);
}

void PlayerProfileAvatarsScrollView::Refresh() { m_scroller->RefreshCells(); }

void PlayerProfileAvatarsScrollView::ScrollTo(const std::string& id) {
  const auto found = std::find_if(m_cellsData.begin(), m_cellsData.end(), [&](const auto& cell) { return cell->id == id; });
  if (!id.empty() && found != m_cellsData.end()) m_scroller->JumpTo(int(found - m_cellsData.begin()) / Columns(), 0, -0.5f, 1);
}

void PlayerProfileAvatarsScrollView::Dispose() {
  m_cellsData.clear();
  m_scroller->Clear();
}

// ---- The popup

void PlayerProfilePopup::Describe(Fields& f) {
  f(NAMED(m_titleText))(NAMED(m_errorMessageText))(NAMED(m_profileFrame))(NAMED(m_profileImage))(NAMED(m_nameInputField));
  f(NAMED(m_saveButton))(NAMED(m_closeButton))(NAMED(m_nameRule))(NAMED(m_avatarsScrollView));
  UIPopupOf::Describe(f);
}

void PlayerProfilePopup::OnInitialize() {
  m_profile = ServiceLocator::Global()->Get<MainPlayerProfileService>();
  m_profiles = ServiceLocator::Global()->Get<PlayerProfilesProviderService>();
  m_avatarsScrollView->Initialize();
  // Asked for each added character. A refused one never reaches the field, and the rule is shown
  // and punched so that the player sees why.
  m_nameInputField->accepts = [this](std::string_view, int, char32_t added) {
    const bool isAccepted = PlayerProfileUIUtils::ValidateCharacterInput(added);
    if (!isAccepted) PointAtRule();
    return isAccepted;
  };
}

void PlayerProfilePopup::OnConfigureWithParams() {
  if (!ScreenParams().titleLocalizationKey.empty()) m_titleText->Show(ScreenParams().titleLocalizationKey);
}

// The snapshot comes before the field is filled, since all the IsThereChanges tests compare with
// it and an empty field stands for m_previousName.
void PlayerProfilePopup::OnOpenPreAnimation() {
  ShowRule();
  m_previousName = m_profile->ShownName();
  m_previousAvatar = m_profile->Avatar();
  const PlayerProfile profile = m_profiles->GetLocalPlayerProfile();
  m_profileFrame->color = profile.m_FrameColor();
  m_nameInputField->placeholder->text = m_previousName;  // gives way to the first letter
  // A player who never changed his name gets an empty field with the name as placeholder.
  // NameToSave then returns the previous name, so saving untouched is no change.
  m_nameInputField->SetValueSilently(m_profile->NameChanged() ? m_previousName : "");
  m_avatarSelected = m_previousAvatar;
  m_profileImage->sprite = profile.m_ProfilePicture();  // the standard one while he hasn't chosen any
  m_avatarsScrollView->ReloadData();
  ManageListeners(true);
}

void PlayerProfilePopup::OnClosePostAnimation() {
  ManageListeners(false);
  m_avatarsScrollView->Dispose();
}

// Adds or removes the same set of listeners. Asking twice for the same state does nothing, so a
// handler can't be added double, and a new one put in this list is also removed on closing.
void PlayerProfilePopup::ManageListeners(bool add) {
  if (std::exchange(m_listenersAdded, add) == add) return;
  auto listen = [&](auto& event, auto method) { add ? event.Add(this, method) : event.Remove(this, method); };
  listen(m_nameInputField->selected, &PlayerProfilePopup::OnNameInputSelected);
  listen(m_nameInputField->changed, &PlayerProfilePopup::OnNameChanged);
  listen(m_saveButton->clicked, &PlayerProfilePopup::OnSaveButtonClicked);
  listen(m_closeButton->clicked, &PlayerProfilePopup::DiscardChanges);
  listen(m_avatarsScrollView->AvatarSelectedChanged, &PlayerProfilePopup::OnAvatarSelectedChanged);
}

void PlayerProfilePopup::ShowRule() {
  m_errorMessageText->object->SetActive(false);
  m_nameRule->SetActive(true);
}

void PlayerProfilePopup::PointAtRule() {
  ShowRule();
  Tween::Punch(*m_nameRule->transform, 0.1f, 0.3f);
}

void PlayerProfilePopup::OnNameInputSelected() { HapticFeedback::OnButtonPressed(); }

// An id the provider doesn't know is logged and leaves the popup's picture and choice as they
// were.
void PlayerProfilePopup::OnAvatarSelectedChanged(std::string avatarId) {
  const Ref<Sprite> picture = m_profiles->GetProfileAvatarByName(avatarId);
  if (!picture) return LogChannels::PlayerProfile.LogError("[PlayerProfilePopup] Avatar not found in database: " + avatarId);
  HapticFeedback::OnButtonPressed();
  m_profileImage->sprite = picture;
  m_avatarSelected = avatarId;
}

// The toast is optional: if the texts or the toast service is missing, nothing is shown and the
// caller goes on.
void PlayerProfilePopup::ShowToast(const char* key) {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  const auto toasts = ServiceLocator::FindGlobal<UIToastService>();
  if (texts && toasts) toasts->Show(texts->GetTranslation(key));
}

// All checks come before the first setter, so a refused name leaves the profile untouched and the
// popup open for another try.
void PlayerProfilePopup::OnSaveButtonClicked() {
  if (!IsThereChangesOnProfile()) {
    ShowToast("TXT_SETTINGS_PLAYER_PROFILE_NO_CHANGES");
    return Close();
  }
  const std::string name = NameToSave();
  // The length is checked only for a changed name, so an older name outside the limits doesn't
  // stop the player from saving a new picture.
  if (IsThereChangesOnPlayerName() && !PlayerProfileUIUtils::ValidatePlayerName(name)) {
    m_nameRule->SetActive(false);
    m_errorMessageText->object->SetActive(true);
    return m_errorMessageText->Show("TXT_SETTINGS_CHANGE_PLAYER_NAME_ERROR");
  }
  // Has to be read before the setters below, which raise these flags and would make every save
  // look like a later one.
  const bool isFirstChange = !m_profile->NameChanged() && !m_profile->AvatarChanged();
  if (IsThereChangesOnPlayerName()) {
    m_profile->SetName(name);
    m_profile->SetNameChanged(true);
  }
  if (IsThereChangesOnAvatar()) {
    m_profile->SetAvatar(m_avatarSelected);
    m_profile->SetAvatarChanged(true);
  }
  m_profile->Save();
  // The old values come from the snapshot, because the profile already holds the new ones by now.
  PlayerProfileUIUtils::SendAnalytic(isFirstChange, m_previousName, name, m_previousAvatar, m_avatarSelected);
  ShowToast("TXT_SETTINGS_PLAYER_PROFILE_CHANGES_SAVED");
  Close();
}

// The profile itself needs no undoing, as only a save writes to it; the chosen picture goes back
// to the snapshot.
void PlayerProfilePopup::DiscardChanges() {
  if (!IsThereChangesOnProfile()) return;
  ShowToast("TXT_SETTINGS_PLAYER_PROFILE_CHANGES_NOT_SAVED");
  m_avatarSelected = m_previousAvatar;
}

// ---- On the home screen

void PlayerProfileViewHUD::Describe(Fields& f) { f(NAMED(m_playerProfileView))(NAMED(m_button)); }

// Draws once by hand, because ProfileChanged tells only of later changes.
void PlayerProfileViewHUD::OnCreated() {
  OnProfileChanged();
  if (const auto profile = ServiceLocator::FindGlobal<MainPlayerProfileService>())
    profile->ProfileChanged.Add(this, &PlayerProfileViewHUD::OnProfileChanged);
  m_button->clicked.Add(this, &PlayerProfileViewHUD::OnPlayerProfileButtonClicked);
}

// Takes this view off the service's event, which would otherwise go on calling a destroyed object.
// The service may already be gone, hence FindGlobal.
void PlayerProfileViewHUD::OnDestroyed() {
  if (const auto profile = ServiceLocator::FindGlobal<MainPlayerProfileService>()) profile->ProfileChanged.RemoveAll(this);
}

void PlayerProfileViewHUD::OnProfileChanged() {
  if (const auto profiles = ServiceLocator::FindGlobal<PlayerProfilesProviderService>())
    m_playerProfileView->Setup(profiles->GetLocalPlayerProfile(), true);
}

void PlayerProfileViewHUD::OnPlayerProfileButtonClicked() {
  ServiceLocator::Global()->Get<UIService>()->OpenScreen<PlayerProfilePopup>(UILayer::Popups);
}

}  // namespace game
