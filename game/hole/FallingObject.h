#pragma once
#include "engine/base/Task.h"
#include "engine/physics/ContactListener.h"
#include "engine/physics/PhysicsMaterial.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Calls.h"
#include "engine/scene/SceneObject.h"
#include "game/levels/UniqueObject.h"

namespace game {
using namespace engine;

class Breakable;
class FallingObjectBehaviour;
class FallingObjectsStack;
class Hole;
struct BreakableObjectsConfig;

enum class FallingObjectType { InanimateObject, People, Vehicle, Building, Animal };
enum class PointOverrideType { None, CityWalls };

struct IFallingStateListener {
  virtual ~IFallingStateListener() = default;
  virtual void OnFallingStateChanged(bool isFalling, Hole&) = 0;
};

// A thing that holes can swallow.
class FallingObject : public Component, public ContactListener {
public:
  int SizeRequired = 1, BotSizeRequired = 1;  // the level that the player's hole needs, and a rival's
  bool OnlyForPlayer = false;
  int Points = 1;
  game::PointOverrideType PointOverrideType = game::PointOverrideType::None;  // whether remote points replace its own
  int CoinsValue = 0, GemsValue = 0;
  FallingObjectType ObjectType = FallingObjectType::InanimateObject;
  UniqueObject UniqueObjectTag = UniqueObject::None;
  std::vector<std::string> ObjectTags;
  std::string CustomFeedbackTag;  // another sound when it is eaten
  bool PooledObject = false;      // used again, as people and cars are
  bool IsSpawnedByBreakable = false;
  bool IsMovable = false;             // walks or drives along a path
  bool CanApplyDominoEffect = false;  // topples other stacks that it hits
  Ref<FallingObjectsStack> MyFallingObjectsStack;
  Ref<Asset> UniqueObjectItemTag;  // a UniqueObjectItem that a goal may ask for
  bool LiveOpsItem = false;        // not counted among the map's objects
  Ref<Transform> ChristmasHatPivot;
  AuthoredEvent<> OnFallingObjectStartsFalling, OnFallingObjectStopsFalling;

  Ref<FallingObjectBehaviour> Behaviour;  // carries out its capture
  std::vector<Ref<Collider>> Colliders;
  Ref<RigidBody> RB;

  bool IsSpawnable() const { return PooledObject; }
  bool HasOverriddenPoints() const { return m_pointsOverrideEnabled && PointOverrideType != game::PointOverrideType::None; }
  bool IsFalling() const { return m_isFalling; }
  bool IsFleeing() const { return m_isFleeing; }
  bool HasObjectTag(std::string_view tag) const;
  bool IsCoin() const { return CoinsValue > 0; }
  bool IsGem() const { return GemsValue > 0; }
  Bounds JoinedBounds() const;    // of all its colliders
  Bounds DrawnBounds() const;     // of all that is seen of it
  bool CanBeTransparent() const;  // drawn so high that it may hide a hole

  void SetLayer(int layer);
  void SetDefaultTagAndLayer();
  void StandAgain();  // free, as if nothing had ever swallowed it
  template <class T> Ref<T> AddFallingObjectBehaviour() {
    Ref<T> behaviour = object->Add<T>();
    Behaviour = behaviour;
    return behaviour;
  }
  void RegisterFallingStateListener(Ref<IFallingStateListener> listener) { m_fallingStateListeners.push_back(listener); }
  void UnregisterFallingStateListener(Ref<IFallingStateListener> listener) { std::erase(m_fallingStateListeners, listener); }
  void SetFallingState(bool falling, Hole& triggerHole);  // for its behaviour alone
  void FleeFromHole();                                    // it runs upright
  void EnableRotation() { RB->freezeRotation = false; }
  void DisableRotation() { RB->freezeRotation = true; }
  void EnableAllColliders();
  void IgnoreCollision(Collider& other);
  void SetColliderMaterials(Ref<PhysicsMaterial>);
  void ResetColliderMaterials() { SetColliderMaterials(m_cachedMaterial); }
  void SetIsKinematic(bool kinematic);
  void Highlight(bool highlighted, Color, float thickness);  // draws a line around it
  void MakeBreakable(Ref<game::Breakable>, Ref<FallingObjectsStack> replacement, const BreakableObjectsConfig&);
  void OnEaten();
  void Attract(Vec3 target, float step, bool keepHeight, bool freezeRotation);
  void UpdateRBParams();                      // as authored, then by its size
  int RecalculateSize(const Bounds& bounds);  // for whoever makes content

  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnContact(const Contact&) override;
  void Describe(Fields&) override;

private:
  void VisitObjects(const std::function<void(SceneObject&)>&);  // that have its tag and layer
  void ApplySizeOverrides();
  void OnMapRotated();
  Task<> SetInterpolation();
  Task<> FollowPlayer();
  Task<> ShowEmojiOnceDown(Ref<Transform> hole, int holeLevel);
  Task<> SleepUntilKinematic(float seconds, float period);
  bool m_setLayersRecursively = false;
  bool m_followPlayerXZWhenNear = false;  // while it falls
  float m_heightDeltaToFollowPlayerXZ = 0.5f;
  bool m_pointsOverrideEnabled = false, m_isFalling = false, m_isFleeing = false;
  bool m_tryingToShowEmojiFeedbackOnFall = false, m_attachedToPlayer = false, m_tryingToConvertToKinematic = false;
  float m_initialYPosition = 0;
  mutable float m_drawnHeight = -1;  // measured when it is asked for
  std::vector<Ref<IFallingStateListener>> m_fallingStateListeners;
  Ref<PhysicsMaterial> m_cachedMaterial;
  Ref<game::Breakable> m_breakable;
  struct {
    float Mass, AngularDrag, Drag;
  } m_originalRBParams{};
  CancelSource m_whileEnabled;
};

// Things that rest on each other and stand still until one of them is disturbed.
class FallingObjectsStack : public Component {
public:
  bool IsKinematic = true;
  const std::vector<Ref<FallingObject>>& LinkedFallingObjects() const { return m_linkedFallingObjects; }
  void UnlinkFallingObjects();
  void Describe(Fields&) override;

private:
  std::vector<Ref<FallingObject>> m_linkedFallingObjects;
};

// Stands for one of several things, chosen at the start.
class RandomFallingObjectEnabler : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  std::vector<Ref<SceneObject>> m_fallingObjects;
};

}  // namespace game
