#pragma once
#include "engine/base/Json.h"
#include "engine/base/OrderedMap.h"

namespace game {
using namespace engine;

// Tells the publisher that something happened in the running match, and how far it was: seconds, the hole's level, the goals' share.
void TrackMatchMoment(const std::string& eventName, Json context = Json::object());

// The value of the highest level up to this one; nullptr: there is none.
template <class T> const T* ValueUpTo(const OrderedMap<int, T>& byLevel, int level) {
  for (; level >= 0; --level)
    if (const T* value = byLevel.Find(level)) return value;
  return nullptr;
}

}  // namespace game
