#include "game/hud/PlayerInfoView.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/motion/Tween.h"
#include "engine/render/Camera.h"
#include "engine/ui/Localization.h"
#include "game/core/Forced.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/VectorExtensions.h"
#include "game/economy/SkinParameters.h"
#include "game/feel/CameraManager.h"
#include "game/hole/BotHoleController.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/StageProgression.h"
#include "game/system/ABTestLoader.h"
#include "game/system/LocalizationService.h"

namespace game {

// ---- Its place

void PlayerInfoViewWorldPositionTracker::Describe(Fields& f) { f(NAMED(m_abovePlayerHUDConfig))(NAMED(m_belowPlayerHUDConfig)); }

void PlayerInfoViewWorldPositionTracker::OnCreated() {
  m_followers.clear();
  for (FollowerConfig* config : {&m_abovePlayerHUDConfig, &m_belowPlayerHUDConfig}) m_followers.push_back({.Config = config});
}

void PlayerInfoViewWorldPositionTracker::Initialize(Ref<Transform> middle, Ref<Transform> aboveAnchor, Ref<Transform> belowAnchor) {
  m_middle = std::move(middle);
  const Ref<CameraManager> cameras = CameraManager::Instance();
  m_worldCamera = cameras ? cameras->MainCamera() : Camera::Main();
  if (!cameras)
    LogChannels::UI.LogError(
        "PlayerInfoViewWorldPositionTracker: the camera manager was not found, the main camera takes its place. This should not happen "
        "in a match.");
  for (FollowerData& part : m_followers) {
    if (!part.Config->Root) continue;
    part.Follower.Setup(m_worldCamera, part.Config->Root, &part == &m_followers[0] ? aboveAnchor : belowAnchor);
    part.FollowerBaseScale = part.Config->Root->LocalScale();
    part.Config->Root->object->SetActive(false);  // until it has its place: for one frame, rivals' names stood over the player
  }
}

void PlayerInfoViewWorldPositionTracker::NotifyGameStarted() {
  for (FollowerData& part : m_followers) part.ReferenceDistanceToCamera = UsualDistance;
}

void PlayerInfoViewWorldPositionTracker::SetPlayerLevel(int level, float tweenDuration) {
  for (size_t i = 0; i < m_followers.size(); ++i) {
    FollowerData& part = m_followers[i];
    const FollowerConfig& config = *part.Config;
    if (!config.Root) continue;
    const float l = float(level);
    const Vec2 offset = config.BaseOffset + Vec2(config.AdditionalOffsetXByLevel.Evaluate(l), config.AdditionalOffsetYByLevel.Evaluate(l));
    part.LevelScaleFactor = config.ScaleByLevel.Evaluate(l);
    if (part.moving) part.moving->Kill();
    const Property<Vec2> place{this, [this, i] { return m_followers[i].Follower.Offset; },
                               [this, i](const Vec2& value) { m_followers[i].Follower.Offset = value; }};
    if (tweenDuration > 0)
      part.moving = Tween::To(place, offset, tweenDuration);
    else
      place.set(offset);
  }
}

void PlayerInfoViewWorldPositionTracker::OnLateFrame() {
  for (FollowerData& part : m_followers)
    if (part.Follower.UIFollower && part.Follower.WorldTarget) Place(part);
}

// What is off the screen is neither laid out nor drawn.
void PlayerInfoViewWorldPositionTracker::Place(FollowerData& part) {
  if (!m_worldCamera || !m_middle) return;
  const Vec3 target = part.Follower.WorldTarget->Position();
  const bool isInView = VectorExtensions::IsInCameraView(m_middle->Position(), m_worldCamera, 0);  // else an arrow names it
  if (part.Follower.UIFollower->object->IsActiveSelf() != isInView) part.Follower.UIFollower->object->SetActive(isInView);
  if (!isInView) return;
  float factor = 1;
  if (part.Config->ScaleWithDistance && part.ReferenceDistanceToCamera > 0)
    factor = part.ReferenceDistanceToCamera / std::max(0.01f, glm::distance(m_worldCamera->transform->Position(), target));
  if (part.Config->ScaleWithLevel) factor *= part.LevelScaleFactor;
  part.Follower.UIFollower->SetLocalScale(part.FollowerBaseScale * factor);
  part.Follower.UpdatePosition(Vec2(factor));
  RectTransform& root = *part.Follower.UIFollower;  // it stays whole at the edge
  const Rect room = static_cast<const RectTransform&>(*root.Parent()).LocalRect();
  const Vec3 place = root.LocalPosition();
  float width = 0;
  for (const Transform* one : root.RawChildren())
    if (one->object->IsActiveSelf()) width += static_cast<const RectTransform*>(one)->Size().x + 10;
  const float half = std::min(width / 2 * factor, room.width / 2);
  const bool isAbove = &part == &m_followers[0];
  if (isAbove) {
    raise += (wantedRaise - raise) * std::min(1.f, Time::delta * 12);
    nameWidth = width * factor;
  }
  root.SetLocalPosition({std::clamp(place.x, room.x + half, room.x + room.width - half), place.y + (isAbove ? raise : 0), place.z});
}

void PlayerInfoViewWorldPositionTracker::FollowerConfig::Describe(Fields& f) {
  f(NAMED(Root))(NAMED(BaseOffset))(NAMED(AdditionalOffsetXByLevel))(NAMED(AdditionalOffsetYByLevel))(NAMED(ScaleWithDistance));
  f(NAMED(ScaleWithLevel))(NAMED(ScaleByLevel));
}

// ---- What it says

void PlayerInfoView::OnCreated() {
  m_gameHudConfig = ABTestLoader::GetRemoteConfig<GameHudConfig>();
  Ptr<GameHudService> huds;
  if (ServiceLocator::TryGetSceneService(huds)) huds->OnHidePlayerNames.Add(this, &PlayerInfoView::OnHidePlayerNames);
}

void PlayerInfoView::OnDestroyed() {
  Ptr<GameHudService> huds;
  if (ServiceLocator::TryGetSceneService(huds)) huds->OnHidePlayerNames.RemoveAll(this);
}

void PlayerInfoView::OnStarted() {
  m_showHideAnimator->ForceHide(true);
  if (!m_hole || !m_hole->IsDead) m_showHideAnimator->ForceShow();
  if (m_gameHudConfig->HideNamesDelay == 0) OnHidePlayerNames();
  if (m_gameHudConfig->HideBotsSize) OnCollisionWithPlayer(false);
}

void PlayerInfoView::Follow(Hole& hole) {
  m_hole = &hole;
  m_worldPositionTracker->Initialize(hole.HoleMovementTransform(), hole.UIAnchorAboveHole(), hole.references.UIAnchorBelowHole);
  hole.OnPlayerInfoChanged.Add(this, &PlayerInfoView::OnHoleChanged);
  hole.OnXpChanged.Add(this, &PlayerInfoView::UpdateLevelProgress);
  hole.OnLevelChanged.Add(this, [this](int level) {
    UpdateLevelProgress();
    Start(UpdatePositionForLevelAsync(level, 0.5f, 0));
  });
  hole.OnHoleCollision.Add(this, [this](Hole& other, bool enter) {
    if (other.IsLocalPlayer) OnCollisionWithPlayer(enter);
  });
  hole.OnDeath.Add(this, [this](Hole&, bool) { Hide(); });
  hole.OnRespawned.Add(this, [this] { Show(); });
  Ptr<GameSessionService> session;
  if (ServiceLocator::TryGetSceneService(session)) {
    if (session->HasGameStarted) m_worldPositionTracker->NotifyGameStarted();
    session->OnGameStarted.Add(this, [this] { m_worldPositionTracker->NotifyGameStarted(); });
  }
  OnHoleChanged();
  UpdateLevelProgress();
  Start(UpdatePositionForLevelAsync(hole.Level, 0, 0));
}

void PlayerInfoView::OnHoleChanged() {
  InitWithPlayer(m_hole->PlayerProfile(), m_hole->IsLocalPlayer);
  const Ref<BotHoleController> bot = m_hole->BotHoleController;
  if (ForcedMatch::SHOULD_SHOW_BOT_NUMBER_AND_DIFFICULTY && bot && m_playerNameText)
    DEBUG_AddSuffixToPlayerName(Format(" ({0}: {1})", m_hole->PlayerId, bot->DifficultyDescription));
  if (m_hole->IsLocalPlayer)
    ApplyColorTint(m_hole->references.localPlayerColor);
  else if (m_hole->CurrentSkinParameters)
    ApplyColorTint(m_hole->CurrentSkinParameters->mainColor);
}

void PlayerInfoView::InitWithPlayer(const game::PlayerProfile& profile, bool isLocalPlayer) {
  m_playerProfile = profile;
  IsLocalPlayer = isLocalPlayer;
  m_variantsToggle->SetState(isLocalPlayer ? "LocalPlayer" : "Bot");
  if (m_playerNameText) m_playerNameText->text = Text::Plain(profile.m_Name);
  if (!m_flagImage) return;
  m_flagImage->sprite = profile.m_Flag();
  m_flagImage->object->SetActive(bool(m_flagImage->sprite));
}

void PlayerInfoView::ApplyColorTint(Color color) {
  for (const Ref<Graphic>& graphic : m_tintableGraphics) graphic->color = color;
}

std::string PlayerInfoView::FormatLevel(int level) {
  const Ptr<LocalizationService> texts = ServiceLocator::FindGlobal<LocalizationService>();
  if (!texts) return std::to_string(level);
  const bool isMax = StageProgression::IsHoleLevelUpForbidden(level + 1) && ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud;
  return isMax ? texts->GetTranslation("TXT_GAME_SIZE_MAX") : texts->GetTranslation("TXT_GAME_LEVEL", Format("{0}", level));
}

void PlayerInfoView::SetLevelText(int level) {
  const std::string text = FormatLevel(level);
  if (m_playerLevelText) m_playerLevelText->text = text;
  if (m_botLevelText) m_botLevelText->text = text;
}

void PlayerInfoView::SetLevel(int level) {
  SetLevelText(level);
  m_worldPositionTracker->SetPlayerLevel(level, 0);
}

void PlayerInfoView::UpdateLevelProgress() {
  const int required = m_hole->XpRequired();
  const int gained = std::min(m_hole->Xp, required);  // a chest brings more than a level takes, and the rest waits for the next bite
  const bool isMax = required == -1 || StageProgression::IsHoleLevelUpForbidden(m_hole->Level + 1);
  if (m_levelProgressBar) m_levelProgressBar->SetValue(isMax || required <= 0 ? 1 : float(gained) / float(required));
  SetLevelText(m_hole->Level);
  if (m_pointsText) m_pointsText->text = isMax ? "MAX" : Format("{0}/{1}", gained, required);
}

Task<> PlayerInfoView::UpdatePositionForLevelAsync(int level, float animationDuration, float animationDelay) {
  if (!IsVisible()) {
    m_worldPositionTracker->SetPlayerLevel(level, 0);
    co_return;
  }
  if (animationDelay > 0 && co_await Quietly(Delay(animationDelay, Clock::Scaled, Lifetime()))) co_return;
  m_worldPositionTracker->SetPlayerLevel(level, animationDuration);
}

void PlayerInfoView::Show() {
  m_showHideAnimator->Show();
  if (IsSizeOnlyDisplayedOnCollisionWithPlayer()) m_botLevelAnimator->Hide(true);
}

bool PlayerInfoView::IsSizeOnlyDisplayedOnCollisionWithPlayer() const {
  return !IsLocalPlayer && m_botLevelAnimator && m_gameHudConfig->HideBotsSize;
}

void PlayerInfoView::OnCollisionWithPlayer(bool enter) {
  if (IsSizeOnlyDisplayedOnCollisionWithPlayer()) enter ? m_botLevelAnimator->Show() : m_botLevelAnimator->Hide();
}

void PlayerInfoView::OnHidePlayerNames() {
  if (m_playerNameAnimator) m_playerNameAnimator->Hide();
}

void PlayerInfoView::Describe(Fields& f) {
  f(NAMED(m_showHideAnimator))(NAMED(m_variantsToggle))(NAMED(m_worldPositionTracker))(NAMED(m_playerNameText));
  f(NAMED(m_playerNameAnimator))(NAMED(m_playerLevelText))(NAMED(m_botLevelText))(NAMED(m_botLevelAnimator));
  f(NAMED(m_levelProgressBar))(NAMED(m_pointsText))(NAMED(m_flagImage))(NAMED(m_tintableGraphics));
}

}  // namespace game
