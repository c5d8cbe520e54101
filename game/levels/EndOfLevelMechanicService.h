/*
 * Holds which mechanic follows the level's goals, together with the handler that runs it. Type and
 * handler are set separately from outside, and the Has methods look at the type alone.
 */
#pragma once
#include "game/levels/EndOfLevelType.h"
#include "game/levels/IEndofLevelMechanicHandler.h"

namespace game {

// What follows the goals of this level.
class EndOfLevelMechanicService : public Object, public virtual IService {
public:
  // The type needs its namespace here because the member bears the same name.
  game::EndOfLevelType EndOfLevelType = EndOfLevelType::None;
  Ptr<IEndofLevelMechanicHandler> CurrentEndOfLevelMechanicHandler;  // always there
  bool HasEndOfLevelMechanic() const { return EndOfLevelType != EndOfLevelType::None; }
  bool HasBonusEndOfLevelMechanic() const { return EndOfLevelType == EndOfLevelType::Bonus; }
  bool HasFeverTimeEndOfLevelMechanic() const { return EndOfLevelType == EndOfLevelType::FeverTime; }
  void Dispose() override {
    if (CurrentEndOfLevelMechanicHandler) CurrentEndOfLevelMechanicHandler->Dispose();
  }
};

}  // namespace game
