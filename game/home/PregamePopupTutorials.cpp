/*
 * Picks at most one tutorial when asked, in a fixed order: level difficulty, then the given
 * booster, then the win streak. All of them share one spotlight, mask and action button, which
 * Begin switches on and HideAll switches off, and m_current tells which one is open. A tap on the
 * action button runs ContinueAction, which records what was seen and either moves from the
 * difficulty straight on to the booster or closes everything. Setup has to come first, as without
 * the boosters widget the booster tutorial is passed over.
 */
#include "game/home/PregamePopupTutorials.h"

#include "engine/base/Json.h"
#include "engine/ui/RectTransform.h"
#include "game/core/ServiceLocator.h"
#include "game/home/PregamePopup.h"
#include "game/levels/HardLevelService.h"
#include "game/levels/HintBalloonView.h"
#include "game/meta/BoostersService.h"
#include "game/meta/WinStreakBonusScreens.h"
#include "game/publisher/ILoggerExceptionService.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"

namespace game {

void PregamePopupTutorials::Describe(Fields& f) {
  f(NAMED(m_spotlight))(NAMED(m_hand))(NAMED(m_spotlightMask))(NAMED(m_difficultyElement))(NAMED(m_boostersBalloonArrow));
  f(NAMED(m_winStreakBonusSpotlightAnchor))(NAMED(m_tutorialActionButton))(NAMED(m_hardLevelBalloon));
  f(NAMED(m_boostersBalloon))(NAMED(m_winStreakBonusSpotlightScale))(NAMED(m_winStreakBonusHandOffset));
}

void PregamePopupTutorials::ShowTutorialsIfNeeded(BoosterType next) {
  // Stored before any return, because ContinueAction needs it later, when the difficulty tutorial
  // was shown first and the booster is still to come.
  m_nextPreGameBoosterTutorial = next;
  Ptr<HardLevelService> levels;
  // Without the level service no tutorial is shown at all, not even the booster or win streak
  // ones, which don't use it.
  if (!ServiceLocator::TryGetSceneService(levels)) {
    if (const auto logger = ServiceLocator::FindGlobal<ILoggerExceptionService>())
      logger->LogException(std::make_exception_ptr(MissingReference("HardLevelsService is missing. Cannot show tutorials.")));
    return;
  }
  if (m_difficultyElement && levels->MustShowDifficultyTutorialForCurrentLevel()) return ShowDifficulty(*levels);
  if (m_boostersWidget && next != BoosterType::None) return ShowBooster();
  if (!IsWinStreakDue()) return;
  Begin(TutorialType::WinStreakBonus, m_winStreakBonusSpotlightAnchor->Position(), m_winStreakBonusSpotlightScale);
  // Only this tutorial uses the hand, so Begin leaves it alone and HideAll puts it away.
  m_hand->SetActive(true);
  // The offset is in the anchor's own space, and the 1 in the last place makes the matrix apply
  // its translation too. For an unrotated anchor at (200, 300) with scale 1, the offset (0, -50)
  // puts the hand at (200, 250); with scale 2 it would be at (200, 200).
  m_hand->transform->SetPosition(Vec3(m_winStreakBonusSpotlightAnchor->ToWorld() * Vec4(m_winStreakBonusHandOffset, 0, 1)));
}

void PregamePopupTutorials::Begin(TutorialType type, Vec3 at, float scale) {
  m_current = type;
  // The enumerator's name is what gets reported, so renaming a TutorialType value also changes the
  // screen name in the tracked data.
  Brindle::TrackCustomEvent("screen_view", {{"screen_name", EnumName(type)}, {"screen_type", "PregamePopupTutorials"}});
  m_tutorialActionButton->object->SetActive(true);
  m_spotlight->SetActive(true);
  m_spotlightMask->SetPosition(at);
  m_spotlightMask->SetLocalScale(Vec3(scale));
}

void PregamePopupTutorials::ShowDifficulty(HardLevelService& levels) {
  const HardLevelsServiceSettings& look = *levels.Settings();
  const Vec3 at = m_difficultyElement->Position();
  Begin(TutorialType::LevelDifficulty, at, look._tutorialSpotlightScale);
  // Here the offset is added to the local height that the world position gave: 310 with an offset
  // of 15 becomes 325.
  m_spotlightMask->SetLocalPosition(m_spotlightMask->LocalPosition() + Vec3(0, look._tutorialSpotlightVerticalOffset, 0));
  const Ref<Transform> balloon = m_hardLevelBalloon->transform;
  balloon->SetPosition(at);
  const Vec3 local = balloon->LocalPosition();
  // The balloon takes only its x and z from the element. Its local height is replaced by the
  // offset, not moved by it: (40, 310, 0) with an offset of -120 becomes (40, -120, 0).
  balloon->SetLocalPosition({local.x, look._tutorialSpeechBubbleVerticalOffset, local.z});
  m_hardLevelBalloon->SetText(levels.GetTutorialTextForLevelDifficulty(levels.GetCurrentLevelDifficulty()));
  m_hardLevelBalloon->Show(true);
}

void PregamePopupTutorials::ShowBooster() {
  const Ptr<BoostersService> boosters = ServiceLocator::Global()->Get<BoostersService>();
  const Ref<PregameBoosterUIView> view = m_boostersWidget->GetBoosterView(m_nextPreGameBoosterTutorial);
  // Tested before Begin, so no screen view is reported for a booster without a view. HideAll is
  // needed because the spotlight may still be on from the difficulty tutorial.
  if (!view) return HideAll();
  const BoostersData& look = boosters->BoostersData();
  const Vec3 at = view->transform->Position();
  Begin(TutorialType::PregameBoosterElement, at, look.GetTutorialSpotlightScale);
  m_boostersBalloon->SetText(
      LocalizationService::Text(look.HintText(m_nextPreGameBoosterTutorial), std::to_string(boosters->SandglassTime())));
  m_boostersBalloon->Show(false);  // at its full size, or its arrow would find no place; all before it is drawn
  RectTransform& balloon = m_boostersBalloon->Rectangle();
  // The balloon is placed by the whole widget and then shifted vertically, while the spotlight
  // sits on the single view.
  balloon.SetPosition(m_boostersWidget->transform->Position());
  balloon.SetAnchoredPosition(balloon.AnchoredPosition() + Vec2(0, look.GetTutorialSpeechBubbleVerticalPositionOffset));
  const Vec3 arrow = m_boostersBalloonArrow->Position();
  // Only x follows the booster, so the arrow slides along the balloon without leaving its edge: an
  // arrow at (120, 80, 0) and a view at x 300 give (300, 80, 0).
  m_boostersBalloonArrow->SetPosition({at.x, arrow.y, arrow.z});
  m_boostersBalloon->Hide(false);
  m_boostersBalloon->Show(true);
}

bool PregamePopupTutorials::IsWinStreakDue() const {
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  // The order matters: the anchor and the service may both be missing, and the service is asked
  // only once it is known to exist.
  return m_winStreakBonusSpotlightAnchor && streak && streak->IsActive() && !streak->IsLocked() && !streak->IsTutorialCompleted();
}

void PregamePopupTutorials::ContinueAction() {
  Log::Write(LogType::Log, "PregamePopupTutorials - ContinueAction");
  if (m_current == TutorialType::LevelDifficulty) {
    Ptr<HardLevelService> levels;
    if (ServiceLocator::TryGetSceneService(levels)) levels->SetCurrentTutorialCompleted();
    // Goes on without HideAll, so the spotlight stays lit and merely moves. ShowBooster changes
    // m_current, so the next tap gets past both branches and closes: LevelDifficulty,
    // PregameBoosterElement, None.
    if (m_boostersWidget && m_nextPreGameBoosterTutorial != BoosterType::None) {
      m_hardLevelBalloon->Hide(true);
      return ShowBooster();
    }
  }
  if (m_current == TutorialType::WinStreakBonus) {
    // Recorded before the info popup opens, so IsWinStreakDue already has its answer if the
    // tutorials are asked for again on the way back.
    if (const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>()) streak->SetTutorialCompleted(true);
    ServiceLocator::Global()->Get<UIService>()->OpenScreen<WinStreakBonusInfoPopup>(UILayer::Popups);  // and leads back
  }
  if (m_current != TutorialType::None) HideAll();
}

// Hides the parts of every tutorial whichever was open, so callers needn't know what was on show.
void PregamePopupTutorials::HideAll() {
  m_current = TutorialType::None;
  m_tutorialActionButton->object->SetActive(false);
  m_spotlight->SetActive(false);
  m_hand->SetActive(false);
  m_hardLevelBalloon->Hide(true);
  m_boostersBalloon->Hide(true);
}

}  // namespace game
