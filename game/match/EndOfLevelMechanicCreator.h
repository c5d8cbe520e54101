#pragma once
#include "engine/scene/Asset.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/EndOfLevelMechanicService.h"

namespace game {

class EndOfLevelMechanicData : public Asset {  // the tuning of each mechanic
public:
  SerializableDictionary<EndOfLevelType, Ref<Asset>> m_endOfLevelMechanicsConfigDict;
  void Describe(Fields&) override;
};

// Makes the handler of this level's mechanic.
class EndOfLevelMechanicCreator : public EndOfLevelMechanicService {
public:
  explicit EndOfLevelMechanicCreator(Ref<EndOfLevelMechanicData>);

private:
  Ptr<IEndofLevelMechanicHandler> CreateHandler(const EndOfLevelMechanicData*);
};

}  // namespace game
