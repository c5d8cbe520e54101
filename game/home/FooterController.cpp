/*
 * Runs the row of tabs: it sets up the buttons, moves the highlight, sizes the tabs and locks them
 * by level. Initialize has to come first, since it reads the config and fills the map behind
 * GetButton; until then OnResized returns at once. Both a tap and a new layout go through
 * SelectAsync, a tap as a plain call and a layout as a forced one. The highlight's place depends
 * on a tab's index among the active buttons, so m_buttons has to keep the order seen on screen.
 */
#include "game/home/FooterController.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/levels/LevelsService.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/system/GameStateController.h"
#include "game/system/ShellConfigs.h"
#include "game/ui/UiConfigs.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

void FooterController::Describe(Fields& f) {
  f(NAMED(m_autoButtonSize))(NAMED(m_buttonSize))(NAMED(m_selectedButtonSizeMultiplier))(NAMED(m_buttons))(NAMED(m_selectionHighlight));
  UIComponent::Describe(f);
}

void FooterController::Initialize() {
  m_config = ABTestLoader::GetRemoteConfig<FooterHudConfig>();
  m_levelsService = ServiceLocator::FindGlobal<LevelsService>();
  for (size_t i = 0; i < m_buttons.size(); ++i) {
    m_buttons[i]->Initialize(this, int(i));
    // If two buttons share a type, the later one wins here, while both stay in the row.
    m_buttonsByType[m_buttons[i]->Type()] = m_buttons[i];
  }
  Select(DefaultButton);
  GameStateController::onGameStateChanged().Add(this, &FooterController::OnUIStateChanged);
  if (m_levelsService) m_levelsService->CurrentLevelChanged.Add(this, &FooterController::OnCurrentLevelChanged);
  if (m_config->ThreeButtonLayoutActive) SetThreeButtonLayout();
  // Comes last, so that sizes and anchors are worked out from the tabs the layout above has left
  // active. It also selects the current tab again.
  OnResized();
}

void FooterController::OnEnabled() {
  // A player without a won match gets no footer while the onboarding level is switched on.
  const bool isNew = sdk::AnalyticsStorageHelper::GetSuccessfulGameCount() == 0;
  if (isNew && ABTestLoader::GetRemoteConfig<KelmhouseConfig>()->OnboardingLevel) object->SetActive(false);
}

void FooterController::OnDestroyed() {
  // The game state event is static and outlives the footer; left subscribed, it would call into a
  // destroyed object.
  GameStateController::onGameStateChanged().RemoveAll(this);
  if (m_levelsService) m_levelsService->CurrentLevelChanged.RemoveAll(this);
}

Ref<FooterButton> FooterController::GetButton(FooterButtonType type) const {
  const auto found = m_buttonsByType.find(type);
  return found == m_buttonsByType.end() ? Ref<FooterButton>() : found->second;
}

std::vector<Ref<FooterButton>> FooterController::ActiveButtons() const {
  std::vector<Ref<FooterButton>> active;
  for (const Ref<FooterButton>& button : m_buttons)
    if (button->object->IsActiveSelf()) active.push_back(button);
  return active;
}

// ---- Locks

void FooterController::SetThreeButtonLayout() {  // home changes places with the holes, and stands in the middle
  const Ref<FooterButton> home = GetButton(FooterButtonType::Home), holes = GetButton(FooterButtonType::Characters);
  if (home && holes) {
    home->transform->SetSiblingIndex(holes->transform->SiblingIndex());
    // The list follows the move on screen. Otherwise ActiveButtons would give home the anchor of
    // the holes' tab, and the highlight would slide to the wrong place.
    std::iter_swap(std::find(m_buttons.begin(), m_buttons.end(), home), std::find(m_buttons.begin(), m_buttons.end(), holes));
  }
  UpdateLocks();
  // In this layout both tabs must have a ClosedFooterButton as their strategy, or be absent from
  // the row.
  for (const FooterButtonType type : {FooterButtonType::Diorama, FooterButtonType::Map4X})
    if (const Ref<FooterButton> button = GetButton(type)) button->Strategy().As<ClosedFooterButton>()->Hide();
}

void FooterController::UpdateLocks() {
  if (!m_config->ThreeButtonLayoutActive) return;
  TrySetLockState(FooterButtonType::Store, m_config->UnlockStoreLevel);
  TrySetLockState(FooterButtonType::Characters, m_config->UnlockHolesLevel);
}

void FooterController::TrySetLockState(FooterButtonType type, int unlockLevel) {
  const Ref<FooterButton> button = GetButton(type);
  // The level index counts from 0 and unlockLevel from 1. With unlockLevel 5, index 3 gives 4 < 5
  // and locks the tab, while index 4 gives 5 < 5 and opens it. An unlockLevel of 0 or 1 locks
  // nothing.
  const bool isLocked = GameData::CurrentLevelIndex() + 1 < unlockLevel;
  // Only a change passes, so a new level that alters nothing leaves the button and the currency
  // slots alone.
  if (!button || button->IsLocked() == isLocked) return;
  button->LockByLevel(isLocked, unlockLevel);
  Ptr<CurrencyBarUIService> counters;
  if (type == FooterButtonType::Store && ServiceLocator::TryGetSceneService(counters)) counters->LockCurrencySlots(isLocked);
}

