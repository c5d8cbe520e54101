/*
 * Switches tabs by letting the old one finish its leaving animation before the new one appears,
 * and separately shows how to await a single animator. The wanted tab changes at once, the active
 * one only after the wait, which lets an overtaken switch notice that it is out of date.
 */
#include "samples/UIAnimationSample.h"

#include "engine/base/Format.h"

namespace samples {

void UIAnimationSample::OnStarted() {
  int first = 0;
  for (int i = 0; i < int(m_tabs.size()); ++i) {
    // With several tabs active the last one wins, and with none the first tab opens.
    if (m_tabs[i].tab->IsActiveSelf()) first = i;
    m_tabs[i].Animator().ForceHide(true);
    m_tabs[i].tab->SetActive(false);
    m_tabs[i].button->clicked.Add(this, [this, i] { Start(SetActiveTab(i)); });
  }
  Start(SetActiveTab(first));
}

Task<> UIAnimationSample::SetActiveTab(int index) {
  m_wantedTab = index;
  for (int i = 0; i < int(m_tabs.size()); ++i) m_tabs[i].button->interactable = i != index;
  if (m_activeTab >= 0) {
    const Tab last = m_tabs[m_activeTab];
    co_await last.Animator().ForceHideAsync();
    // If 1 and then 2 are tapped while tab 0 leaves, the first call finds 2 wanted and stops; the
    // second shows tab 2.
    if (m_wantedTab != index || object->IsDoomed()) co_return;  // another one was chosen meanwhile, or all ends
    last.tab->SetActive(false);
  }
  m_activeTab = index;
  m_tabs[index].tab->SetActive(true);
  m_tabs[index].Animator().ForceShow();
}

void UIAnimationSample::Tab::Describe(Fields& fields) { fields(NAMED(button))(NAMED(tab)); }
void UIAnimationSample::Describe(Fields& fields) { fields(NAMED(m_tabs)); }

void UIAnimationSampleAsyncTest::OnStarted() {
  m_button->clicked.Add(this, [this] { Start(ToggleAsync()); });
}

Task<> UIAnimationSampleAsyncTest::ToggleAsync() {
  // The state is written before and after the await, so the log shows what the toggle changed.
  Log::Write(LogType::Log, Format("<color=yellow>STARTING ANIMATION: {0}</color>", m_animator->State()));
  co_await m_animator->ToggleAsync();
  Log::Write(LogType::Log, Format("<color=yellow>ANIMATION FINISHED! {0}</color>", m_animator->State()));
}

void UIAnimationSampleAsyncTest::Describe(Fields& fields) { fields(NAMED(m_button))(NAMED(m_animator)); }

}  // namespace samples
