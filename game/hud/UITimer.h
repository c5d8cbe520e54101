#pragma once
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// A plain clock that a template can hold; added time is counted up before one's eyes.
class UITimer : public UIComponent {
public:
  void SetTime(int seconds);  // ignored while time is being added
  void AddTime(int oldTime, int newTime);
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void Write(int seconds);
  Ref<RectTransform> contentRectTransform;
  Ref<Text> timeText;
  Vec3 stageProgressionPosition{0};  // in levels
  bool isAddingTime = false;
};

// Three, two, one, go.
class UICountdown : public UIComponent {
public:
  void Show();
  void Hide();
  void HideContentInstant();
  void SetCountdown(int countdown);
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  Ref<SceneObject> content, m_CountdownContent, m_TapToStartContent;
  Ref<Text> countdownTextTMP;
};

}  // namespace game
