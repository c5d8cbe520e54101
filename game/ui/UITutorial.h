/*
 * Declares an overlay that starts inactive, with a background that may be none.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

namespace game {
using namespace engine;

class UITutorial : public UIComponent {  // a picture and a word over the screen
public:
  void Show(bool showBackground);
  void ShowInstant(bool showBackground);
  void Hide();
  // Takes away picture and text only; content stays active and keeps its alpha, so the background
  // can remain.
  void HideContentInstant(bool showBackground);
  void Describe(Fields& fields) override { fields(NAMED(m_BG))(NAMED(m_TutorialImage))(NAMED(m_Text))(NAMED(content)); }

private:
  void OnCreated() override { content->object->SetActive(false); }
  void StopFade();
  Ref<SceneObject> m_BG, m_TutorialImage, m_Text;
  Ref<CanvasGroup> content;
  // The latest fade, held so that the next call can stop it.
  Ptr<Tween> m_FadeTween;
};

}  // namespace game
