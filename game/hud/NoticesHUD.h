#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/hud/BaseGameHud.h"

namespace game {

class Perk;
class PerksService;
struct InsideBoundsSignal;
struct OutOfBoundsSignal;

// Stands as long as no adverts come because the player has that perk.
class TimedNoAdsHUD : public Component, public IHudElement {
public:
  void Show() override { m_content->SetActive(true); }
  void Hide() override { m_content->SetActive(false); }
  void Refresh();
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override { f(NAMED(m_content)); }

private:
  void OnPerkChanged(Perk&);
  Ref<SceneObject> m_content;
  Ptr<PerksService> m_perksService;
};

// Calls the player back who has left the map.
class OutOfBoundsHUD : public Component, public IHudElement {
public:
  void Show() override { m_container->SetActive(true); }
  void Hide() override { m_container->SetActive(false); }
  void OnCreated() override { Hide(); }
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override { f(NAMED(m_container)); }

private:
  void OnOutOfBounds(const OutOfBoundsSignal&) { Show(); }
  void OnInsideBounds(const InsideBoundsSignal&) { Hide(); }
  Ref<SceneObject> m_container;
};

// Notices that share a place: only the first of them that stands there now is seen, the others wait behind it. Whichever is seen can be
// read before a more urgent one takes its place.
class NoticePlace : public Component {
public:
  void OnFrame() override;
  void Describe(Fields& f) override { f(NAMED(m_notices))(NAMED(m_yielding))(NAMED(m_victory)); }

private:
  bool IsRivalBehind(const RectTransform& plate) const;
  Ref<RectTransform> m_yielding;            // part of a notice that isn't worth a rival it hides
  std::vector<Ref<CanvasGroup>> m_notices;  // the most urgent first; one stands while an object right below its own can be seen
  Ref<CanvasGroup> m_victory;               // the only one that still matters once the level is won
  Ref<CanvasGroup> m_seen;
  float m_secondsSeen = 0;
};

}  // namespace game
