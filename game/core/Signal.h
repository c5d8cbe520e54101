#pragma once
#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/scene/PerRun.h"

namespace game {
using namespace engine;

// Lets rooms hang work on an occasion without knowing each other. Each callback is there at most once.
template <class Occasion> class Signal {
public:
  static void Register(const Handler<>& callback) {
    s_callbacks->Remove(callback);
    s_callbacks->Add(callback);
  }
  static void Unregister(const Handler<>& callback) { s_callbacks->Remove(callback); }
  static void Fire() { s_callbacks->Raise(); }

private:
  static inline PerRun<Event<>> s_callbacks;
};

struct Upkeep {};  // a quiet moment, for housekeeping

struct TimelyGarbageCollection {
  static void RegisterGarbageCollectionToUpkeep() { Signal<Upkeep>::Register(DeleteOwnerless); }
};

}  // namespace game
