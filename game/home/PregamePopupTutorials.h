/*
 * Declares the component that runs the popup's tutorials: it is given the boosters widget through
 * Setup, started by ShowTutorialsIfNeeded and moved on by taps on its action button.
 */
#pragma once
#include "engine/ui/Button.h"
#include "game/economy/BoosterType.h"

namespace game {

class BoostersService;
class HardLevelService;
class HintBalloonView;
class PregameBoostersWidget;

// Explains, one at a time, what a player sees in the popup before a match for the first time.
class PregamePopupTutorials : public UIComponent {
public:
  // The names are reported as screen names when a tutorial begins.
  enum class TutorialType { None, PregameBoosterElement, LevelDifficulty, WinStreakBonus };
  void Setup(Ref<PregameBoostersWidget> boosters) { m_boostersWidget = std::move(boosters); }
  void ShowTutorialsIfNeeded(BoosterType nextPreGameBoosterTutorial);  // None: no booster was given
  // Does nothing but write a log line while no tutorial is open.
  void ContinueAction();
  void Describe(Fields&) override;

private:
  void OnEnabled() override { m_tutorialActionButton->clicked.Add(this, &PregamePopupTutorials::ContinueAction); }
  void OnDisabled() override { m_tutorialActionButton->clicked.Remove(this, &PregamePopupTutorials::ContinueAction); }
  void Begin(TutorialType, Vec3 at, float scale);
  void ShowDifficulty(HardLevelService&);
  // Expects m_boostersWidget to be set; both callers test it first.
  void ShowBooster();
  bool IsWinStreakDue() const;
  void HideAll();
  Ref<SceneObject> m_spotlight, m_hand;
  Ref<Transform> m_spotlightMask, m_difficultyElement, m_boostersBalloonArrow, m_winStreakBonusSpotlightAnchor;
  Ref<Button> m_tutorialActionButton;
  Ref<HintBalloonView> m_hardLevelBalloon, m_boostersBalloon;
  float m_winStreakBonusSpotlightScale = 1;
  // Measured in the space of the win streak anchor, so it turns and scales with it.
  Vec2 m_winStreakBonusHandOffset{0, -50};
  // Comes through Setup and is not listed in Describe, unlike the references above.
  Ref<PregameBoostersWidget> m_boostersWidget;
  TutorialType m_current = TutorialType::None;
  BoosterType m_nextPreGameBoosterTutorial = BoosterType::None;
};

}  // namespace game
