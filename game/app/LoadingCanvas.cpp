/*
 * Draws the start of the game: progress, failure, a line with version and timing, and the splash
 * picture. The loading canvas and the version line are driven from outside, step by step. The
 * splash controller works across two runs: one stores the configured choice in the preferences,
 * and the next reads it before remote configuration is there.
 */
#include "game/app/LoadingCanvas.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "engine/motion/Tween.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ShellConfigs.h"

namespace game {

// The logo begins 80 units off its place and returns within 0.4 seconds. The bar stays invisible
// until 0.7 and is full at 0.9, so it never appears while the logo moves.
void LoadingCanvas::OnCreated() {
  ShowProgress(0);
  const Vec3 place = m_logo->LocalPosition();
  m_logo->SetLocalPosition(place + Vec3(0, 80, 0));
  m_barGroup->alpha = 0;
  Tween::To(LocalPositionOf(*m_logo), place, 0.4f, {.ease = Ease::OutBack});
  Tween::To(PropertyOf(*m_barGroup, &CanvasGroup::alpha), 1, 0.2f, {.delay = 0.7f});
}

// Expects a share from 0 to 1. The text is rounded, not cut: 0.626 shows as 63%.
void LoadingCanvas::ShowProgress(float share) {
  m_bar->SetValue(share);
  m_percentage->text = Format("{0}%", int(std::lround(share * 100)));
}

// The message replaces the bar. With an empty name its text stays as it was set up; otherwise the
// file's name is put into the damaged-file text.
void LoadingCanvas::ShowFailure(const std::string& damagedFile) {
  m_bar->object->SetActive(false);
  m_failure->object->SetActive(true);
  if (!damagedFile.empty()) m_failure->Show("TXT_START_DAMAGED", {damagedFile});
}

void LoadingCanvas::Describe(Fields& fields) {
  fields(NAMED(m_logo))(NAMED(m_bar))(NAMED(m_barGroup))(NAMED(m_percentage))(NAMED(m_failure));
}

void VersionSetter::Describe(Fields& fields) { fields(NAMED(versionText)); }

// Takes seconds and prints milliseconds: 1.25 becomes 1250ms. Without a text object it does
// nothing.
void VersionSetter::UpdateVersionCode(int step, float timestamp) {
  if (!versionText) return;
  const ApplicationInfo& info = Application::info;
  versionText->text = Format("{0} ({1}) {2} {3}ms", info.version, info.versionCode, step, int(std::nearbyint(timestamp * 1000)));
}

using SplashScreenId = NewSplashScreensConfig::SplashScreenId;

void NewSplashScreensABTestController::OnCreated() {
  SplashScreenId id = SplashScreenId::Control;
  // Without a stored choice, as on the first start, Control remains.
  if (Preferences::Has(ACTIVE_SPLASH_SCREEN_KEY)) TryParseEnum(Preferences::GetText(ACTIVE_SPLASH_SCREEN_KEY), id);
  const Ref<SceneObject> screens[] = {_controlSplashScreen, _cuteMonsterSplashScreen, _purpleHoleSplashScreen, _animatedHoleSplashScreen};
  // The id is used as an index, so the array above has to keep the order of the enum. The cast
  // turns a negative id into a huge number, which this check catches too.
  if (size_t(id) >= std::size(screens)) throw Error("Unknown splash screen ID: " + std::to_string(int(id)));
  for (size_t i = 0; i < std::size(screens); ++i) screens[i]->SetActive(i == size_t(id));
}

// Leaves the visible picture alone; the stored name takes effect the next time OnCreated runs.
void NewSplashScreensABTestController::InitBrindle() {
  Preferences::Set(ACTIVE_SPLASH_SCREEN_KEY, EnumName(ABTestLoader::GetRemoteConfig<NewSplashScreensConfig>()->ActiveSplashScreenId));
}

void NewSplashScreensABTestController::Describe(Fields& fields) {
  fields(NAMED(_controlSplashScreen))(NAMED(_cuteMonsterSplashScreen))(NAMED(_purpleHoleSplashScreen))(NAMED(_animatedHoleSplashScreen));
}

}  // namespace game
