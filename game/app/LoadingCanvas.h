#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// The first picture: how far the start has got, or that it has failed.
class LoadingCanvas : public Component {
public:
  void ShowProgress(float share);
  void ShowFailure(const std::string& damagedFile);  // "": it isn't known
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  Ref<RectTransform> m_logo;
  Ref<Slider> m_bar;
  Ref<CanvasGroup> m_barGroup;
  Ref<Text> m_percentage;
  Ref<LocalizedText> m_failure;
};

// The version, the step that the start has reached, and the milliseconds until then.
class VersionSetter : public Component {
public:
  Ref<Text> versionText;
  void UpdateVersionCode(int step, float timestamp);
  void Describe(Fields&) override;

private:
  void OnCreated() override { UpdateVersionCode(0, 0); }
};

// Which of four pictures the game starts with: as remote configuration said at the last start.
class NewSplashScreensABTestController : public Component {
public:
  static constexpr const char* ACTIVE_SPLASH_SCREEN_KEY = "NewSplashScreensABTestController.ActiveSplashScreenId";
  void InitBrindle();  // once remote configuration is there
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  Ref<SceneObject> _controlSplashScreen, _cuteMonsterSplashScreen, _purpleHoleSplashScreen, _animatedHoleSplashScreen;
};

}  // namespace game
