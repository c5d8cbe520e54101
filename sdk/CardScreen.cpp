#include "sdk/CardScreen.h"

namespace sdk {

void CardScreen::Show(const Card& card, void (*press)(int button)) {
  m_title->text = Text::Plain(Said(card.title));
  m_text->text = Text::Plain(Said(card.text));
  for (int i = 0; i < int(card.buttons.size()); ++i) {
    const Ref<SceneObject> button = Instantiate(m_button, {.parent = m_button->transform->Parent()});
    button->SetActive(true);
    button->GetBelow<Text>()->text = Said(card.buttons[i]);
    button->Get<Button>()->clicked.Add(this, [press, i] { press(i); });
  }
}

void CardScreen::Describe(Fields& fields) { fields("title", m_title)("text", m_text)("button", m_button); }

}  // namespace sdk
