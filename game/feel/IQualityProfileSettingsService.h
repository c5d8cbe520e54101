#pragma once
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Vectors.h"
#include "game/core/IService.h"

namespace game {

class QualityProfileDebugWidget;

enum class QualityLevel { VeryLow, Low, Medium, High };
enum class FrameRateMode { AppInCoreGameplay, AppInMenus };

// How finely the game is drawn, and how often.
struct IQualityProfileSettingsService : virtual IService {
  virtual QualityLevel GetQualityLevel() const = 0;
  virtual Vec2 OriginalScreenSize() const = 0;  // the native screen's
  virtual std::string CurrentProfileName() const = 0;
  virtual QualityProfileDebugWidget& DebugWidget() = 0;
  virtual Event<QualityLevel>& OnQualityLevelChanged() = 0;
  virtual void SetQualityLevel(QualityLevel, bool applyToEngineSettings, bool changedByUser) = 0;
  virtual void SetAutoQualityLevel() = 0;                       // as the machine allows
  virtual void ChangeFrameRateMode(FrameRateMode newMode) = 0;  // nothing while the mode is the same
  virtual void RestoreFrameRateMode() = 0;                      // after somebody else set a frame rate
};

}  // namespace game
