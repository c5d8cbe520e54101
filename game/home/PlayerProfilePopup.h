/*
 * Declares the profile popup, its scrolling list of pictures and the small profile view that opens
 * it. Each picture is one shared data object: the scroll view owns the full set, and the cell
 * views in the reused lines point at whichever ones they show. Choices climb by events from cell
 * data to scroll view to popup, which holds them until the save.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/RecyclingList.h"
#include "game/player/PlayerProfileView.h"
#include "game/ui/UIScreen.h"
#include "game/ui/UIStateToggle.h"

namespace game {
using namespace engine;

class MainPlayerProfileService;
class PlayerProfilesProviderService;

struct PlayerProfileUIUtils {
  static bool ValidateCharacterInput(char32_t addedChar);  // letters without accents, digits, "!", "-" and "_"
  // Checks the length only, 4 to 12 bytes; which characters may appear is settled earlier, while
  // typing.
  static bool ValidatePlayerName(const std::string& name);
  static void SendAnalytic(bool firstTime, const std::string& oldName, const std::string& newName, const std::string& oldAvatar,
                           const std::string& newAvatar);
};

struct PlayerProfileAvatarsCellData : Object {  // one picture to choose; its id is its name
  std::string id;
  Ref<Sprite> sprite;
  bool isSelected = false;
  // Passes the cell itself, so a single handler in the scroll view serves all the pictures.
  Event<PlayerProfileAvatarsCellData&> Selected;
  void Select() { Selected.Raise(*this); }
};

class PlayerProfileAvatarsCellView : public UIComponent {
public:
  void Init(Ptr<PlayerProfileAvatarsCellData>);  // none: an empty place
  void Refresh();
  bool HasData() const { return bool(m_data); }
  void Describe(Fields&) override;

private:
  void OnButtonClicked();
  Ref<SceneObject> m_root;
  Ref<UIStateToggle> m_stateToggle;
  Ref<Image> m_image;
  Ref<Button> m_button;
  Ptr<PlayerProfileAvatarsCellData> m_data;
  // Stays true for the view's whole life, however often Init gives it other data.
  bool m_listenersAdded = false;
};

class PlayerProfileAvatarsCellLine : public ListCell {  // a row of them
public:
  using Cells = std::vector<Ptr<PlayerProfileAvatarsCellData>>;
  void Init(const Cells&, int startingIndex);
  void RefreshCellView() override;
  // The scroll view asks the prefab for this, so all lines get the same height.
  float Size() const { return Rectangle().Size().y; }
  // The number of views set up in the prefab decides the columns, and the counting of lines and
  // the jumps follow from it.
  int Columns() const { return int(m_cellViews.size()); }
  void Describe(Fields&) override;

private:
  std::vector<Ref<PlayerProfileAvatarsCellView>> m_cellViews;
};

class PlayerProfileAvatarsScrollView : public UIComponent, public ListDataSource {
public:
  Event<std::string> AvatarSelectedChanged;
  // The highlighted id. It can differ from the popup's m_avatarSelected: for a player without a
  // known picture it names the standard one, while the popup keeps the stored id.
  std::string AvatarIdSelected;
  // Initialize must come before ReloadData, as it makes this object the scroller's source. Dispose
  // drops the cells, and ReloadData fills them again at the next opening.
  void Initialize(), ReloadData(), Refresh(), Dispose();
  void ScrollTo(const std::string& id);
  int GetNumberOfCells() override;
  float GetCellViewSize() override { return m_cellLinePrefab->Size(); }
  Ref<ListCell> GetCellView(int dataIndex, int cellIndex) override;
  int Columns() const { return m_cellLinePrefab->Columns(); }
  void Describe(Fields&) override;

private:
  void OnAvatarSelected(PlayerProfileAvatarsCellData&);
  Ref<PlayerProfileAvatarsCellLine> m_cellLinePrefab;
  Ref<RecyclingList> m_scroller;
  PlayerProfileAvatarsCellLine::Cells m_cellsData;
};

struct PlayerProfilePopupParams : IUIScreenParams {
  std::string titleLocalizationKey = "TXT_SETTINGS_PLAYER_PROFILE_TITLE";
};

// The player's name and picture. Nothing changes until a valid save.
class PlayerProfilePopup : public UIPopupOf<PlayerProfilePopupParams> {
public:
  // Compares values, not edits: typing another name and then the old one again is no change, and
  // neither is clearing the field.
  bool IsThereChangesOnPlayerName() const { return NameToSave() != m_previousName; }
  bool IsThereChangesOnAvatar() const { return m_avatarSelected != m_previousAvatar; }
  bool IsThereChangesOnProfile() const { return IsThereChangesOnPlayerName() || IsThereChangesOnAvatar(); }
  void Describe(Fields&) override;

private:
  // An empty field means "keep the name", so an empty name is never saved in place of an existing
  // one.
  std::string NameToSave() const { return m_nameInputField->Value().empty() ? m_previousName : m_nameInputField->Value(); }
  void OnInitialize() override;
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  // Uses the popup's own choice, so with an empty stored id the list stays at its top, where the
  // standard picture is.
  void OnOpenPostAnimation() override { m_avatarsScrollView->ScrollTo(m_avatarSelected); }
  void OnClosePostAnimation() override;
  void OnBackButton() override { DiscardChanges(); }
  void ManageListeners(bool add);
  void OnAvatarSelectedChanged(std::string avatarId);
  void OnNameInputSelected();
  // Any edit takes the error away and brings the rule back; the length isn't judged again until
  // the next save.
  void OnNameChanged(std::string) { ShowRule(); }
  void ShowRule();     // and no error any more
  void PointAtRule();  // what was typed is no letter for a name
  void OnSaveButtonClicked();
  void DiscardChanges();
  static void ShowToast(const char* localizationKey);

  Ref<LocalizedText> m_titleText, m_errorMessageText;
  Ref<Image> m_profileFrame, m_profileImage;
  Ref<InputField> m_nameInputField;
  Ref<Button> m_saveButton, m_closeButton;
  Ref<SceneObject> m_nameRule;  // in the error's place
  Ref<PlayerProfileAvatarsScrollView> m_avatarsScrollView;
  Ptr<MainPlayerProfileService> m_profile;
  Ptr<PlayerProfilesProviderService> m_profiles;
  // The first two are set on opening and stay fixed until the next one; only m_avatarSelected
  // follows the taps.
  std::string m_previousName, m_previousAvatar, m_avatarSelected;
  bool m_listenersAdded = false;
};

class PlayerProfileViewHUD : public UIComponent {  // the player himself, to be tapped
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnProfileChanged();
  void OnPlayerProfileButtonClicked();
  Ref<PlayerProfileView> m_playerProfileView;
  Ref<Button> m_button;
};

}  // namespace game
