#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
using namespace engine;

// What is remembered of each offer that is there for a limited time.
struct OffersServicePersistentData {
  std::vector<Json> Offers;
  bool operator==(const OffersServicePersistentData&) const = default;
  void Describe(Fields& f) { f(NAMED(Offers)); }
};

}  // namespace game
