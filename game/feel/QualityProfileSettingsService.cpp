/*
 * Keeps the quality level, the frame rate and the saved preferences in step with each other and
 * with the engine. Begin picks the starting level and then listens for level changes made in the
 * engine itself. SetEngineLevel and Store are the two halves of a change: the first tells the
 * engine, the second saves the level and tells the listeners.
 */
#include "game/feel/QualityProfileSettingsService.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"

namespace game {

using Prefs = QualityProfileSettingsPrefs;

QualityProfileSettingsService::QualityProfileSettingsService(Tools tools)
    : m_originalScreenSize(QualityProfileUtils::GetNativeResolution(tools.resolution)),
      m_debugWidget(*this, std::move(tools.canvas), std::move(tools.addressables), std::move(tools.widget)) {}

void QualityProfileSettingsService::Begin(QualityLevel usual, int sleepTimeout) {
  // A saved level alone is not enough: if the flag says that the player did not pick it, usual
  // wins.
  const bool isChosen = Prefs::IsOn(Prefs::ChangedByUserKey) && Prefs::HasQualityLevel();
  SetQualityLevel(isChosen ? Prefs::SavedQualityLevel() : usual, true, isChosen);
  Screen::neverSleeps = sleepTimeout == -1;
  Quality::changed.Add(this, [this](int, int level) {
    if (level != int(m_level)) SetQualityLevel(QualityLevel(level), false, false);
  });
  if (m_debugWidget.IsActive()) m_debugWidget.Toggle(true);
}

void QualityProfileSettingsService::SetEngineLevel(QualityLevel level, bool changedByUser) {
  // Set before the engine is told, so that the handler in Begin finds the levels equal and does
  // not start a second change.
  m_level = level;
  Quality::SetLevel(int(level));
  Preferences::Set(Prefs::ChangedByUserKey, changedByUser);
}

void QualityProfileSettingsService::Store(QualityLevel level) {
  m_level = level;
  Preferences::Set(Prefs::QualityLevelKey, int(level));
  // Applied again although the mode is the same, because FrameRate may answer differently for the
  // new level. Listeners are told afterwards, when level, preference and frame rate already agree.
  ForceFrameRateMode(m_currentFrameRateMode);
  m_changed.Raise(level);
  LogChannels::Tech.LogDebug(Format("Quality Level set to {0}", level));
}

void QualityProfileSettingsService::ChangeFrameRateMode(FrameRateMode newMode) {
  // Until a level has been saved, a new mode is dropped and not remembered for later.
  if (newMode != m_currentFrameRateMode && Prefs::HasQualityLevel()) ForceFrameRateMode(newMode);
}

void QualityProfileSettingsService::RestoreFrameRateMode() {
  if (Prefs::HasQualityLevel()) ForceFrameRateMode(m_currentFrameRateMode);
}

void QualityProfileSettingsService::ForceFrameRateMode(FrameRateMode mode) {
  m_currentFrameRateMode = mode;
  Screen::targetFrameRate = FrameRate(mode);
}

}  // namespace game
