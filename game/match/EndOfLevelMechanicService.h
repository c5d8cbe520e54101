/*
 * Declares the service that keeps a level's end type next to the handler for it, and the asset
 * with the tuning. The Has methods compare the type alone and don't look at the handler.
 */
#pragma once
#include "engine/scene/Asset.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/EndOfLevelType.h"
#include "game/match/IEndofLevelMechanicHandler.h"

namespace game {

class EndOfLevelMechanicData : public Asset {  // the tuning of each mechanic
public:
  // Keyed by type. The values are plain assets, so a reader has to cast to the config class it
  // expects.
  SerializableDictionary<EndOfLevelType, Ref<Asset>> m_endOfLevelMechanicsConfigDict;
  void Describe(Fields&) override;
};

// Makes the handler of this level's mechanic.
class EndOfLevelMechanicService : public Object, public virtual IService {
public:
  explicit EndOfLevelMechanicService(Ref<EndOfLevelMechanicData>);
  void Dispose() override;
  // Settled in the constructor; stays None without a current level.
  game::EndOfLevelType EndOfLevelType = EndOfLevelType::None;
  Ptr<IEndofLevelMechanicHandler> CurrentEndOfLevelMechanicHandler;  // always there
  bool HasEndOfLevelMechanic() const { return EndOfLevelType != EndOfLevelType::None; }
  bool HasBonusEndOfLevelMechanic() const { return EndOfLevelType == EndOfLevelType::Bonus; }
  bool HasFeverTimeEndOfLevelMechanic() const { return EndOfLevelType == EndOfLevelType::FeverTime; }

private:
  Ptr<IEndofLevelMechanicHandler> CreateHandler();
  Ref<EndOfLevelMechanicData> m_data;
};

}  // namespace game
