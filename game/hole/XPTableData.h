#pragma once
#include "game/core/ConfigDependentObjectWrapper.h"

namespace game {

class FallingObject;

// What a hole needs to grow, and what it gets for what it eats.
struct XPConfigEntry {
  static const std::vector<int> s_PointsPerSizeTable;  // by an object's points
  int m_StartSize = 1;
  std::vector<int> m_XPTable = {0,  10, 17, 24,  31,  38,  45,  52,  59,  66, 73,
                                80, 87, 94, 101, 108, 115, 122, 129, 136, -1, -1};  // from each level to the next; -1: the top
  void Describe(Fields&);
};

class XPTableData : public ConfigDependentObjectWrapper<XPConfigEntry> {
public:
  static constexpr const char* c_DefaultConfig = "Default";
  int StartSize() { return Get().m_StartSize; }
  int GetXPRequired(int level);   // -1: it grows no more
  void ResolveAndCacheXPTable();  // for this match
  int GetPointsForEatingObject(const FallingObject&);

protected:
  std::string GetCurrentConfigID() const override;

private:
  std::vector<int> m_resolvedXPTable;
};

}  // namespace game
