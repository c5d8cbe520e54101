#pragma once
#include "game/economy/SkinsManager.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class Image;
class LocalizedText;
class ScrollView;
class Text;
class Toggle;
}  // namespace engine

namespace game {

class RVButton;
class SkinsScreen;
struct RewardedVideoSkinConfig;

// A hole on its card.
class SkinsScreenCellView : public UIComponent {
public:
  void Init(Ref<SkinParameters>, Ref<SkinsScreen>);
  void Refresh();
  void SelectAnimation();
  Task<> Celebrate();  // a new one
  Ref<SkinParameters> Skin() const { return m_skin; }
  void Describe(Fields&) override;

private:
  void OnSelectButtonClick();
  bool IsLevelToCome() const;
  void TellHowToUnlock() const;
  Ref<SkinParameters> m_skin;
  int m_unlockLevel = 0;  // that brings it; 0: none does
  Ref<SkinsScreen> m_parentScreen;
  Ref<Image> m_characterIcon, m_bgImage;
  Ref<Text> m_characterNameText;
  Ref<LocalizedText> m_unlockLevelText;
  Ref<SceneObject> m_check, m_lock, m_confettiVFX;
  Ref<Button> m_selectButton;
  Ref<Sprite> m_unlockedBgSprite, m_selectedBgSprite, m_lockedBgSprite;
};

// All holes to wear, in three tabs; the next classic one can be bought, unseen.
class SkinsScreen : public UIScreenOf<UIScreenEmptyParameters> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  struct Tab {
    SkinCategory Category = SkinCategory::Classic;
    Ref<Toggle> Button;
    Ref<SceneObject> Content;  // the cards' parent
    Ref<Text> ProgressText;
    void Describe(Fields&);
  };
  static int GetNextRandomUnlockCost();
  static Ref<SkinParameters> TakeRandomSkin(bool free);  // a locked classic one; it is worn at once
  void SelectCategory(SkinCategory);
  void RefreshTabs();
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnRefresh() override { RefreshTabs(); }
  void OnBackButton() override;
  void OnClosePostAnimation() override;
  void OnUnlockRandomCharacterButtonClick();
  void OnSkinRVCompleted(RVButton&, bool success);
  void UnlockRandomCharacter(bool free);
  void HandleButtonsVisibility();
  void ScrollTo(const Ref<SkinParameters>&);  // on the chosen tab
  Task<> ScrollToSelected();
  void Track(const char* event) const;

  std::vector<Tab> m_tabs;
  std::map<SkinCategory, SkinsManager::List> m_shownSkins;
  Ref<ScrollView> m_scroller;
  Ref<SceneObject> m_cellTemplate, m_buttonsKnob;
  Ref<Button> m_unlockWithCoinsButton;
  Ref<Text> m_unlockPrice;
  Ref<RVButton> m_unlockWithRvButton;
  std::vector<Ref<SkinsScreenCellView>> m_cells;
  Color m_chosenColor, m_otherColor;  // of the tabs' progress
  SkinCategory m_currentCategory = SkinCategory::Classic;
};

}  // namespace game
