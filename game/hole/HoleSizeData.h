#pragma once
#include "engine/base/Vectors.h"
#include "game/core/ConfigDependentObjectWrapper.h"

namespace game {

// How wide and how fast a hole of each level is.
struct HoleSizeConfig {
  int MinLevel = 1, MaxLevel = 20;
  Vec2 m_MinMaxSpeed{0.65f, 2.5f};  // at the lowest and the highest level, unless remote values count
  Vec2 m_MinMaxSize{2, 40};

  int GetLevel(int level) const;  // clamped
  float GetLevelPercent(int level) const;
  float GetSpeed(int level) const;
  float GetSize(int level) const;
  void Describe(Fields&);
};

class HoleSizeData : public ConfigDependentObjectWrapper<HoleSizeConfig> {
public:
  static constexpr const char* c_DefaultConfig = "Default";
  int GetLevel(int level) { return Get().GetLevel(level); }
  float GetLevelPercent(int level) { return Get().GetLevelPercent(level); }
  float GetSpeed(int level) { return Get().GetSpeed(level); }
  float GetSize(int level) { return Get().GetSize(level); }
  int MinLevel() { return Get().MinLevel; }
  int MaxLevel() { return Get().MaxLevel; }

protected:
  std::string GetCurrentConfigID() const override;
};

}  // namespace game
