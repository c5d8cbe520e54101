/*
 * Keeps a row of tabs in step with a scroll view. A click only asks the scroll view for a page;
 * the tabs change their looks when it answers with SnapStart, and further clicks are ignored until
 * SnapEnd tells that it rests.
 */
#include "game/ui/ZorbelNavigationButtonBar.h"

#include "game/ui/ZorbelNavigationButton.h"
#include "game/ui/ZorbelSnapScrollRect.h"

namespace game {

void ZorbelNavigationButtonBar::OnCreated() {
  m_buttons = object->GetAllBelow<ZorbelNavigationButton>(true);
  targetScrollRect->SnapStart.Add(this, &ZorbelNavigationButtonBar::OnSnapStart);
  targetScrollRect->SnapEnd.Add(this, &ZorbelNavigationButtonBar::OnSnapEnd);
}

Ref<ZorbelNavigationButton> ZorbelNavigationButtonBar::TabOf(int page) const {
  // Page -1, which SnapStart gives as the old page the first time, ends up here with no tab, as
  // does a page beyond the last tab.
  return page >= 0 && page < int(m_buttons.size()) ? m_buttons[page] : nullptr;
}

void ZorbelNavigationButtonBar::OnSnapStart(int oldItemIndex, int newItemIndex) {
  m_snapping = true;
  if (const Ref<ZorbelNavigationButton> tab = TabOf(oldItemIndex)) tab->ShowInactive();
  if (const Ref<ZorbelNavigationButton> tab = TabOf(newItemIndex)) tab->ShowActive(true);
}

void ZorbelNavigationButtonBar::ButtonClick(int index) {
  if (!m_snapping) targetScrollRect->SetItemIndex(index);
}

void ZorbelNavigationButtonBar::Describe(Fields& fields) {
  fields(NAMED(targetScrollRect)).Operation<&ZorbelNavigationButtonBar::ButtonClick>("ButtonClick");
}

}  // namespace game
