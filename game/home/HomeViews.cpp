/*
 * Holds small views that work independently of each other: level number, difficulty look, refill
 * countdown, camera width, drifting pictures and things tied to the home. Some are set at the
 * start and again through UpdateView, some follow an event, and some run each frame. Those that
 * follow an event attach in OnCreated and detach in OnDestroyed, so being disabled in between
 * doesn't cut them off.
 */
#include "game/home/HomeViews.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Surroundings.h"
#include "engine/render/VirtualCamera.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/RefillableResourceService.h"
#include "game/levels/HardLevelService.h"
#include "game/levels/LevelsService.h"
#include "game/meta/LootLairSettings.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/system/GameStateController.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/TimerView.h"
#include "game/ui/UIStateToggle.h"
#include "game/ui/UiConfigs.h"

namespace game {

void StageProgressionMainMenuView::Describe(Fields& f) { f(NAMED(_stageLevelText)); }

void StageProgressionMainMenuView::OnStarted() {
  const auto style = ABTestLoader::GetRemoteConfig<UIArtStyleConfig>();
  // Any one of the saga map, the V220 style or the V235 style is enough to hide the number. The
  // text is still set below, so it is right if SetActive shows the view later.
  SetActive(!ABTestLoader::GetRemoteConfig<SagaMapConfig>()->Active && !style->HomeScreenV220 && !style->HomeScreenV235);
  UpdateView();
}

// The index counts from 0, the player from 1: index 0 is shown as "1".
void StageProgressionMainMenuView::UpdateView() { SetStageLevelText(std::to_string(GameData::CurrentLevelIndex() + 1)); }

// ---- Difficulty

void HomeScreenDifficulty::Describe(Fields& f) {
  f(NAMED(m_currentLevelRingImage))(NAMED(m_backgroundPatternRenderer))(NAMED(m_playButtonStateToggle));
  f.Operation<&HomeScreenDifficulty::TestNormalDifficulty>("TestNormalDifficulty");
  f.Operation<&HomeScreenDifficulty::TestHardDifficulty>("TestHardDifficulty");
  f.Operation<&HomeScreenDifficulty::TestVeryHardDifficulty>("TestVeryHardDifficulty");
  f.Operation<&HomeScreenDifficulty::TestAttackLevek>("TestAttackLevek");
}

void HomeScreenDifficulty::UpdateView() {
  Ptr<HardLevelService> service;
  if (!ServiceLocator::TryGetSceneService(service)) return;
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  const Ref<LevelConfig> level = levels ? levels->CurrentLevel() : Ref<LevelConfig>();
  // Without a LevelsService or a current level, the level counts as no attack level, and the
  // difficulty still applies.
  Apply(service->GetCurrentLevelDifficulty(), level && level->IsAttackLevel());
}

void HomeScreenDifficulty::Apply(LevelDifficulty difficulty, bool isAttackLevel) {
  const bool isHard = IsHard(difficulty);
  // Attack wins over the difficulty, but only on the button: an attack level of SuperHard shows
  // Attack, while light and pattern below follow the difficulty alone.
  const PlayButtonState button = isAttackLevel                              ? PlayButtonState::Attack
                                 : difficulty == LevelDifficulty::SuperHard ? PlayButtonState::VeryHard
                                 : isHard                                   ? PlayButtonState::Hard
                                                                            : PlayButtonState::Normal;
  // The toggle is addressed by the enumerator's name, so renaming one means renaming the toggle's
  // state as well.
  if (m_playButtonStateToggle) m_playButtonStateToggle->SetState(EnumName(button));
  const auto style = ABTestLoader::GetRemoteConfig<UIArtStyleConfig>();
  Ptr<HardLevelService> service;
  // The button is already set at this point. In these styles, or with the loot lair active, only
  // the light, the pattern and the ring are left alone.
  if (style->HomeScreenV220 || style->HomeScreenV235 || ABTestLoader::GetRemoteConfig<LootLairConfig>()->IsActive) return;
  if (!ServiceLocator::TryGetSceneService(service) || !service->Settings()) return;
  const HardLevelsServiceSettings& look = *service->Settings();
  if (const Ref<Surroundings> air = Surroundings::Active()) {
    // Going back from hard to normal only needs the mode; the three colours are written for
    // Trilight alone.
    air->mode = isHard ? Surroundings::Mode::Trilight : Surroundings::Mode::Skybox;
    if (isHard)
      air->trilight = {look._homeEnvironmentSkyHardColor, look._homeEnvironmentEquatorHardColor, look._homeEnvironmentGroundHardColor};
  }
  const Ref<Texture> pattern = isHard ? look._homeBackgroundPatternHardSprite : look._homeBackgroundPatternNormalSprite;
  const Ref<Sprite> ring = isHard ? look._homeCurrentLevelRingHardSprite : look._homeCurrentLevelRingNormalSprite;
  // A picture missing from the settings leaves the one that is there.
  if (m_backgroundPatternRenderer && pattern) m_backgroundPatternRenderer->texture = pattern;
  if (m_currentLevelRingImage && ring) m_currentLevelRingImage->sprite = ring;
}

// The tests change the look only; the next UpdateView brings back that of the current level.
void HomeScreenDifficulty::TestNormalDifficulty() { Apply(LevelDifficulty::Normal, false); }
void HomeScreenDifficulty::TestHardDifficulty() { Apply(LevelDifficulty::Hard, false); }
void HomeScreenDifficulty::TestVeryHardDifficulty() { Apply(LevelDifficulty::SuperHard, false); }
void HomeScreenDifficulty::TestAttackLevek() { Apply(LevelDifficulty::Normal, true); }

// ---- What refills

void RefillTimeView::Describe(Fields& f) { f(NAMED(m_resourceType))(NAMED(m_face))(NAMED(m_timer))(NAMED(m_full)); }

void RefillTimeView::OnCreated() {
  const auto refills = ServiceLocator::FindGlobal<RefillableResourceService>();
  if (refills) refills->OnResourceTimerUpdated.Add(this, &RefillTimeView::ShowTime);
  // The event only tells of updates, so the first picture is asked for here. Without the service
  // there is no time, which shows as full.
  ShowTime(m_resourceType, refills ? refills->GetTimeToNextRefill(m_resourceType) : std::nullopt);
}

void RefillTimeView::OnDestroyed() {
  if (const auto refills = ServiceLocator::FindGlobal<RefillableResourceService>()) refills->OnResourceTimerUpdated.RemoveAll(this);
}

void RefillTimeView::ShowTime(ResourceType type, std::optional<Duration> untilNext) {
  // The event comes with a resource type, and those of other resources must not touch this view.
  if (type != m_resourceType) return;
  m_face->SetActive(untilNext.has_value());
  if (m_full) m_full->SetActive(!untilNext);
  if (untilNext) m_timer->StartTimer(*untilNext);
}

// ---- The view

float& SameWidthCamera::FieldOfView() const {
  // Returns a reference, because OnFrame writes the angle back through it. Where both stand on the
  // object, the virtual camera is the one that is changed.
  if (const Ref<VirtualCamera> place = Get<VirtualCamera>()) return place->fieldOfView;
  return Get<Camera>()->fieldOfView;
}

void SameWidthCamera::OnStarted() {
  // Half the height seen at distance 1, as a tangent. It is taken once, before OnFrame overwrites
  // the angle; measuring it again each frame would widen the view further and further.
  m_height = std::tan(glm::radians(FieldOfView()) / 2);
  OnFrame();
}

void SameWidthCamera::OnFrame() {
  const ScreenSize screen = Screen::Size();
  // 1080x1920 gives 1, and 1080x2400 gives 21600 / 17280 = 1.25, so 60 degrees become about 71.6.
  // Wider screens would fall below 1 and are held at 1, which keeps the angle from the start.
  const float narrower = std::max(1.f, float(screen.height) * 9 / (float(screen.width) * 16));
  FieldOfView() = 2 * glm::degrees(std::atan(m_height * narrower));
}

static void Shift(RawImage& image, Vec2 by) {
  // The offset grows without being brought back into 0 to 1, so the drift relies on a texture that
  // repeats.
  image.uv.x += by.x;
  image.uv.y += by.y;
}
void MovingBGIcon::Describe(Fields& f) { f(NAMED(m_rawImage))(NAMED(m_speed)); }

// Scaled by the frame's time to be independent of the frame rate: 0.5 a second at 0.02 seconds
// moves 0.01.
void MovingBGIcon::OnFrame() { Shift(*m_rawImage, m_speed * Time::delta); }
void RawImageShifter::Describe(Fields& f) { f(NAMED(_image))(NAMED(_speed)); }

void RawImageShifter::OnFrame() { Shift(*_image, Vec2(_speed * Time::delta)); }

// ---- Things that belong to the home

void ShowInHome::Describe(Fields& f) { f(NAMED(gos)); }

// Nothing is switched here, so until the first change of state the things stay as the scene has
// them.
void ShowInHome::OnCreated() { GameStateController::onGameStateChanged().Add(this, &ShowInHome::OnStateChanged); }
void ShowInHome::OnDestroyed() { GameStateController::onGameStateChanged().RemoveAll(this); }
void ShowInHome::OnStateChanged(Ref<GameStateController> state, GameStateLegacy) {
  // Asks the new state, not the previous one, and passes over empty entries.
  for (const Ref<SceneObject>& thing : gos)
    if (thing) thing->SetActive(state->IsHomeVisible());
}

}  // namespace game
