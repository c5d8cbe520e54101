/*
 * Decides how hard the current level counts as, whether its tutorial is due, and how the hole on
 * show is tinted. The difficulty passes through the feature switch, then a forced value, then
 * LevelsService. Tutorials are picked from that result and remembered in the preferences. The
 * visuals changer asks the service for the difficulty and its settings for the colour.
 */
#include "game/levels/HardLevelService.h"

#include "engine/device/Preferences.h"
#include "game/core/Forced.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/BoostersConfig.h"
#include "game/levels/LevelsService.h"
#include "game/system/ABTestLoader.h"
#include "game/system/LocalizationService.h"

namespace game {

// The enumerator's name is part of the stored key, so renaming one in TutorialId forgets who has
// completed it.
static std::string KeyOf(HardLevelService::TutorialId id) { return "HardLevelService.Tutorial." + EnumName(id); }

bool HardLevelService::IsFeatureActive() const {
  const Ptr<BoostersConfig> config = ABTestLoader::GetRemoteConfig<BoostersConfig>();
  return config->PreGameActive && config->HardLevelsActive;
}

LevelDifficulty HardLevelService::GetCurrentLevelDifficulty() const {
  // Comes before the forced value, so forcing has no effect while the feature is off.
  if (!IsFeatureActive()) return LevelDifficulty::Normal;
  // The forced enum has None in front, so its values lie one higher: forced 2 becomes
  // LevelDifficulty 1. Both enums must keep the same order.
  if (ForcedConditions::ForceLevelDifficulty != ForcedConditions::ForcedLevelDifficulty::None)
    return LevelDifficulty(int(ForcedConditions::ForceLevelDifficulty) - 1);
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  return levels && levels->CurrentLevel() ? levels->CurrentDifficulty() : LevelDifficulty::Normal;
}

HardLevelService::TutorialId HardLevelService::GetTutorialIdForLevelDifficulty(LevelDifficulty difficulty) {
  if (difficulty == LevelDifficulty::Normal || difficulty == LevelDifficulty::Special) return TutorialId::None;
  return difficulty == LevelDifficulty::Hard ? TutorialId::HardLevel : TutorialId::SuperHardLevel;
}

// When forced, neither the difficulty nor an earlier completion matters, only the feature switch.
bool HardLevelService::MustShowDifficultyTutorialForCurrentLevel() const {
  if (ForcedTutorials::ForceLevelDifficultyTutorial) return IsFeatureActive();
  const TutorialId id = GetTutorialIdForLevelDifficulty(GetCurrentLevelDifficulty());
  return id != TutorialId::None && !IsTutorialCompleted(id);
}

std::string HardLevelService::GetTutorialTextForLevelDifficulty(LevelDifficulty difficulty) const {
  const Ptr<LocalizationService> texts = ServiceLocator::Global()->Get<LocalizationService>();
  std::string word;
  if (difficulty == LevelDifficulty::Hard)
    word = texts->GetTranslation("TXT_PREGAME_DIFFICULTY_HARD");
  else if (difficulty == LevelDifficulty::SuperHard)
    word = texts->GetTranslation("TXT_PREGAME_DIFFICULTY_SUPER_HARD");
  else
    Log::Write(LogType::Log, "PregamePopupTutorials - Get tutorial text for Normal or Special difficulty should not be called");
  // For Normal and Special the word is still empty here, and the sentence is returned without it.
  return texts->GetTranslation("TXT_PREGAME_DIFFICULTY_TUTORIAL", word);
}

bool HardLevelService::IsTutorialCompleted(TutorialId id) const { return Preferences::GetInt(KeyOf(id)) > 0; }
void HardLevelService::SetTutorialCompleted(TutorialId id, bool completed) { Preferences::Set(KeyOf(id), int32_t(completed)); }
// Goes by the difficulty at the time of the call, so call it before the current level changes. On
// a Normal or Special level it writes under the key of None, which the check for a due tutorial
// passes over.
void HardLevelService::SetCurrentTutorialCompleted() {
  SetTutorialCompleted(GetTutorialIdForLevelDifficulty(GetCurrentLevelDifficulty()), true);
}

void HardLevelsServiceSettings::ColorsByDifficultyDictionary::Describe(Fields& f) { f(NAMED(Colors))(NAMED(FallbackColor)); }

void HardLevelsServiceSettings::Describe(Fields& f) {
  f(NAMED(_tutorialSpotlightScale))(NAMED(_tutorialSpotlightVerticalOffset))(NAMED(_tutorialSpeechBubbleVerticalOffset));
  f(NAMED(_homeBackgroundPatternNormalSprite))(NAMED(_homeBackgroundPatternHardSprite));
  f(NAMED(_homeCurrentLevelRingNormalSprite))(NAMED(_homeCurrentLevelRingHardSprite));
  f(NAMED(_homeEnvironmentSkyHardColor))(NAMED(_homeEnvironmentEquatorHardColor))(NAMED(_homeEnvironmentGroundHardColor));
  f(NAMED(_backgroundPlateNormalSlicedSprite))(NAMED(_backgroundPlateHardSlicedSprite));
  f(NAMED(_boostersPlateNormalSlicedSprite))(NAMED(_boostersPlateHardSlicedSprite));
  f(NAMED(_closeButtonNormalSprite))(NAMED(_closeButtonHardSprite))(NAMED(_levelTextNormalColor))(NAMED(_levelTextHardColor));
  f(NAMED(m_3dHoleColorByDifficulty))(NAMED(m_3dTextColorByDifficulty));
}

// ---- The hole on show

void HardLevelHoleVisualsChanger::OnStarted() {
  // Without a service in the scene the hole keeps the look it has.
  Ptr<HardLevelService> service;
  if (m_applyOnStart && ServiceLocator::TryGetSceneService(service)) UpdateHoleVisualsForDifficulty(service->GetCurrentLevelDifficulty());
}

void HardLevelHoleVisualsChanger::UpdateHoleVisualsForDifficulty(LevelDifficulty difficulty) {
  Ptr<HardLevelService> service;
  if (ServiceLocator::TryGetSceneService(service)) ChangeHoleColor(service->Settings()->Get3DHoleColorForDifficulty(difficulty));
}

void HardLevelHoleVisualsChanger::ChangeHoleColor(Color color) {
  // Clearing the block first drops all that was set on it before, so the tint is the only property
  // left in it. Anything else that must stay has to be set again afterwards.
  m_holeMeshRenderer->block = {};
  m_holeMeshRenderer->block.Set(TintPropertyName, color);
}

void HardLevelHoleVisualsChanger::Describe(Fields& f) { f(NAMED(m_holeMeshRenderer))(NAMED(m_applyOnStart)); }

}  // namespace game
