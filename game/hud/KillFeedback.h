#pragma once
#include "engine/motion/Animator.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/TweenAnimationCollection.h"
#include "game/hud/BaseGameHud.h"

namespace game {

struct ShowKillSignal;

class KillsVisualsSettings : public Asset {
public:
  std::vector<std::string> KillsKeys;  // of the captions: for the first kill, the second …
  void Describe(Fields&) override;
};

// Knows what is said to a streak of kills.
class KillTextDisplayer : public Component {
public:
  std::vector<std::string> GetKillTexts() const;
  void Describe(Fields&) override;

private:
  Ref<KillsVisualsSettings> m_killsVisualsSettings;
};

// How many holes the player has swallowed: hidden until the match shows it.
class KillCounterHUD : public Component, public IHudElement {
public:
  void Show() override;
  void Hide() override { m_content->SetActive(false); }
  bool ShouldBeHiddenInitially() const { return m_startHidden && m_killCount == 0; }
  void OnCreated() override, OnEnabled() override, OnStarted() override, OnDisabled() override;
  void Describe(Fields&) override;

private:
  void OnShowKillSignal(const ShowKillSignal&);
  void Listen(bool on);
  Task<> UpdateText(int count, float delay);
  Ref<SceneObject> m_content;
  Ref<Text> m_killCountText;
  float m_killCountTextUpdateDelay = 0;
  bool m_alwaysHidden = false, m_startHidden = false, m_listenersAdded = false;
  int m_killCount = 0;
};

// The points that a kill gives, with its sounds; without a banner also a caption and a row of skulls.
class KillHUD : public Component, public IHudElement {
public:
  static float GetKillSoundPitchForTotalKillCount(int total);
  void Show() override {}
  void Hide() override {}
  void OnStarted() override, OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void OnShowKillSignal(const ShowKillSignal&);
  void OnPlayerEaten();
  void ShowPoints();
  void PlaySounds(float pitch);
  void AnimateSkulls();
  Ref<KillTextDisplayer> m_killTextDisplayer;
  Ref<Text> m_killStreakText, m_pointsText;
  Ref<Animator> m_killStreakTextAnimation;
  int m_pointsAnimationStartFrame = 10;
  Ref<CanvasGroup> m_skullsCanvas;
  Ref<Transform> m_skullsParentTransform;
  Ref<SceneObject> m_skullPrefab;
  Color m_defaultPointsColor, m_percentPointsColor{1, 0.796f, 0, 1};
  int m_sum = 0, m_killCount = 0, m_lastKillCount = 0;
  Ptr<Sequence> m_killAnimationSequence;
  std::vector<std::string> m_killTexts;
};

// A banner that tells how many holes the player has swallowed, and looks the wilder the more they are.
class KillingStreakHUD : public Component, public IHudElement {
public:
  struct KillingStreakData {  // one look
    float _fontSize = 100;
    Vec3 _textPosition{0};
    Vec2 _bgSize{100};
    Color _bgColor, _outlineColor;
    Ref<Sprite> _icon;
    Vec2 _iconSize{100};
    Vec3 _iconPosition{0};
    void Describe(Fields&);
  };
  void Show() override {}
  void Hide() override {}
  void ShowKill(int count);
  static int RowFor(int killCount);
  void OnStarted() override, OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void OnShowKillSignal(const ShowKillSignal&);
  void Reset();
  void Apply(const KillingStreakData&);
  void Animate();
  Ref<CanvasGroup> _canvasGroup;
  Ref<Image> _bg, _icon;
  Ref<RectTransform> _bgTransform, _iconTransform;
  Ref<Text> _streakText;
  Ref<KillTextDisplayer> m_killTextDisplayer;
  float _fadeInDuration = 0.35f, _fadeOutDuration = 0.35f, _scaleUpDuration = 0.35f, _scaleDownDuration = 0.35f, _animationInterval = 2;
  Vec3 _scaleUpEndValue{1.25f, 1.25f, 1}, _scaleDownEndValue{0};
  Easing _scaleUpCurve = Ease::OutQuad, _scaleDownCurve = Ease::OutQuad;
  std::vector<KillingStreakData> _data;
  Ptr<Sequence> tweenFadeSequence, tweenScaleSequence;
  std::vector<std::string> m_killTexts;
};

}  // namespace game
