#pragma once
#include "engine/base/Routine.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/player/PlayerProfile.h"

namespace game {

class BotHoleController;
class FallingObject;
class GameSessionService;
class HoleCore;
class HoleCrown;
class HoleFeedback;
class HoleAppearance;
class HoleSizeData;
class HoleTrigger;
class HoleUnblocker;
class SkinParameters;
class XPTableData;

enum class HoleModeEnum { NormalMode, FrenzyMode, ChaseMode, WeakOpponentMode };

// One hole on the map, the player's or a rival's: who it is, how far it has grown, and whether it lives.
class Hole : public Component {
public:
  static constexpr float HoleInitialSize = 2;
  struct EditorReferences {
    Ref<Transform> SizeContainer;                // optional; grows slower than the hole
    std::vector<Ref<Transform>> sizeTransforms;  // as wide as the hole, 1 high
    std::vector<Ref<Transform>> sizeTransforms3D;
    std::vector<Ref<SceneObject>> colliderObjects, triggerObjects;  // off while it is dead
    Ref<HoleTrigger> fallingObjectTrigger;
    Ref<HoleCore> core;
    Ref<Transform> directionTransform;  // turned to where it moves
    Ref<SpriteRenderer> directionTriangleSprite;
    Color localPlayerColor{1, 1, 1, 1};  // of the player's own name tag
    Ref<Transform> UIAnchorsRoot, UIAnchorAboveHole, UIAnchorBelowHole;
    Ref<SceneObject> crownObject;
    Ref<HoleFeedback> holeFeedback;
    Ref<HoleCrown> crown;
    void Describe(Fields&);
  } references;

  Ref<SkinParameters> CurrentSkinParameters;
  double MassCollected = 0;  // the player's only
  bool IsLocalPlayer = false;
  int PlayerId = 0;  // 0: the player's
  int Points = 0, Xp = 0, Level = 1;
  float Size = 1;  // its width
  bool IsDead = false, IsBot = false, BlockLevelUp = false;
  HoleModeEnum HoleMode = HoleModeEnum::NormalMode;
  int Position = 0;  // its rank, from 1
  Ref<game::BotHoleController> BotHoleController;

  Event<float> SizeChanged;
  Event<Hole&, bool> OnDeath;  // will it come back
  Event<> OnRespawned;
  Event<bool> OnGrow;  // because it came back
  Event<> OnInfiniteTowerEatLevelUp;
  Event<int> OnLevelChanged;
  Event<> OnPlayerInfoChanged;         // whose it is, or how it looks
  Event<> OnXpChanged;                 // also after its level has
  Event<Hole&, bool> OnHoleCollision;  // the other one came or left
  static Event<>& OnPlayerHoleRespawned();

  float Speed() const { return m_speed * m_speedMultiplier; }
  float MaxSize() const;
  int MinLevel() const, MaxLevel() const;
  float LevelLerp() const;  // 0: the lowest level, 1: the highest
  int XpRequired() const;   // from this level to the next; -1: it grows no more
  bool CanGrow() const;
  const std::string& Pseudo() const { return m_PlayerProfile.m_Name; }
  const game::PlayerProfile& PlayerProfile() const { return m_PlayerProfile; }
  Ref<RigidBody> CachedRigidbody() const { return m_rigidBodyHoleTube; }
  Ref<Transform> HoleMovementTransform() const { return m_rigidBodyHoleTube->transform; }
  Vec3 CurrentPosition() const { return references.directionTransform->Position(); }
  Vec3 ForwardDirection() const { return references.directionTransform->Rotation() * Vec3(0, 0, 1); }
  Ref<Transform> SkinTransform() const;  // what a look stands on
  Ref<HoleAppearance> Look() const { return m_look; }
  Ref<game::HoleUnblocker> HoleUnblocker() const { return m_holeUnblocker; }
  Ref<Transform> UIAnchorAboveHole() const { return references.UIAnchorAboveHole; }
  Ref<SceneObject> ColliderMove() const { return m_colliderMove; }
  Ref<game::HoleFeedback> HoleFeedback() const { return references.holeFeedback; }

  void SetLevel(int level, bool animated = false, float animationDelay = 0, bool fromRespawn = false);
  void AddXp(int xp, bool capAtOneLevelUp);
  void AddPoints(int pts);
  void ForceLevel(int level);  // only what is shown
  void SetSize(float size, bool animated, float animationDelay);
  void SetSpeed(float speed) { m_speed = speed; }
  void SetSpeedMultiplier(float multiplier) { m_speedMultiplier = multiplier; }
  void OverrideMaxLevel(int level) { m_maxLevelOverride = level; }
  void SetSkin(Ref<SkinParameters>);
  void SetProfile(const game::PlayerProfile& profile);
  void RefreshPlayerInfo() { OnPlayerInfoChanged.Raise(); }
  void SetupDefaultLayers();
  void InitUnblocker();
  void ShowCrown(bool show);
  bool IsGoodPlace(Vec3 place) const;  // to appear at
  void SetRotation(Quat);
  void TranslatePosition(Vec3 by);

  void Die(bool respawn, bool botsCanRespawn);
  void Respawn();
  void FireOnGrowEvent() { OnGrow.Raise(false); }
  void FireInfiniteTowerEatLevelUpEvent() { OnInfiniteTowerEatLevelUp.Raise(); }
  void ProcessCaptureForLocalPlayer(FallingObject&);
  void ProcessKillForLocalPlayer(int victimId);
  void ProcessDeathForLocalPlayer();

  const std::vector<Ref<Collider>>& GetHoleColliders() const { return m_allColliders; }  // its walls and floor
  bool IsValidTarget(int level) const { return Level < level && !IsDead; }
  Ref<Transform> GetTargetTransform() const { return transform; }
  void NotifyHoleCollision(Hole& other, bool enter) { OnHoleCollision.Raise(other, enter); }
  void DebugLevelUp() { SetLevel(Level + 1, true); }
  void DebugLevelDown() { SetLevel(Level - 1, true); }

  void OnCreated() override;
  void OnStarted() override;
  void OnPhysicsStep() override;
  void Describe(Fields&) override;

private:
  void ScaleTo(Transform&, Vec3 scale, float seconds, float delay = 0);
  void ScaleParts(float size, float seconds, float delay);
  void Show(bool alive);
  void OnFallingObjectEnters(FallingObject&);
  XPTableData& Experience() const;
  bool IsGameStopped() const;
  void MoveToGoodPlace();  // the nearest
  Routine ComeBackLater();
  game::PlayerProfile m_PlayerProfile;
  Ref<HoleSizeData> m_SizeData;
  Ref<XPTableData> m_XPTableData;  // unless the match has one
  Routine m_comingBack;
  Ref<HoleAppearance> m_look;
  Ref<game::HoleUnblocker> m_holeUnblocker;
  std::vector<Ref<Collider>> m_holeInsideColliders, m_holeFloorColliders, m_allColliders;
  Ref<SceneObject> m_colliderMove;  // what walls stop: the player's only
  Ref<RigidBody> m_rigidBodyHoleTube, m_rigidBodyHoleGround;
  float m_speed = 1, m_speedMultiplier = 1;
  int m_maxLevelOverride = 0;  // 0: none
  Ptr<GameSessionService> m_gameSessionService;
};

}  // namespace game
