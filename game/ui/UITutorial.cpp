/*
 * Switches the tutorial's parts on and off and fades the whole through one alpha. Each method that
 * shows or hides stops the running fade first, or it would go on pulling alpha to 0.
 */
#include "game/ui/UITutorial.h"

namespace game {

void UITutorial::StopFade() {
  if (m_FadeTween) m_FadeTween->Kill();
}

void UITutorial::ShowInstant(bool showBackground) {
  StopFade();
  content->alpha = 1;  // it may have been hidden before
  if (m_BG) m_BG->SetActive(showBackground);
  content->object->SetActive(true);
}

// HideContentInstant may have switched picture and text off, and ShowInstant leaves them so.
void UITutorial::Show(bool showBackground) {
  ShowInstant(showBackground);
  m_TutorialImage->SetActive(true);
  m_Text->SetActive(true);
}

void UITutorial::Hide() {
  StopFade();
  m_FadeTween = Tween::To(PropertyOf(*content, &CanvasGroup::alpha), 0, 0.3f);
}

void UITutorial::HideContentInstant(bool showBackground) {
  StopFade();
  if (m_BG) m_BG->SetActive(showBackground);
  m_TutorialImage->SetActive(false);
  m_Text->SetActive(false);
}

}  // namespace game
