#pragma once
#include <exception>

#include "game/core/IService.h"

namespace game {

// Where errors go that somebody caught and can't handle.
struct ILoggerExceptionService : virtual IService {
  virtual void LogException(std::exception_ptr) = 0;
};

}  // namespace game
