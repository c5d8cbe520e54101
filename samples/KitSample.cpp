/*
 * Wires a page of controls: tabs that act as one choice, a button that adds coins, a dropdown for
 * the language.
 */
#include "samples/KitSample.h"

#include <algorithm>

#include "engine/ui/Localization.h"

namespace samples {

void KitSample::OnStarted() {
  for (const Ref<Toggle>& chosen : m_tabs)
    chosen->changed.Add(this, [this, chosen](bool) {
      // Tapping the chosen tab again leaves it on.
      for (const Ref<Toggle>& tab : m_tabs) tab->SetValueSilently(tab == chosen);
    });
  // The text itself holds the number: "250" becomes "350".
  m_moreCoins->clicked.Add(this, [this] { m_coins->text = std::to_string(std::stoi(m_coins->text) + 100); });
  const std::vector<std::string>& languages = m_language->options;
  // Set before the handler is added, so showing the current language does not set it again.
  m_language->SetValue(int(std::ranges::find(languages, Localization::Language()) - languages.begin()));
  m_language->changed.Add(this, [this](int option) { Localization::SetLanguage(m_language->options[option]); });
}

void KitSample::Describe(Fields& fields) { fields(NAMED(m_tabs))(NAMED(m_moreCoins))(NAMED(m_coins))(NAMED(m_language)); }

}  // namespace samples
