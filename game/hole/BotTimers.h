#pragma once
#include "game/hole/BotHoleController.h"

namespace game {

// Rivals by difficulty, for matches without improved ones. Each takes a target for some seconds, then another.
class BotTimerBehaviour : public BotHoleController {
public:
  BotAction GetBotAction() override;

protected:
  virtual bool IsOutWhileDead() const { return true; }  // or it looks for food where it will be back
  virtual BotAction HandleDeath() { return BotRespawnForbidden ? BotAction::None : BotAction::GoToFurthestTarget; }
  virtual bool SelectNewTarget() = 0;  // false: there is nothing to eat
  virtual bool HuntsHole() { return false; }
  virtual void OnTargetLeft() {}  // before it is cleared
  void ClearObjectTarget();
  void DriveTo(Ref<Transform> place) { TryTranslate(place->Position(), GetSpeedModifier()); }
  Ref<Transform> Closest() const { return FindClosestTarget(TargetsToExcludeForFindingClosest()); }
  bool Remember() { return bool(m_previousTarget = target); }
  float m_runawayMin = 0, m_runawayMax = 0;  // seconds; 0: it never runs away
  bool m_isRunningAway = false;
};

class BotTimerEasy : public BotTimerBehaviour {
public:
  void OnCreated() override;

protected:
  bool SelectNewTarget() override;
};

class BotTimerMedium : public BotTimerBehaviour {
public:
  void OnCreated() override;

protected:
  bool SelectNewTarget() override;

private:
  bool m_isOverAggressive = false;
};

class BotTimerHard : public BotTimerBehaviour {
public:
  void OnCreated() override;

protected:
  bool IsOutWhileDead() const override { return BotRespawnForbidden; }
  bool SelectNewTarget() override;
  void OnTargetLeft() override { m_lastTarget = target; }

private:
  Ref<Transform> m_lastTarget;
};

// Hunts smaller holes, the player's too.
class BotTimerExtreme : public BotTimerBehaviour {
public:
  void OnCreated() override;
  Ref<Hole> TargetHole() const { return m_targetHole; }

protected:
  bool SelectNewTarget() override;
  bool HuntsHole() override;

private:
  void DropHole(float minCooldown, float maxCooldown);
  Ref<Hole> FindClosestVulnerableHole() const;
  Ref<Hole> m_targetHole;
  double m_aggressiveTimer = 0;
  bool m_isOverAggressive = false;
};

// Goes for chests as well.
class BotTimerEvent : public BotHoleController {
public:
  void OnCreated() override;
  BotAction GetBotAction() override;

private:
  Ref<Transform> FindNextChest() const;
};

// The longer the match lasts, the further it looks for prey, and the likelier that is the player. No clock ends such a match: after 90 s,
// whoever finds nobody smaller drives into somebody bigger.
class BotBattleRoyale : public BotTimerBehaviour {
public:
  static constexpr int MaxHoleLevel = 16, TargetPlayerMaxCount = 2;
  void OnCreated() override;
  void OnStarted() override;
  Ref<Hole> TargetHole() const { return m_targetHole; }

protected:
  BotAction HandleDeath() override;
  bool SelectNewTarget() override;
  bool HuntsHole() override;

private:
  void DropHole();
  bool IsPlayerHunted() const;  // by as many as may
  bool TrySetHoleTarget();
  void GiveWay();
  float GetAggressivityRatio() const;
  Ref<Hole> m_targetHole;
  double m_aggressiveTimer = 0;
  bool m_isFirstTargetSelection = true, m_givesWay = false;
};

}  // namespace game
