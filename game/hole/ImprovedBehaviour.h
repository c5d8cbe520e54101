#pragma once
#include "game/hole/BotConfigs.h"
#include "game/hole/BotHoleController.h"

namespace game {

// A rival by three factors from 0 to 1: how eagerly it hunts, how well it chooses its food, and whether it hunts the player or others.
class ImprovedBehaviour : public BotHoleController {
public:
  void Init(float aggressiveness, float smartness, float pvpOriented);
  BotAction GetBotAction() override;
  void OnHalfBreak() override;
  Ref<Hole> TargetHole() const { return _targetHole; }
  float GetCurrentAggressivenessFactor() const;
  void OnCreated() override;

private:
  Ref<Transform> Destination() const override;
  void FindTargetHole();
  void FindTargetObject();
  void LookForDanger();
  bool IsDrivingAtSparedPlayer() const;
  Ref<Hole> SparedPlayer(float distance) const;  // smaller, and so near that only a hunter in earnest goes on
  Transforms GetOtherHolesTargets() const;
  void ResetTarget(bool remember);
  void ResetTargetHole();
  bool IsPlayerHunted() const;                                    // one hunts him at a time: a pack would keep a small player from all food
  Ref<Hole> ChoosePrey(std::vector<Ref<Hole>> candidates) const;  // near, with many points, and wide

  float _aggressivenessFactor = 0.1f, _smartnessFactor = 0.1f, _pvpOrientedFactor = 0.5f;
  Ref<Hole> _targetHole;
  bool m_isEarnest = false;                                                           // drawn for each hunt: otherwise it only frightens
  float _findTargetHoleCooldown = 0, _chaseTargetHoleTimer = 0, _dangerCooldown = 0;  // seconds left
  Ref<Transform> _lastTargetObject;
  IntToFloatMap _matchDurationAggressiveness;
  Ptr<BotsAIConfig> m_config;
};

}  // namespace game
