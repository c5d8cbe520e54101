#pragma once
#include <deque>
#include <string>

#include "game/core/IService.h"

namespace game {

// What is counted from the start of the program to its end.
class SessionService : public Object, public virtual IService {
public:
  int HomeScreenViewsThisSession = 0, HomeSceneViewsThisSession = 0;
  std::deque<std::string> HomeScreenPostponedTriggerIds;  // popups that wait for the next visit
  void Dispose() override {}
};

}  // namespace game
