#pragma once
#include "engine/scene/Asset.h"
#include "game/map/IFallinbObjectsRestrictionsService.h"

namespace game {

class GameSessionService;
class Hole;

// What no longer comes, or goes, once the player's hole has grown so far.
class RestrictedFallingObjectsConfig : public Asset {
public:
  enum class RuleType { StopSpawn, HideAndCount };
  struct Rule {
    int requiredHoleLevel = 1, objectSize = 0;  // for all up to that size
    RuleType ruleType = RuleType::StopSpawn;
    void Describe(Fields&);
  };
  std::vector<Rule> m_rules;
  void Describe(Fields&) override;
};

class RestrictedFallingObjectsService : public Object, public IFallinbObjectsRestrictionsService {
public:
  explicit RestrictedFallingObjectsService(Ref<RestrictedFallingObjectsConfig>);
  void Dispose() override;
  int MinFallingObjectSizeThatCanBeSpawned() const override;

private:
  void OnLocalPlayerSetup(Hole&);
  void OnHoleSizeChanged(float size);
  Ref<RestrictedFallingObjectsConfig> m_config;
  Ref<Hole> m_hole;
  int m_minFallingObjectSizeThatCanBeSpawned = 0;  // never sinks
};

class UnrestrictedFallingObjectsService : public Object, public IFallinbObjectsRestrictionsService {
public:
  void Dispose() override {}
  int MinFallingObjectSizeThatCanBeSpawned() const override { return 0; }
};

}  // namespace game
