#pragma once
#include "game/core/SerializableDictionary.h"
#include "game/hole/FallingObject.h"
#include "game/system/RemoteConfig.h"

namespace game {

class HoleTrigger;
struct GameFinishedSignal;

struct UnblockerConfig : RemoteConfig {
  bool Enabled = false;
  std::string ConfigName = "Control";  // in the list below
  bool TrackAnalytics = false;
  float AnalyticsStuckTimeThreshold = 3;  // seconds
  void Describe(Fields&) override;
};

class HoleUnblockerConfig : public Asset {
public:
  bool m_enabled = false, m_enableLogging = false;
  int m_minObjectSize = 1, m_maxSizeDifference = 3;              // whom it watches: bigger than this, and nearly as big as the hole
  float m_minHoleLevelYDepth = 0.5f, m_maxHoleLevelYDepth = 11;  // so deep something counts as inside, by the hole's level
  float m_minHoleLevelMovementDelta = 1, m_maxHoleLevelMovementDelta = 1;  // less at one look than at the last: it is stuck
  float m_updateInterval = 0.25f;
  bool m_bounceEnabled = true;
  float m_forceApplicationCooldown = 1, m_primaryDelay = 1, m_primaryForce = 10, m_extraForcePerSecond = 1, m_maxBounceForce = 20;
  bool m_applyPhysicMaterial = false;
  Ref<PhysicsMaterial> m_physicMaterial;
  bool m_spitEnabled = true;
  std::string m_spitSoundName = "collect_gem";
  bool m_applyToAllNearby = false;
  float m_spitDelay = 3, m_spitCooldown = 10, m_spitForce = 10, m_spitExtraForceMassFactor = 0.275f, m_spitAnglePower = 2;
  float m_spitSizeChange = 0, m_spitSizeChangeDuration = 0;
  bool m_forceEatEnabled = true;
  float m_minimumYDepth = 5, m_forceEatDelay = 5, m_forceShrinkSpeed = 100;
  void Describe(Fields&) override;
};

class HoleUnblockerConfigList : public Asset {
public:
  SerializableDictionary<std::string, Ref<HoleUnblockerConfig>> m_configs;
  void Describe(Fields&) override;
};

// Frees what is wedged in the player's hole: bounces it, then throws it out; what lies deep below is made to vanish.
class HoleUnblocker : public Component {
public:
  bool EnabledDebug = true;
  Event<> OnSpit;
  void Init(Hole&, HoleTrigger&);
  bool IsEnabled() const;
  float GetHoleYPosDepth() const, GetCurrentMovementMinimum() const;
  bool IsValid(const Ref<FallingObject>&) const;

  void OnEnabled() override;
  void OnDisabled() override;

private:
  struct FallingObjectStuckReference {
    Ref<game::FallingObject> FallingObject;
    float LastLowestY, StuckDuration = 0, TimeInHole = 0;
  };
  struct UnblockerAnalyticsEvent {
    std::string ObjectName;
    int HoleLevel;
    float StuckDuration;
  };
  void Begin();
  void Watch(FallingObject&);
  void Release(FallingObject&);
  Task<> Monitor(Token);
  void LookAtAll();
  void Unblock();
  bool Bounce(FallingObjectStuckReference&, Vec3 steering);  // false: not now
  void Spit();
  Task<> ChangeSize(Ref<FallingObject>);
  void ForceEat();
  Task<> Shrink(Ref<FallingObject>);
  void OnGameFinished(const GameFinishedSignal&);
  float HoleHeight() const;
  void Tell(const std::string& text) const;
  Ref<HoleTrigger> m_parentTrigger;
  Ref<Hole> m_parentHole;
  Ref<HoleUnblockerConfig> m_localConfig;
  Ptr<UnblockerConfig> m_remoteConfig;
  std::vector<FallingObjectStuckReference> m_trackedObjects;
  std::vector<UnblockerAnalyticsEvent> m_analyticsTrackedObjects;
  double m_nextBounce = 0, m_nextSpit = 0;  // not before
  CancelSource m_monitoring;
};

}  // namespace game
