#pragma once
#include <map>

#include "game/home/FooterButton.h"

namespace game {

struct FooterHudConfig;
class LevelsService;
enum class GameStateLegacy;
class GameStateController;

struct FooterButtonSelectionEventArgs {
  FooterButtonType PreviousSelectedButton, NewSelectedButton;
};

// The row of tabs at the home's lower edge. A highlight slides under the chosen one.
class FooterController : public UIComponent {
public:
  static constexpr FooterButtonType DefaultButton = FooterButtonType::Home;
  static constexpr int CenterButtonIndex = 2;
  static constexpr float AnimDuration = 0.18f;
  Event<const FooterButtonSelectionEventArgs&> FooterButtonSelectionStarted, FooterButtonSelectionCompleted;
  Ref<FooterButton> CurrentButtonSelect;
  bool IsNavigating = false;

  void Initialize();
  void Select(FooterButtonType type) { Start(SelectAsync(type, false)); }
  Ref<FooterButton> GetButton(FooterButtonType) const;      // none: there is no such tab
  void TrySetLockState(FooterButtonType, int unlockLevel);  // locked below this level, counted from 1
  void RecalculateHighlightAnchors();
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnResized() override;
  void OnUIStateChanged(Ref<GameStateController>, GameStateLegacy previous);
  void OnCurrentLevelChanged() { UpdateLocks(); }
  void SetThreeButtonLayout();
  void UpdateLocks();
  Task<> SelectAsync(FooterButtonType, bool isForced);
  std::vector<Ref<FooterButton>> ActiveButtons() const;
  Vec2 SelectedSize() const { return m_buttonSize * m_selectedButtonSizeMultiplier; }

  bool m_autoButtonSize = false;
  Vec2 m_buttonSize{354, 204}, m_selectedButtonSizeMultiplier{1};
  std::vector<Ref<FooterButton>> m_buttons;
  Ref<RectTransform> m_selectionHighlight;
  std::vector<float> m_highlightAnchors;  // its place for each active tab
  Ptr<FooterHudConfig> m_config;
  Ptr<LevelsService> m_levelsService;
  std::map<FooterButtonType, Ref<FooterButton>> m_buttonsByType;
};

}  // namespace game
