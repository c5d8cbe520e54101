#pragma once
#include "engine/motion/Curve.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/hud/BaseGameHud.h"

namespace engine {
class Camera;
}

namespace game {

class FallingObject;
class Hole;
class UIAnimator;

// An arrow at the screen's edge, to a rival or a power-up that is out of sight.
class UIIndicator : public UIComponent {
public:
  void SetTarget(Ref<Hole>);
  const Ref<Hole>& TargetHole() const { return m_targetHole; }
  void SetPowerupTarget(Ref<Transform>);
  void SetPlayerHole(Ref<Hole>);
  void UpdatePosition(bool forceUpdate);
  void SetNameText(const std::string& text, Color);
  void SetLevelText(int level, Color);
  Rect LabelArea() const { return m_labels ? AreaOf(*m_labels) : Rect(); }  // in its parent
  Rect ArrowArea() const { return AreaOf(m_arrowImage->Rectangle()); }
  static float Remoteness(const Ref<UIIndicator>&);  // who is least remote is named; who is named counts as nearer, or names would flicker
  bool IsNamed() const { return m_labels && m_labels->object->IsActive(); }
  void ShowLabels(bool show) {
    if (m_labels && m_labels->object->IsActiveSelf() != show) m_labels->object->SetActive(show);
  }
  static Vec2 EdgePoint(Vec2 from, Vec2 direction);  // where a ray leaves the screen, in shares of it
  float PlaceOnRim() const;                          // how far round the screen's edge it belongs
  float RimLength() const;
  void StepAside(const RectTransform* thumb);  // along the edge, from under its circle; none: nobody steers
  void FadeArrow();
  float aside = 0;
  bool isCrowdedOut = false;  // a nearer one points the same way
  void OnCreated() override, OnEnabled() override, OnStarted() override, OnDestroyed() override;
  void Describe(Fields&) override;

private:
  Rect AreaOf(const RectTransform& part) const;
  void PointTo(const Transform& target, bool force);
  Vec2 RimSize() const;  // on which the arrow's middle goes round
  void ShowTarget();
  void HideName();
  Ref<Image> m_arrowImage;
  Ref<CanvasGroup> m_arrowLook;
  Ref<RectTransform> m_labels;  // beside the arrow, away from the edge
  Ref<Text> m_nameText, m_levelText;
  Ref<UIAnimator> m_nameShowHideAnimator;
  Gradient m_weakOpponentGradient;
  float m_weakOpponentCycleTime = 1;
  Ref<SceneObject> m_powerup;
  Ref<Camera> m_mainCamera;
  Ref<Hole> m_targetHole, m_playerHole;
  Ref<Transform> m_uniqueObjTarget;
  Ref<FallingObject> m_uniqueFallingObject;
  Color m_mainColor;
  Vec2 m_edge{0};
  int m_shownLevel = 0;
};

class IndicatorsHUD : public Component, public IHudElement {
public:
  void Show() override {}
  void Hide() override {}
  void AddIndicator(Ref<Transform> center, Ref<Hole> target, Ref<Hole> playerHole);  // still until the match begins
  Ref<UIIndicator> AddPowerupIndicator(Ref<Transform> powerup, Ref<Hole> playerHole);
  // Whether a place in that transform lies on the hole or its rim, as the camera shows them.
  static bool IsOn(const Hole&, const Rect& area, const Transform& here);
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  Ref<UIIndicator> Make(Ref<Transform> parent);
  std::vector<Ref<UIIndicator>> Shown() const;
  void KeepArrowsApart();
  void KeepLabelsApart();
  void NameHolesInSight(std::vector<Rect>& taken) const;
  void NameArrows(std::vector<Rect>& taken) const;
  std::vector<Rect> Boards() const;
  Ref<UIIndicator> m_prefab_control, m_prefab_reviewed;
  std::vector<Ref<Transform>> m_boards;  // names keep below what is seen of them
  std::vector<Ref<UIIndicator>> _indicators;
};

}  // namespace game
