/*
 * Makes a row for each listed feature when the panel starts, and opens the panel once a press in
 * the top right corner has lasted long enough. A click on a row writes the opposite of the
 * feature's state to Preferences, then reads the feature again for the check mark. OnFrame keeps
 * the time of the last frame without such a press and measures the hold from it.
 */
#include "game/devtools/FeaturesDebugPanelView.h"

#include "engine/base/Time.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "game/system/FeatureManager.h"
#include "game/system/StringFormattingUtils.h"

namespace game {

void FeatureDebugView::Init(const Feature& feature, const std::string& featureName) {
  m_feature = &feature;
  FeatureName = featureName;
  Label->text = StringFormattingUtils::SplitWords(featureName);
  CheckMark->SetActive(bool(feature));
  Get<Button>()->clicked.Add(this, &FeatureDebugView::Toggle);
}

void FeatureDebugView::Toggle() {
  // For "Store" the key is "Store_Enabled", and it gets 0 if the feature is on now, else 1.
  Preferences::Set(FeatureName + "_Enabled", int(!*m_feature));
  CheckMark->SetActive(bool(*m_feature));
}

void FeaturesDebugPanelView::OnStarted() {
  const FeatureConfiguration& all = FeatureManager::Config;
  // The rows keep pointers to these features, which outlive this local array because the pairs
  // only refer to members of the configuration.
  const std::pair<const char*, const Feature&> features[] = {{"Achievements", all.Achievements},
                                                             {"RVForSpecialMode", all.RVForSpecialMode},
                                                             {"Store", all.Store},
                                                             {"ImprovedSenseOfMultiplayer", all.ImprovedSenseOfMultiplayer},
                                                             {"EmphasizeKills", all.EmphasizeKills},
                                                             {"UnlockAllSkins", all.UnlockAllSkins}};
  for (const auto& [featureName, feature] : features) Instantiate(FeatureViewPrefab, {.parent = Container})->Init(feature, featureName);
}

void FeaturesDebugPanelView::OnFrame() {
  if (Panel->IsActiveSelf()) return;
  const ScreenSize screen = Screen::Size();
  const Vec2 pointer = Input::PointerPosition();
  // On a screen of 1000 x 2000 this needs x >= 800 and y >= 1600.
  const bool isHeld = Input::AnyHeld() && pointer.x >= 0.8f * screen.width && pointer.y >= 0.8f * screen.height;
  if (!isHeld)
    _time = Time::unscaledNow;
  else if (Time::unscaledNow - _time >= ShowDelay)
    ShowPanel();
}

void FeaturesDebugPanelView::Describe(Fields& f) {
  f(NAMED(Panel))(NAMED(Container))(NAMED(FeatureViewPrefab)).Operation<&FeaturesDebugPanelView::HidePanel>("HidePanel");
}

}  // namespace game
