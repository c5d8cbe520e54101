#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/UIParticles.h"
#include "game/hud/BaseGameHud.h"
#include "game/ui/TimerView.h"

namespace game {

class PowerupsService;
enum class PowerUpType;
struct GameHudConfig;

// The match's clock.
class GameTimeHUD : public Component, public IHudElement {
public:
  void OnStarted() override;
  void OnDestroyed() override;
  void Show() override { m_container->SetActive(true); }
  void Hide() override { m_container->SetActive(false); }
  virtual void StartTimer(double seconds) { m_timer->StartTimer(seconds); }
  virtual void AddTime(int secondsToAdd) { m_timer->AddTime(secondsToAdd); }
  virtual void OnGamePaused(bool paused) { paused ? m_timer->PauseTimer() : m_timer->ResumeTimer(); }
  void Describe(Fields&) override;

protected:
  Ref<SceneObject> m_container;
  Ref<TimerView> m_timer;
  Ptr<GameSessionService> m_gameSessionService;
};

// The same with a bar, and with a warning near the end. It stands beside a plain one that has the same timer: that one is driven,
// this one paints at each tick.
class GameTimeHUD_Reviewed : public GameTimeHUD {
public:
  struct TintByTimeGroup {
    Gradient TintGradient;  // from the match's start to its end
    std::vector<Ref<Graphic>> GraphicsToTint;
    void Describe(Fields&);
  };
  struct TextAnimationSettings {
    int SecondsThreshold = 30;
    engine::Color Color{1, 0, 0, 1};
    float Duration = 0.75f;
    Easing Ease = engine::Ease::OutQuad;
    void Describe(Fields&);
  };
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnGamePaused(bool) override {}
  void AddTime(int) override {}
  void Describe(Fields&) override;

private:
  void OnTick(Duration remaining);
  void UpdateVisuals(float share);  // of the match that remains
  void FlashText();
  void UpdateOverlay(double remaining);
  Ref<Image> m_fillImage;
  std::vector<TintByTimeGroup> m_tintByTimeGroups;
  TextAnimationSettings m_textWarningAnimationSettings;
  Ref<UIParticles> m_timeWarningOverlay;  // optional
  int m_timeWarningOverlaySecondsThreshold = 10;
  Ptr<Tween> m_textWarningColorTween;
  Color m_textOriginalColor;
  Ptr<GameHudConfig> m_gameHudConfig;
};

// How many seconds more there are: they fly from the hole to the clock.
class HoleVFXMoreTimeText : public Component {
public:
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void OnPowerUpTriggered(PowerUpType);
  Ref<Text> m_text;
  Ptr<PowerupsService> m_powerups;
  Ptr<Sequence> m_flight;  // there when the clock begins to count them
  Vec3 m_start{0};
  int m_seconds = 0;
};

// The last five seconds, large.
class FinalRemainingTimeHUD : public Component, public IHudElement {
public:
  void Show() override;
  void Hide() override { m_container->SetActive(false); }
  void StartTimer(double seconds) { m_timer->StartTimer(seconds); }
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void OnTimeLeftChanged(int seconds);
  Ref<SceneObject> m_container, m_edge;  // the edge is red: hurry, or all is lost
  Ref<TimerView> m_timer;
  Ptr<GameSessionService> m_gameSessionService;
};

}  // namespace game
