#pragma once
#include "game/core/IService.h"

namespace game {

// The breaks within a match. Whoever shows them ends each with BaseGameManager::HalfTimeDone.
struct HalfTimeService : virtual IService {
  virtual bool IsHalfTimeEnabled() const = 0;
  virtual int CountdownSeconds() const = 0;
  virtual void ShowHalfTime(int timeLeft) = 0;  // in each second of the countdown; 0: the break begins
  virtual void HideHalfTime(bool fireEvent) = 0;
};

}  // namespace game
