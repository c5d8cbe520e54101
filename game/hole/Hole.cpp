/*
 * Takes a hole through growing, dying and coming back. AddXp turns Xp into levels, and SetLevel
 * carries a level on to speed, size, trigger and look, raising events on the way. Die leaves Level
 * and Size as they are, so that Respawn can look for a free place and build the hole up again from
 * them. The session service may be absent: the hole then uses its own Xp table and takes the game
 * as running. Feedback such as sounds and haptics is for the local player only.
 */
#include "game/hole/Hole.h"

#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/PerRun.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/SkinParameters.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/HighlightTrigger.h"
#include "game/hole/HoleAppearance.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleCore.h"
#include "game/hole/HoleCrown.h"
#include "game/hole/HoleFeedback.h"
#include "game/hole/HoleSizeData.h"
#include "game/hole/HoleTrigger.h"
#include "game/hole/HoleUnblocker.h"
#include "game/hole/HoleVFXService.h"
#include "game/hole/OpenGround.h"
#include "game/hole/XPTableData.h"
#include "game/levels/StageProgression.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"

namespace game {

static constexpr float DyingSeconds = 0.2f, SecondsUntilBotsReturn = 5;

Event<>& Hole::OnPlayerHoleRespawned() {
  static PerRun<Event<>> s_event;
  return *s_event;
}

void Hole::OnCreated() {
  m_rigidBodyHoleTube = Get<RigidBody>();
  m_allColliders = m_holeInsideColliders;
  m_allColliders.insert(m_allColliders.end(), m_holeFloorColliders.begin(), m_holeFloorColliders.end());
  if (references.crownObject) references.crown = references.crownObject->Get<HoleCrown>();
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  Level = 1;
  HoleMode = HoleModeEnum::NormalMode;
}

void Hole::OnStarted() {
  HoleMode = HoleModeEnum::NormalMode;
  Xp = 0;
  // A Size of exactly 1 is the field's default and serves as the sign that SetLevel hasn't run.
  if (Size == 1) SetLevel(Level);  // nobody gave it a level yet
  // From here on, the order matters: this is set for every hole, while all that follows the return
  // is for the local player.
  m_colliderMove->SetActive(IsLocalPlayer);
  if (!IsLocalPlayer) return;
  if (references.holeFeedback) references.holeFeedback->LoadData();
  references.fallingObjectTrigger->OnTriggerEnterForLocalPlayer.Add(this, &Hole::OnFallingObjectEnters);
  // The stage's start size is a level, and it can only raise the hole, never shrink it.
  if (const auto stages = StageProgression::Instance(); stages && stages->GetStartHoleSize() > Level) SetLevel(stages->GetStartHoleSize());
  if (!ABTestLoader::GetRemoteConfig<GamePlayConfig>()->highlightObjects) return;
  Instantiate(Assets::Load<SceneObject>("hole/HighlightTrigger"), {.parent = transform})->Get<HighlightTrigger>()->Init(*this);
}

void Hole::OnPhysicsStep() {
  if (m_rigidBodyHoleGround) m_rigidBodyHoleGround->transform->SetPosition(HoleMovementTransform()->Position());
}

float Hole::MaxSize() const { return m_SizeData->GetSize(MaxLevel()); }
int Hole::MinLevel() const { return m_SizeData->MinLevel(); }
int Hole::MaxLevel() const { return m_SizeData->MaxLevel(); }
float Hole::LevelLerp() const { return m_SizeData->GetLevelPercent(Level); }
int Hole::XpRequired() const { return Experience().GetXPRequired(Level); }
// An override replaces the table's highest level: with an override of 5, a level 5 hole can't grow
// even if the table goes on. An override of 0 leaves the table in charge.
bool Hole::CanGrow() const { return Level < (m_maxLevelOverride ? m_maxLevelOverride : MaxLevel()) && XpRequired() != -1; }
bool Hole::IsGameStopped() const { return m_gameSessionService && m_gameSessionService->IsGameStopped(); }

XPTableData& Hole::Experience() const {
  return m_gameSessionService && m_gameSessionService->XpTableData ? *m_gameSessionService->XpTableData : *m_XPTableData;
}

Ref<Transform> Hole::SkinTransform() const { return m_look->transform; }

void Hole::SetLevel(int level, bool animated, float animationDelay, bool fromRespawn) {
  // A forbidden level, or one above the override, is refused outright and not lowered to the
  // limit. Nothing changes then and no event is raised.
  if (StageProgression::IsHoleLevelUpForbidden(level) || (m_maxLevelOverride && m_maxLevelOverride < level)) return;
  // Bots are lowered to their cap instead: with a cap of 8, a bot at level 6 that asks for 10 gets
  // 8, while one already at 8 stays as it is. A cap of 0 means none.
  if (const int cap = IsBot ? StageProgression::BotLevelCap() : 0; cap && cap < level) {
    if (Level >= cap)
      return LogChannels::Debug.LogDebug(
          Format("[!] Hole.SetLevel: bot level cap reached. Current level: {0}, new level: {1}", Level, cap));
    level = cap;
  }
  // Level has to be set first, because the resizing below reads it through LevelLerp.
  Level = m_SizeData->GetLevel(level);
  m_speed = m_SizeData->GetSpeed(Level);
  // Raised before SetSize, so listeners find the new Level together with the old Size.
  OnGrow.Raise(fromRespawn);
  SetSize(m_SizeData->GetSize(Level), animated, animationDelay);
  references.fallingObjectTrigger->SetMinimumSize(Level);
  if (m_look) m_look->ResizeSkin(LevelLerp());
  OnLevelChanged.Raise(Level);
}

void Hole::AddXp(int xp, bool capAtOneLevelUp) {
  if (IsDead) return;
  Xp += xp;
  int level = Level;
  // One gain can pay for several levels. If the next two cost 10 and 12, then 25 Xp buys both and
  // leaves 3. A cost of -1 ends the loop, as there is nothing further to reach.
  for (int needed = XpRequired(); needed != -1 && Xp >= needed; needed = Experience().GetXPRequired(level)) {
    // With the cap, the same 25 Xp buys one level and the other 15 stay in Xp for the next call.
    if (capAtOneLevelUp && level > Level) break;
    Xp -= needed;
    ++level;
  }
  if (level > Level) {
    if (IsLocalPlayer && !StageProgression::IsHoleLevelUpForbidden(Level + 1)) {
      SoundManager::PlaySound("Size_Up");
      HapticFeedback::OnGrow();
    }
    if (!BlockLevelUp) SetLevel(level);
  }
  // Raised even when no level was gained, and after SetLevel, so that listeners see Xp and Level
  // already settled.
  OnXpChanged.Raise();
}

void Hole::AddPoints(int pts) {
  Points += pts;
  if (IsLocalPlayer) MassCollected += pts * 0.1;
}

// Size, speed and the trigger's minimum stay as they were, and OnLevelChanged isn't raised. Use
// SetLevel for a real change of level.
void Hole::ForceLevel(int level) {
  Level = level;
  OnXpChanged.Raise();
}

void Hole::ScaleTo(Transform& part, Vec3 scale, float seconds, float delay) {
  // A tween left over from an earlier size would go on writing the scale and fight the new one.
  Tween::KillAll(part);
  if (seconds > 0)
    Tween::To(ScaleOf(part), scale, seconds, {.delay = delay, .ease = Ease::OutBack});
  else
    part.SetLocalScale(scale);
}

void Hole::ScaleParts(float size, float seconds, float delay) {
  // Goes from 1 at the lowest level to 14 at the highest, so halfway it is 7.5. A size of 0 leaves
  // the container alone.
  const float container = size > 0 ? 1 + 13 * LevelLerp() : 0;
  if (references.SizeContainer && size > 0) ScaleTo(*references.SizeContainer, Vec3(container), seconds);
  for (const Ref<Transform>& part : references.sizeTransforms)
    if (part) ScaleTo(*part, {size, 1, size}, seconds, delay);
  for (const Ref<Transform>& part : references.sizeTransforms3D)
    if (part) ScaleTo(*part, Vec3(size), seconds, delay);
}

void Hole::SetSize(float size, bool animated, float animationDelay) {
  // Compared before Size is overwritten. Leaving out sizes up to 1 keeps the first sizing, which
  // starts from the default, from playing the growth effect.
  const bool isGrowing = size > Size && Size > 1;
  Size = size;
  if (IsLocalPlayer && GameData::IsInitialized() && size > GameData::BiggestSize()) GameData::SetNewBiggestSize(size);
  SizeChanged.Raise(size);
  ScaleParts(size, animated ? 0.5f : 0, animationDelay);
  if (!m_look) return;
  // Going from 4 to 5 plays the growth effect. Shrinking, or setting the same size again as a
  // respawn does, just sets the width.
  isGrowing ? m_look->GrowTo(size) : m_look->SetWidth(size);
}

void Hole::SetupDefaultLayers() { references.fallingObjectTrigger->SetLayerOnEnter(EditorConstants::Layers::IN_HOLE); }

void Hole::ShowCrown(bool show) {
  if (references.crownObject && references.crownObject->IsActiveSelf() != show) references.crownObject->SetActive(show);
}

void Hole::SetRotation(Quat rotation) {
  references.directionTransform->SetRotation(rotation);
  if (m_look) m_look->Turn(rotation);
}

void Hole::SetSkin(Ref<SkinParameters> parameters) {
  CurrentSkinParameters = parameters;
  if (const Ref<SpriteRenderer>& arrow = references.directionTriangleSprite) {
    arrow->transform->SetLocalPosition({0, 0, parameters->triangleDirectionOffset});
    arrow->color = parameters->triangleDirectionColor;
  }
  if (m_look) {
    m_look->SetColor(parameters->mainColor);
    // The skin goes on before it is resized and crowned, since both work on the worn model.
    // Without a prefab, the hole shows its own bare parts.
    m_look->Wear(parameters->skinPrefabV234.empty() ? Ref<SceneObject>() : parameters->LoadSkinPrefab(), parameters->enableRotation,
                 FromAngles(parameters->startRotation));
    m_look->ResizeSkin(LevelLerp());
    if (references.crown && m_look->Worn()) references.crown->SitOn(m_look->Worn()->transform, parameters->crownPlace);
  }
  OnPlayerInfoChanged.Raise();
}

void Hole::SetProfile(const game::PlayerProfile& profile) {
  m_PlayerProfile = profile;
  OnPlayerInfoChanged.Raise();
}

void Hole::TranslatePosition(Vec3 by) { transform->SetPosition(transform->Position() + by); }

void Hole::Show(bool alive) {
  for (const auto* parts : {&references.triggerObjects, &references.colliderObjects})
    for (const Ref<SceneObject>& part : *parts) part->SetActive(alive);
}

// The player's stay as they are where its end and its return have effects of their own.
static void ScaleEffects(const Hole& hole, float from, float to, Ease ease) {
  Ptr<HoleVFXService> effects;
  if (hole.IsLocalPlayer && ServiceLocator::TryGetSceneService(effects) && effects->HasLoseAndReviveTriggers()) return;
  for (const Ref<Transform>& part : hole.references.sizeTransforms3D) {
    if (!part) continue;
    // SetSize may still be moving the same part, and its tween would overwrite this one.
    Tween::KillAll(*part);
    part->SetLocalScale(Vec3(from));
    Tween::To(ScaleOf(*part), Vec3(to), DyingSeconds, {.ease = ease});
  }
}

void Hole::Die(bool respawn, bool botsCanRespawn) {
  // A bot may already be waiting to come back. Stopping that wait keeps an old timer from reviving
  // it early.
  m_comingBack.Stop();
  Show(false);
  if (m_look) m_look->Close(DyingSeconds);
  ScaleEffects(*this, Size, 0, Ease::OutQuad);
  // Set before OnDeath, so that listeners already find the hole dead.
  IsDead = true;
  CachedRigidbody()->SetVelocity(Vec3(0));
  // Only bots get a timer here. The local player stays dead until Respawn is called from
  // elsewhere.
  if (respawn && IsBot && botsCanRespawn) m_comingBack = Start(*this, ComeBackLater());
  // The flag says whether it will return: for the local player respawn is enough, a bot needs
  // botsCanRespawn too.
  OnDeath.Raise(*this, respawn && (IsLocalPlayer || botsCanRespawn));
  references.fallingObjectTrigger->ForceOnTriggerExitForAllNearbyColliders();
}

Routine Hole::ComeBackLater() {
  co_await Delay(SecondsUntilBotsReturn, Clock::World);
  Respawn();
}

// Nothing too big for it stands there or hides it from above, and nobody who could eat it is near.
bool Hole::IsGoodPlace(Vec3 place) const {
  if (m_gameSessionService && m_gameSessionService->Map) {
    const Bounds& map = m_gameSessionService->MapBounds;
    // Multiplying by (1, 0, 1) drops the height, so only the ground position counts. With extents
    // of 50, a place 49 from the centre passes and one at 51 doesn't.
    if (glm::any(glm::greaterThan(glm::abs(place - map.center) * Vec3(1, 0, 1), map.extents))) return false;
  }
  // Only living rivals at least as wide as this hole matter. A rival of size 6 keeps a hole of
  // size 4 at least 3 + 4 + 10 = 17 away.
  for (const Ref<Hole>& other : m_gameSessionService ? m_gameSessionService->CurrentHoles : std::vector<Ref<Hole>>())
    if (other && other.Get() != this && !other->IsDead && other->Size >= Size &&
        glm::distance(other->CurrentPosition(), place) < other->Size / 2 + Size + 10)
      return false;
  return !IsHidden(place, *this);
}

static bool IsBehindWall(Vec3 from, Vec3 way, float distance) {  // round maps end before their bounds do
  constexpr uint32_t Walls = 1u << EditorConstants::Layers::INVISIBLE_WALL;
  return !Physics::Cast({from + Vec3(0, 1, 0), way}, distance, 0, {.layers = Walls, .triggers = false}).empty();
}

// Tries the spot itself, then rings 5 apart out to 80, with eight directions on each, and takes
// the first good place. If none is good, the hole stays where it is.
void Hole::MoveToGoodPlace() {
  const Vec3 from = HoleMovementTransform()->Position();
  for (int ring = 0; ring <= 16; ++ring)
    for (int i = 0; i < (ring == 0 ? 1 : 8); ++i) {
      // Each ring is turned 20 degrees further, so that the rings don't all try the same eight
      // lines. On ring 2, the second try looks 45 + 40 = 85 degrees round, 10 away.
      const float turn = glm::radians(45.f * float(i) + 20.f * float(ring));
      const Vec3 way(std::sin(turn), 0, std::cos(turn)), by = way * (5.f * float(ring));
      // The spot itself needs no wall test, as there is no way to travel.
      if (IsGoodPlace(from + by) && (ring == 0 || !IsBehindWall(from, way, 5.f * float(ring)))) return TranslatePosition(by);
    }
}

void Hole::Respawn() {
  // Done while the hole is still dead and its triggers and colliders are off, so it doesn't touch
  // anything at the old place on its return.
  MoveToGoodPlace();
  if (IsLocalPlayer)
    OnPlayerHoleRespawned().Raise();
  else if (m_gameSessionService)
    ++m_gameSessionService->TotalBotsSpawned;
  // Raised while IsDead is still true and before SetLevel, so a listener must not take the hole
  // for living yet.
  OnRespawned.Raise();
  IsDead = false;
  references.fallingObjectTrigger->Respawn();
  Show(true);
  const auto signals = ServiceLocator::FindGlobal<SignalService>();
  if (signals && IsLocalPlayer) signals->DispatchSignal<HoleRespawnSignal>();
  // Sets the parts to full size at once. It has to come before the two opening effects below,
  // which then start over from 0; the other way round, it would cut the scaling short.
  SetLevel(Level, false, 0, true);
  if (m_look) m_look->Open(Size, DyingSeconds);
  ScaleEffects(*this, 0, Size, Ease::OutBack);
}

void Hole::OnFallingObjectEnters(FallingObject& object) {
  if (!IsGameStopped() && references.holeFeedback) references.holeFeedback->PlaySoundOnTriggerEnterIfNeeded(object, Level);
}

void Hole::InitUnblocker() {
  m_holeUnblocker = references.fallingObjectTrigger->object->Add<game::HoleUnblocker>();
  m_holeUnblocker->Init(*this, *references.fallingObjectTrigger);
}

void Hole::ProcessCaptureForLocalPlayer(FallingObject& eaten) {
  // Once the game has stopped, the eaten object's OnEaten isn't called either.
  if (IsGameStopped()) return;
  const int size = eaten.SizeRequired;
  if (size > 5)
    HapticFeedback::OnSwallowBig();
  else if (size < 3 && (Level > 6 || (size != 2 && Level > 3)))
    HapticFeedback::OnSwallowTiny();
  else
    HapticFeedback::OnSwallow();
  // Passes how far the hole's level is above the size it ate.
  if (references.holeFeedback) references.holeFeedback->PlaySoundAfterEatIfNeeded(PoolType::Default, Level - size);
  eaten.OnEaten();
}

void Hole::ProcessKillForLocalPlayer(int victimId) {
  if (IsGameStopped()) return;
  HapticFeedback::OnKill();
  // Stays 0 if no current hole has this id, so the difference passed on is then the hole's whole
  // level.
  int victimLevel = 0;
  for (const Ref<Hole>& hole : m_gameSessionService ? m_gameSessionService->CurrentHoles : std::vector<Ref<Hole>>())
    if (hole && hole->PlayerId == victimId) victimLevel = hole->Level;
  if (references.holeFeedback) references.holeFeedback->PlaySoundAfterEatIfNeeded(PoolType::Hole, Level - victimLevel);
}

void Hole::ProcessDeathForLocalPlayer() {
  if (!IsGameStopped()) HapticFeedback::OnDeath();
}

void Hole::EditorReferences::Describe(Fields& f) {
  f(NAMED(SizeContainer))(NAMED(sizeTransforms))(NAMED(sizeTransforms3D))(NAMED(colliderObjects))(NAMED(triggerObjects));
  f(NAMED(fallingObjectTrigger))(NAMED(core))(NAMED(directionTransform))(NAMED(UIAnchorsRoot))(NAMED(UIAnchorAboveHole))(
      NAMED(UIAnchorBelowHole));
  // The crown isn't named here, because OnCreated takes it from crownObject.
  f(NAMED(crownObject))(NAMED(holeFeedback))(NAMED(directionTriangleSprite))(NAMED(localPlayerColor));
}

void Hole::Describe(Fields& f) {
  references.Describe(f);
  f(NAMED(IsLocalPlayer))(NAMED(m_SizeData))(NAMED(m_XPTableData))(NAMED(m_look))(NAMED(m_holeInsideColliders));
  f(NAMED(m_holeFloorColliders))(NAMED(m_colliderMove))(NAMED(m_rigidBodyHoleGround));
}

}  // namespace game
