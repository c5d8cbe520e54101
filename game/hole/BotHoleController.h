#pragma once
#include <functional>

#include "game/hole/HoleController.h"

namespace game {

class FallingObjectBehaviour;
struct BotsConfig;

enum class BotAction { None, TryTranslate, GoToFurthestTarget, Suicide };

// What all rivals have in common: they search for food and danger, and drive where the way they play wants them.
class BotHoleController : public HoleController {
public:
  static constexpr float TargetReachedDistance = 0.1f;  // squared
  static constexpr int MaxHoleLevel = 20;
  using Transforms = std::vector<Ref<Transform>>;

  std::string DifficultyDescription;
  bool BotRespawnForbidden = false;  // who is eaten stays away
  Ref<Transform> Target() const { return target; }
  Ref<game::HolePhysicsRevampConfig> HolePhysicsRevampConfig() const;
  virtual BotAction GetBotAction() { return BotAction::None; }
  virtual void OnHalfBreak() {}

  Ref<Transform> FindClosestTarget(const Transforms& excluded, bool realClosest = false) const;
  Ref<Transform> FindFurthestTarget() const;  // any of those far off
  // worth most for its distance, and neither towards danger nor towards whom it spares
  Ref<Transform> FindClosestTargetEfficient(const Transforms& excluded, Ref<Hole> spared = {}) const;
  Transforms TargetsToExcludeForFindingClosest() const;
  Ref<Hole> FindClosestStrongerHole() const;  // never the player's
  std::vector<Ref<Hole>> GetDangerousHoles() const;
  bool AreHoleAround() const;
  bool IsValidHoleTarget(Ref<Hole> hole) const { return hole && hole != m_hole && !hole->IsDead; }
  bool IsValidVulnerableHoleTarget(Ref<Hole> hole) const { return IsValidHoleTarget(hole) && hole->Size < m_hole->Size; }
  bool IsValidStrongerHoleTarget(Ref<Hole> hole) const { return IsValidHoleTarget(hole) && hole->Size > m_hole->Size; }

  void OnCreated() override;
  void OnStarted() override;
  void OnPhysicsStep() override;

protected:
  virtual Ref<Transform> Destination() const { return target; }  // where TryTranslate leads
  bool CanBotAct() const;                                        // the match runs
  bool IsTimeUp() const;
  bool IsTargetGone() const;  // counted, falling for good, or another hole's; until then it would fall back beside a hole that leaves
  bool Take(Ref<Transform> found, float minSeconds, float maxSeconds);  // as the new target; false: there is none
  bool DestroyTargetIfOutOfBounds();
  bool TargetObjectReachedButCannotEat() const;
  bool TargetObjectNowIsOnlyForPlayer() const;
  void SelectExecutioner();
  BotAction HandleSuicide();
  void MoveToTargetWithPhysics(Vec3 place);
  void TryTranslate(Vec3 place, float speedModifier, bool setDirection = true);
  void HandleTargetReached(Vec3 place);
  void SetDirection(Vec3 direction);
  float GetSpeedModifier() const;
  float SquaredDistanceTo(const Hole& other) const;
  bool LeadsAt(const Hole& other, Vec3 place) const;  // does the way to the place lead over the other hole, or close past it?

  Ref<Transform> _cachedTransform;  // what moves
  double changeTargetTimer = 0;     // when the present target expires
  Ref<FallingObjectBehaviour> targetObject;
  Ref<Transform> target, farTarget, m_previousTarget;
  float _sensitivity = 9;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<GameConfigsService> m_gameConfigsService;
  Ref<RigidBody> m_holeRigidbody;
  float m_holeInitialY = 0, m_lastTargetDistance = std::numeric_limits<float>::max();  // squared
  bool m_targetReached = false, m_ignoreFallingObjectSizeRestriction = false;
  double m_targetReachedTimer = 0;
  Ref<Hole> m_executioner;  // the bigger rival that it drives into when there is nothing left to eat

private:
  void VisitValidTargets(const Transforms& excluded, const std::function<void(const Ref<FallingObjectBehaviour>&, float)>&) const;
  Ref<Transform> AnyWithin(const Transforms& excluded, float least, float most) const;
  float m_unstuckTimeout = 2;
};

}  // namespace game
