/*
 * Holds the physical state of something that a hole can swallow: its body values, colliders, tag
 * and layer, and whether it falls or flees. Enabling puts it back on the ground and registers it
 * with the Referee; disabling takes it off again while the game still runs. SetFallingState drives
 * a fall, and the coroutines it starts watch m_isFalling and the m_whileEnabled token, so they end
 * with the fall or when the object is disabled. Members of a stack stay kinematic together, and
 * freeing one frees the rest.
 */
#include "game/hole/FallingObject.h"

#include "engine/base/Random.h"
#include "engine/device/Application.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Outline.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/Breakable.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/hole/TagUtils.h"
#include "game/levels/LevelsService.h"
#include "game/levels/Referee.h"
#include "game/levels/StageData.h"
#include "game/system/ABTestLoader.h"

namespace game {

using Tags = EditorConstants::Tags;

void FallingObject::OnCreated() {
  const Ptr<FallingObjectPointOverrideConfig> points = ABTestLoader::GetRemoteConfig<FallingObjectPointOverrideConfig>();
  m_pointsOverrideEnabled = points->Enabled;
  if (HasOverriddenPoints()) Points = points->CityWallValue;
  Behaviour = Get<FallingObjectBehaviour>();  // most get theirs when they register with the match
  RB = Get<RigidBody>();
  Colliders = object->GetAllBelow<Collider>(true);
}

bool FallingObject::CanBeTransparent() const {
  // Measured on the first call and kept, since joining the bounds of all renderers is costly; a
  // later change of the model or its scale is not noticed.
  if (m_drawnHeight < 0) m_drawnHeight = DrawnBounds().Max().y - transform->Position().y;
  return m_drawnHeight >= 2.3f;  // a van hides a small hole, a car only half of it
}

void FallingObject::OnStarted() {
  m_initialYPosition = transform->Position().y;
  // Must be read before the overrides are applied, or UpdateRBParams would restore the overridden
  // values as if they were authored.
  m_originalRBParams = {RB->mass, RB->angularDrag, RB->drag};
  ApplySizeOverrides();
  if (!Colliders.empty()) m_cachedMaterial = Colliders.front()->material;
}

void FallingObject::ApplySizeOverrides() {
  Ptr<GameConfigsService> configs;
  if (!ServiceLocator::TryGetSceneService(configs) || !configs->HolePhysicsRevampConfig) return;
  const HolePhysicsRevampConfig& physics = *configs->HolePhysicsRevampConfig;
  if (!physics.FallingObjectOverridesEnabled || !physics.FallingObjectsOverridesConfig) return;
  const FallingObjectsOverridesConfig::Overrides* values =
      physics.FallingObjectsOverridesConfig->m_fallingObjectsOverridesDict.Find(SizeRequired);
  // A size without an entry, or with a mass of zero or less, keeps all three values the body
  // already has, drag included.
  if (!values || values->Mass <= 0) return;
  RB->mass = values->Mass;
  RB->angularDrag = values->AngularDrag;
  RB->drag = values->Drag;
}

// Goes back to the authored values first, so that an object whose new size has no override does
// not keep those of its old size. It relies on OnStarted having recorded them.
void FallingObject::UpdateRBParams() {
  RB->mass = m_originalRBParams.Mass;
  RB->angularDrag = m_originalRBParams.AngularDrag;
  RB->drag = m_originalRBParams.Drag;
  ApplySizeOverrides();
}

void FallingObject::StandAgain() {
  // The event is raised only if it was falling, so enabling an object that stands does not report
  // the end of a fall.
  if (std::exchange(m_isFalling, false)) OnFallingObjectStopsFalling.Raise();
  m_isFleeing = false;
  EnableRotation();
  SetDefaultTagAndLayer();
}

void FallingObject::OnEnabled() {
  // A new source for each time it is enabled, because OnDisabled cancels the old one for good. It
  // is tied to Lifetime, so destruction ends the waits too.
  m_whileEnabled = CancelSource({Lifetime()});
  StandAgain();
  if (const Ref<Referee> manager = Referee::Instance()) {
    manager->RegisterFallingObject(*this);
    manager->MapRotated.Add(this, &FallingObject::OnMapRotated);
  }
  if (PooledObject) EnableAllColliders();
}

void FallingObject::OnDisabled() {
  m_whileEnabled.Cancel();
  const Ref<Referee> manager = Referee::Instance();
  // After the end of the game the registration, the behaviour and the materials are left as they
  // are.
  if (manager && manager->Session().HasGameEnded) return;
  if (manager) {
    manager->UnregisterFallingObject(*this);
    manager->MapRotated.Remove(this, &FallingObject::OnMapRotated);
  }
  // A pooled object gives up its behaviour, so its next use does not inherit the state of the last
  // capture. The exchange clears the reference before the component is destroyed.
  if (PooledObject && Behaviour) Destroy(std::exchange(Behaviour, nullptr));
  ResetColliderMaterials();
}

void FallingObject::OnDestroyed() {
  Tween::KillAll(*object);
  Tween::KillAll(*transform);
}

void FallingObject::OnMapRotated() { Start(SetInterpolation()); }

Task<> FallingObject::SetInterpolation() {
  // Waits for a physics step after the map has turned before it sets interpolation; if the object
  // is disabled meanwhile, the body is left alone.
  if (!co_await Quietly(Reach(Moment::Step, m_whileEnabled)))
    RB->interpolate = ABTestLoader::GetRemoteConfig<PhysicsInterpolationConfig>()->Enabled;
}

bool FallingObject::HasObjectTag(std::string_view tag) const {
  return std::find(ObjectTags.begin(), ObjectTags.end(), tag) != ObjectTags.end();
}

template <class T> static Bounds Joined(const std::vector<Ref<T>>& parts, Vec3 otherwise) {
  std::optional<Bounds> all;
  for (const Ref<T>& part : parts) {
    if (!part) continue;
    // Starts from the first real part and not from an empty box, which would pull the world's
    // origin into the result. With no parts at all, the result is a box at the given position.
    if (!all) all = part->WorldBounds();
    all->Add(part->WorldBounds());
  }
  return all.value_or(Bounds{otherwise});
}

Bounds FallingObject::JoinedBounds() const { return Joined(Colliders, transform->Position()); }

Bounds FallingObject::DrawnBounds() const { return Joined(object->GetAllBelow<MeshRenderer>(true), transform->Position()); }

void FallingObject::VisitObjects(const std::function<void(SceneObject&)>& visit) {
  visit(*object);
  if (m_setLayersRecursively) {
    for (const Ref<Transform>& part : object->GetAllBelow<Transform>(true)) visit(*part->object);
  } else {
    // An object with several colliders is visited more than once, so a visitor must bear being
    // repeated, as setting a tag or layer does.
    for (const Ref<Collider>& collider : Colliders)
      if (collider) visit(*collider->object);
  }
}

void FallingObject::SetLayer(int layer) {
  VisitObjects([&](SceneObject& part) { part.layer = layer; });
}

void FallingObject::SetDefaultTagAndLayer() {
  const char* tag = TagUtils::GetFallingObjectDefaultTag(*this);
  VisitObjects([&](SceneObject& part) {
    part.tag = tag;
    part.layer = EditorConstants::Layers::ON_GROUND;
  });
}

void FallingObject::SetFallingState(bool falling, Hole& triggerHole) {
  // Set before the coroutines start, because their loops run only while it is true.
  m_isFalling = falling;
  if (falling && m_isFleeing) EnableRotation();
  if (falling && ObjectType == FallingObjectType::People && !m_tryingToShowEmojiFeedbackOnFall)
    Start(ShowEmojiOnceDown(triggerHole.HoleMovementTransform(), triggerHole.Level));
  if (falling && m_followPlayerXZWhenNear) Start(FollowPlayer());
  (falling ? OnFallingObjectStartsFalling : OnFallingObjectStopsFalling).Raise();
  // Goes through a copy, so a listener may register or unregister during the call without
  // upsetting the loop.
  for (const Ref<IFallingStateListener>& listener : std::vector(m_fallingStateListeners))
    if (listener) listener->OnFallingStateChanged(falling, triggerHole);
}

void FallingObject::FleeFromHole() {
  m_isFleeing = true;
  DisableRotation();
}

// Once, when he has sunk into the hole, if he can be seen.
Task<> FallingObject::ShowEmojiOnceDown(Ref<Transform> hole, int holeLevel) {
  constexpr float Depth = 0.1f, Margin = 0.2f;
  const Token token = m_whileEnabled;
  m_tryingToShowEmojiFeedbackOnFall = true;
  // Waits until it is more than Depth below the hole's height. A fall that stops, a hole that is
  // gone or a cancelled token ends the wait too, and the checks below sort out those cases.
  while (m_isFalling && hole && transform->Position().y >= hole->Position().y - Depth)
    if (co_await Quietly(NextFrame(token))) break;
  m_tryingToShowEmojiFeedbackOnFall = false;
  const Ref<Camera> camera = Camera::Main();
  Ptr<GameSessionService> session;
  if (token.IsCancelled() || !m_isFalling || !camera || !ServiceLocator::TryGetSceneService(session)) co_return;
  const Vec3 place = transform->Position();
  const Vec3 head(place.x, Colliders.empty() ? place.y + 1 : JoinedBounds().Max().y, place.z);
  const Vec3 seen = camera->WorldToViewport(head);
  // Accepts viewport shares from -0.2 to 1.2, so a head just past the edge of the screen still
  // counts. The test of z leaves out what is behind the camera.
  const auto isIn = [](float share) { return share >= -Margin && share <= 1 + Margin; };
  if (isIn(seen.x) && isIn(seen.y) && seen.z > 0) session->OnPersonSank.Raise(head, holeLevel);
}

Task<> FallingObject::FollowPlayer() {
  const Token token = m_whileEnabled;
  while (m_isFalling) {
    const Vec3 place = transform->Position();
    // Once attached it stays so, even if it bounces back up. By default, an object that started at
    // height 1 attaches below 0.5 or above 1.5.
    m_attachedToPlayer |= std::abs(place.y - m_initialYPosition) > m_heightDeltaToFollowPlayerXZ;
    const Ref<Referee> manager = Referee::Instance();
    if (m_attachedToPlayer && manager && manager->CurrentHole()) {
      const Vec3 hole = manager->CurrentHole()->HoleMovementTransform()->Position();
      // Only x and z follow the hole; the height is kept, so the fall itself goes on.
      transform->SetPosition({hole.x, place.y, hole.z});
    }
    if (co_await Quietly(NextFrame(token))) co_return;
  }
}

void FallingObject::EnableAllColliders() {
  for (const Ref<Collider>& collider : Colliders)
    if (collider) collider->SetEnabled(true);
}

void FallingObject::IgnoreCollision(Collider& other) {
  for (const Ref<Collider>& collider : Colliders)
    if (collider) Physics::Ignore(*collider, other);
}

void FallingObject::SetColliderMaterials(Ref<PhysicsMaterial> material) {
  for (const Ref<Collider>& collider : Colliders)
    if (collider) collider->material = material;
}

void FallingObject::SetIsKinematic(bool kinematic) {
  // The body is changed before the stack is unlinked. The stack calls this method again for its
  // members that are still kinematic, and since each is already free by the time it calls back,
  // the recursion ends.
  const bool was = std::exchange(RB->kinematic, kinematic);
  if (kinematic) return;
  if (MyFallingObjectsStack && MyFallingObjectsStack->IsKinematic) MyFallingObjectsStack->UnlinkFallingObjects();
  Ptr<GameConfigsService> configs;
  // Only a body that was kinematic until now gets a watch for sleep; freeing one that was free
  // already starts nothing.
  if (!was || !ServiceLocator::TryGetSceneService(configs) || !configs->FallingObjectKinematicActiveInCurrentLevel) return;
  Start(SleepUntilKinematic(configs->FallingObjectsKinematicSecondsSleepingToBecomeKinematic,
                            configs->FallingObjectsKinematicSecondsFrequencyToCheckSleeping));
}

// What has lain still for long leaves the simulation.
Task<> FallingObject::SleepUntilKinematic(float seconds, float period) {
  const Token token = m_whileEnabled;
  // Allows one watch at a time. Each way out of the loop reaches the reset at the end, so a later
  // release can start another.
  if (std::exchange(m_tryingToConvertToKinematic, true)) co_return;
  double last = Time::now, slept = 0;
  while (IsActiveAndEnabled() && !RB->kinematic) {
    // Adds the time since the last check while the body sleeps, and starts from zero when it is
    // found awake. With 2 seconds and a period of 0.5, checks at about 0, 0.5, 1, 1.5 and 2
    // seconds must all find it asleep.
    slept = RB->IsSleeping() ? slept + Time::now - std::exchange(last, Time::now) : 0;
    last = Time::now;
    if (slept >= seconds) {
      SetIsKinematic(true);
      break;
    }
    if (co_await Quietly(Delay(period, Clock::Scaled, token))) break;
  }
  m_tryingToConvertToKinematic = false;
}

void FallingObject::OnContact(const Contact& contact) {
  const auto isDriving = [&] { return contact.body && contact.body->kinematic && contact.object.Get<FallingObject>(); };
  const bool runsPast = m_isFleeing && contact.object.tag == Tags::FALLING_OBJECT_FLEEING_IGNORE;
  if (runsPast || (ObjectType == FallingObjectType::People && isDriving()))  // a wide float would press people into the ground
    return IgnoreCollision(contact.collider);
  if (m_breakable) m_breakable->EvaluateCollision(contact);
  // From here on it concerns only a kinematic member of a stack, hit by something from outside
  // that stack which may topple others, on a stage that allows it.
  if (!RB->kinematic || !MyFallingObjectsStack) return;
  const Ref<FallingObject> other = contact.object.Get<FallingObject>();
  if (!other || !other->CanApplyDominoEffect || other->MyFallingObjectsStack == MyFallingObjectsStack) return;
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  const Ref<StageData> stage = levels ? levels->GetCurrentStage() : Ref<StageData>();
  if (!stage || !stage->_fallingObjectsStackPhysics) return;
  LogChannels::Default.LogDebug("[FallingObject] " + object->name + " collided with " + other->object->name +
                                " and is now we break kinematic state");
  // Frees the whole stack through UnlinkFallingObjects, not just the member that was hit.
  SetIsKinematic(false);
}

void FallingObject::MakeBreakable(Ref<game::Breakable> breakable, Ref<FallingObjectsStack> replacement,
                                  const BreakableObjectsConfig& config) {
  m_breakable = breakable;
  breakable->Initialize(*this, replacement, config);
}

void FallingObject::OnEaten() {
  if (m_breakable) m_breakable->OnEaten();
}

void FallingObject::Highlight(bool highlighted, Color color, float thickness) {
  Ref<Outline> outline = Get<Outline>();
  if (!outline && highlighted) outline = object->Add<Outline>();
  // Turning the highlight off on an object that never had an outline adds none.
  if (!outline) return;
  outline->SetEnabled(highlighted);
  outline->color = color;
  outline->width = thickness;
}

void FallingObject::Attract(Vec3 target, float step, bool keepHeight, bool freezeRotation) {
  const Vec3 from = transform->Position();
  if (keepHeight) target.y = from.y;
  const float way = glm::distance(from, target);
  // Lands exactly on the target when it is within reach, which also avoids dividing by zero at no
  // distance. Otherwise, with 5 to go and a step of 2, it moves 40% of the way.
  transform->SetPosition(way <= step ? target : from + (target - from) * (step / way));
  if (freezeRotation) DisableRotation();
}

int FallingObject::RecalculateSize(const Bounds& bounds) {
  auto sizeFor = [](float length) { return int(std::ceil(length * 0.65f * 0.5f)) + 1; };
  // A footprint of 4 by 10 gives ceil(1.3) + 1 = 3 and ceil(3.25) + 1 = 5, so the size is 5, a
  // rival needs 6 and it is worth 5 points. Anything at most 1 wide along x or z gets size 1,
  // however long it is.
  SizeRequired =
      2 * bounds.extents.x > 1 && 2 * bounds.extents.z > 1 ? std::max(sizeFor(2 * bounds.extents.x), sizeFor(2 * bounds.extents.z)) : 1;
  BotSizeRequired = SizeRequired > 1 ? SizeRequired + 1 : 1;
  return Points = SizeRequired;
}

void FallingObject::Describe(Fields& f) {
  f(NAMED(SizeRequired))(NAMED(BotSizeRequired))(NAMED(OnlyForPlayer))(NAMED(Points))(NAMED(PointOverrideType))(NAMED(CoinsValue));
  f(NAMED(GemsValue))(NAMED(ObjectType))(NAMED(UniqueObjectTag))(NAMED(ObjectTags))(NAMED(CustomFeedbackTag));
  f(NAMED(PooledObject))(NAMED(IsSpawnedByBreakable))(NAMED(CanApplyDominoEffect))(NAMED(MyFallingObjectsStack));
  f(NAMED(UniqueObjectItemTag))(NAMED(LiveOpsItem))(NAMED(ChristmasHatPivot))(NAMED(OnFallingObjectStartsFalling));
  f(NAMED(OnFallingObjectStopsFalling))(NAMED(m_setLayersRecursively))(NAMED(m_followPlayerXZWhenNear))(
      NAMED(m_heightDeltaToFollowPlayerXZ));
}

void FallingObjectsStack::UnlinkFallingObjects() {
  // Members that are already free are skipped, which keeps the calls between this and
  // SetIsKinematic from going round forever.
  for (const Ref<FallingObject>& linked : m_linkedFallingObjects)
    if (linked && linked->RB->kinematic) linked->SetIsKinematic(false);
  IsKinematic = false;
}

void FallingObjectsStack::Describe(Fields& f) { f(NAMED(m_linkedFallingObjects)); }

void RandomFallingObjectEnabler::OnStarted() {
  // An empty list has nothing to choose from, so nothing is created.
  if (m_fallingObjects.empty()) return;
  Instantiate(m_fallingObjects[Random::Range(0, int(m_fallingObjects.size()))], {.parent = transform});
}

void RandomFallingObjectEnabler::Describe(Fields& f) { f(NAMED(m_fallingObjects)); }

}  // namespace game
