/*
 * Holds the reward tables as an asset, and a wrapper that asks for the config called Default.
 */
#pragma once
#include "game/core/ConfigDependentObjectWrapper.h"

namespace game {

// The coins that a match gives by final rank, the first place first.
class EndGameResourceRewardController : public Asset {
public:
  std::vector<int> m_GameEndRewards{50, 30, 20, 15, 10, 8, 5};
  std::vector<int> m_SpeedRunGameEndRewards{100, 50, 30, 20, 8, 5, 1, 0};
  std::vector<int> m_BattleRoyaleGameEndRewards{30, 20, 15, 10, 8, 6, 4, 3, 2, 1, 0};
  std::vector<int> m_SpecialOfferV2{100};
  // The index wraps round: with a table of {100, 200} an i of 3 gives 200. The empty table is
  // caught first, as the modulo would divide by zero.
  int GetSpecialOfferV2Resources(int i) const { return m_SpecialOfferV2.empty() ? 0 : m_SpecialOfferV2[i % m_SpecialOfferV2.size()]; }
  void Describe(Fields&) override;
};

class EndGameRewardControllerWrapper : public ConfigDependentObjectWrapper<Ref<EndGameResourceRewardController>> {
protected:
  std::string GetCurrentConfigID() const override { return "Default"; }
};

}  // namespace game
