#pragma once
#include "engine/base/Fields.h"

namespace game {
using namespace engine;

// Settings of a feature that remote configuration can change. The members' own values are the defaults.
struct RemoteConfig : Object {
  virtual void Initialize() {}                          // once the fields are read: derives what they mean
  virtual bool SyncWithOrvane() const { return true; }  // false: keeps its defaults, whatever is configured
};

}  // namespace game
