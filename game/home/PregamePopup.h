/*
 * Declares the popup a player sees before a match and the parts it is built from. PregamePopup has
 * the play button and the texts, and holds a PregameBoostersWidget that keeps its views by booster
 * type and a PregamePopupTutorials that can point at one of those views. A view's events hand over
 * the view itself, while the widget's events carry a BoosterType, which is also what the popup's
 * own handlers take. Button handlers are added on enabling or on focus and removed on the opposite
 * step.
 */
#pragma once
#include <map>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "game/economy/BoosterType.h"
#include "game/meta/PregamePopupParams.h"
#include "game/meta/WinStreakBonusScreens.h"
#include "game/ui/UIScreen.h"

namespace game {

class BoostersService;
class HardLevelsServiceSettings;
class PregamePopupTutorials;
enum class LevelDifficulty;

struct PregameAnalytics {
  // The video offers report through this as well: the map offer sends special_levels, the mode
  // offer special_modes.
  enum class PregameSourceType { saga_map, map_4x, special_modes, special_levels };
  static void SendPlayPressed(PregameSourceType);
};

// A booster to take along. A tap chooses it, or leads to more when there is none left.
class PregameBoosterUIView : public UIComponent {
public:
  struct TextKeys {
    static constexpr const char *Free = "TXT_PREGAME_BOOSTER_FREE", *RequiredLevel = "TXT_PREGAME_BOOSTER_REQ_LVL";
  };
  // The view passes itself, so a listener can ask Type() and State() without looking it up.
  Event<PregameBoosterUIView&> OnBuyMoreOpen, OnBuyMoreClose;
  BoosterType Type() const { return m_type; }
  PregameBoosterState State() const { return m_state; }
  void Init(BoosterType, int amount);
  void Describe(Fields&) override;

private:
  // Must stay paired with OnDisabled: a handler left behind could be added again on the next
  // enabling, and one tap would then select twice.
  void OnEnabled() override { m_selectButton->clicked.Add(this, &PregameBoosterUIView::OnSelected); }
  void OnDisabled() override { m_selectButton->clicked.Remove(this, &PregameBoosterUIView::OnSelected); }
  void OnSelected();
  void Apply(PregameBoosterState);
  Ref<Button> m_selectButton;
  Ref<Image> m_icon, m_background;
  Ref<Text> m_amountText, m_unlockLevelText;
  Ref<SceneObject> m_lock, m_plus, m_selectedMarker;
  BoosterType m_type = BoosterType::None;
  PregameBoosterState m_state = PregameBoosterState::Locked;
  int m_amount = 0;
};

class PregameBoostersWidget : public UIComponent {  // all that can be taken along
public:
  Event<BoosterType> OnBuyMoreOpen, OnBuyMoreClose;
  // Gives the widget's own map and not a copy, so the reference must not outlive the widget.
  const std::map<BoosterType, Ref<PregameBoosterUIView>>& BoosterViewsByType() const { return m_boosterViewsByType; }
  void InitializeWithCurrentBoosters();
  // The result can be empty: the booster tutorial tests it and gives up when the type has no view.
  Ref<PregameBoosterUIView> GetBoosterView(BoosterType) const;
  void Describe(Fields&) override;

private:
  Ref<Transform> m_boostersParent;
  Ref<SceneObject> m_boosterViewTemplate;
  std::map<BoosterType, Ref<PregameBoosterUIView>> m_boosterViewsByType;
};

// Stands between the home and the match: which level comes, how hard it is, and what to take along.
class PregamePopup : public UIPopupOf<PregamePopupParams> {
public:
  void Describe(Fields&) override;

protected:
  void OnInitialize() override;
  void OnRefresh() override;
  void OnOpenPreAnimation() override;
  void OnOpenPostAnimation() override;
  // Play is heard only while the popup has focus, so it does nothing while another screen holds
  // it.
  void OnGetFocus() override { m_playButton->clicked.Add(this, &PregamePopup::OnPlayClick); }
  void OnLoseFocus() override { m_playButton->clicked.Remove(this, &PregamePopup::OnPlayClick); }
  void OnClosePostAnimation() override;
  virtual void SetDifficulty(LevelDifficulty, const HardLevelsServiceSettings&);
  virtual void UpdateTexts();
  virtual void SetDifficulty(LevelDifficulty);
  virtual void UpdatePreGameBoosters();
  virtual BoosterType GiveFreePregameBoosterIfNeeded();
  virtual void OnPlayClick();
  virtual void OnBuyMoreOpen(BoosterType), OnBuyMoreClose(BoosterType);
  Ref<LocalizedText> m_titleText;

private:
  void ShowLevelRace();
  Ref<LocalizedText> m_difficultyText;
  Ref<Text> m_boosterPromptText;
  Ref<PregameBoostersWidget> m_boostersWidget;
  Ref<PregamePopupTutorials> m_tutorial;
  Ref<Transform> m_featuresContainer;  // may be none
  Ref<Button> m_playButton;
  std::vector<Ref<SceneObject>> m_hardLevelDecorations;
  Ref<Image> m_awning, m_playImage;
  Ref<Text> m_playLabel;
  Color m_normalOutline, m_hardOutline;
  Ref<Sprite> m_normalAwning, m_hardAwning, m_normalPlay, m_hardPlay;
  BoosterType m_tutorialFreeBooster = BoosterType::None;
};

class PregamePopup_WinStreakBonus : public PregamePopup {  // and how far the streak has come
public:
  void Describe(Fields&) override;

protected:
  using PregamePopup::SetDifficulty;
  // Overrides only the one-argument form. The using line keeps the two-argument form visible here,
  // since a function declared in a derived class hides all base overloads of the same name.
  void SetDifficulty(LevelDifficulty) override;

private:
  Ref<WinStreakBonusWidget> m_streak;
};

}  // namespace game