// ---- Choosing a tab

Task<> FooterController::SelectAsync(FooterButtonType type, bool isForced) {
  if (!isForced && CurrentButtonSelect && CurrentButtonSelect->Type() == type) co_return;
  const Ref<GameStateController> state = GameStateController::Instance();
  // Both flags stay up until the chosen tab's strategy has finished. A forced selection merely
  // redraws the same tab and leaves them as they are.
  auto setNavigating = [&](bool is) {
    if (isForced) return;
    IsNavigating = is;
    if (state) state->IsFooterNavigating = is;
  };
  setNavigating(true);
  const FooterButtonSelectionEventArgs selection{CurrentButtonSelect ? CurrentButtonSelect->Type() : DefaultButton, type};
  FooterButtonSelectionStarted.Raise(selection);

  const Ref<FooterButton> chosen = GetButton(type);
  const std::vector<Ref<FooterButton>> active = ActiveButtons();
  // A tab that isn't active gets the index active.size(). That equals the number of anchors, so
  // the check below leaves the highlight where it is.
  const int index = int(std::find(active.begin(), active.end(), chosen) - active.begin());
  // The old tab is told the index of the new one, not its own.
  if (CurrentButtonSelect) CurrentButtonSelect->Unselect(index);
  RecalculateHighlightAnchors();
  const TweenOptions slide{.ease = Ease::OutQuint, .clock = Clock::Unscaled};
  if (index < int(m_highlightAnchors.size())) {
    RectTransform& highlight = *m_selectionHighlight;
    // Ends a slide still under way, so that two tweens don't pull the highlight to different
    // places after quick taps.
    Tween::KillAll(highlight);
    Tween::To(AxisOf(PropertyOf(highlight, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition), 0),
              m_highlightAnchors[index], AnimDuration, slide);
  }
  for (const Ref<FooterButton>& button : m_buttons) {
    RectTransform& place = *button->Place();
    Tween::KillAll(place);
    Tween::To(PropertyOf(place, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta), button == chosen ? SelectedSize() : m_buttonSize,
              AnimDuration, slide);
  }
  chosen->OnSelected();
  // Set before the wait, so a second tap on the same tab meanwhile ends at the first line of this
  // method.
  CurrentButtonSelect = chosen;
  // Quietly turns a cancelled wait into a bool. The navigating flags are lowered either way, but
  // Completed is raised just for a wait that ran to its end.
  const bool wasCancelled = co_await Quietly(chosen->Strategy()->OnBeforeSelectionCompletedAsync(Lifetime()));
  setNavigating(false);
  if (!wasCancelled) FooterButtonSelectionCompleted.Raise(selection);
}

void FooterController::OnResized() {
  if (!m_config) return;
  const std::vector<Ref<FooterButton>> active = ActiveButtons();
  if (m_autoButtonSize && !active.empty()) {
    const Vec2 room = active[0]->transform->Parent().As<RectTransform>()->Size();
    // The chosen tab counts as multiplier.x widths and the rest as one each. With 1100 of room,
    // five tabs and 1.5, the width is 1100 / (1.5 + 4) = 200: one tab of 300 and four of 200 fill
    // the row.
    m_buttonSize = {room.x / (m_selectedButtonSizeMultiplier.x + float(active.size() - 1)), room.y};
    m_selectionHighlight->SetSizeDelta({SelectedSize().x, m_selectionHighlight->SizeDelta().y});
  }
  RecalculateHighlightAnchors();
  // With no current tab, SelectAsync skips Unselect and reports DefaultButton as the previous one.
  // Listeners hear both selection events again after a resize.
  const Ref<FooterButton> chosen = std::exchange(CurrentButtonSelect, nullptr);
  if (chosen) Start(SelectAsync(chosen->Type(), true));
}

void FooterController::RecalculateHighlightAnchors() {
  const int count = int(ActiveButtons().size());
  m_highlightAnchors.clear();
  // Places are measured from the middle of the row: three tabs of 200 give -200, 0 and 200, four
  // give -300, -100, 100 and 300. The larger size of the chosen tab cancels out in a centred row,
  // so the plain width is enough.
  for (int i = 0; i < count; ++i) m_highlightAnchors.push_back(m_buttonSize.x * (float(i) - float(count - 1) / 2));
}

void FooterController::OnUIStateChanged(Ref<GameStateController> state, GameStateLegacy) {
  object->SetActive(state->IsFooterVisible());
  // SelectAsync uses the button without a check, so a row without this tab must not get that far.
  if (state->CurrentState() == GameStateLegacy::DioramaBuilding && GetButton(FooterButtonType::Diorama)) Select(FooterButtonType::Diorama);
}

}  // namespace game
