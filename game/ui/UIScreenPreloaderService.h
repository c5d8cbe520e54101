#pragma once
#include "engine/base/Task.h"
#include "game/core/IService.h"

namespace game {

// Loads ahead of need the screens that others name when asked.
class UIScreenPreloaderService : public Object, public virtual IService {
public:
  Task<> PreloadScreens();
  void Dispose() override {}
};

}  // namespace game
