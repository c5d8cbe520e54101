#pragma once
#include "engine/base/Task.h"
#include "game/core/IService.h"

namespace game {

// Offers that would ask for money. The game sells nothing, so each answers that there is none.

struct AdOrPayService : Object, virtual IService {  // to pay instead of seeing an advert
  bool CanShowOffer() const { return false; }
  Task<bool> ShowOfferAndWaitForResultAsync(Token = {}) { co_return false; }  // whether he paid
  void Dispose() override {}
};

struct OffersService : Object, virtual IService {  // those that end at a time
  void Dispose() override {}
};

struct IAPCurrencyConversionService : Object, virtual IService {
  bool CanConvert() const { return false; }
  void Dispose() override {}
};

}  // namespace game
