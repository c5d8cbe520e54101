#pragma once
#include "game/core/IService.h"

namespace game {

struct IFallinbObjectsRestrictionsService : virtual IService {
  virtual int MinFallingObjectSizeThatCanBeSpawned() const = 0;  // what requires more may still come
};

}  // namespace game
