/*
 * Holds the state that a quality service needs and answers the plain getters from it. A subclass
 * hands its Tools to the constructor, calls Begin to choose the first level, and supplies
 * FrameRate, which turns a mode into a target rate.
 */
#pragma once
#include "engine/device/Screen.h"
#include "engine/render/Quality.h"
#include "game/feel/QualityProfile.h"
#include "game/feel/QualityProfileDebugWidget.h"

namespace game {

// What both have in common that choose among the levels of quality.
class QualityProfileSettingsService : public Object, public virtual IQualityProfileSettingsService {
public:
  QualityLevel GetQualityLevel() const override { return m_level; }
  Vec2 OriginalScreenSize() const override { return m_originalScreenSize; }
  QualityProfileDebugWidget& DebugWidget() override { return m_debugWidget; }
  Event<QualityLevel>& OnQualityLevelChanged() override { return m_changed; }
  void ChangeFrameRateMode(FrameRateMode newMode) override;
  void RestoreFrameRateMode() override;
  // The handler added in Begin captures this, so it has to leave the engine's static event before
  // the object goes.
  void Dispose() override { Quality::changed.RemoveAll(this); }

protected:
  struct Tools {
    Ptr<DebugCanvasProviderService> canvas;
    Ptr<AddressablesService> addressables;
    AssetReference widget{"devtools/QualityLevel", {}};
    NativeResolutionSource resolution = NativeResolutionSource::Screen;
  };
  explicit QualityProfileSettingsService(Tools);
  // Ends in the subclass's SetQualityLevel, so it can't be called from this class's constructor,
  // where that override is not in place yet.
  void Begin(QualityLevel usual, int sleepTimeout);  // the player's own choice wins
  void SetEngineLevel(QualityLevel, bool changedByUser);
  void Store(QualityLevel);
  virtual int FrameRate(FrameRateMode) const = 0;
  // The conversion cuts off fractions: 1919.8 becomes 1919.
  ScreenSize Native() const { return {int(m_originalScreenSize.x), int(m_originalScreenSize.y)}; }

private:
  void ForceFrameRateMode(FrameRateMode);
  QualityLevel m_level = QualityLevel::Medium;
  Vec2 m_originalScreenSize;
  FrameRateMode m_currentFrameRateMode = FrameRateMode::AppInMenus;
  Event<QualityLevel> m_changed;
  QualityProfileDebugWidget m_debugWidget;
};

}  // namespace game
