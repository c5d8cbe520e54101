#pragma once
#include <string>

#include "engine/base/Json.h"

namespace game {
using namespace engine;

// Reports what the player does in an event.
class LiveEventAnalyticsProvider {
public:
  explicit LiveEventAnalyticsProvider(std::string eventType) : m_eventType(std::move(eventType)) {}
  void SetUniqueId(std::string uniqueId) { m_uniqueId = std::move(uniqueId); }
  void TrackOnJoin() const, TrackOnFinish(int rank) const, TrackOnScoreChanged(int scoreDiff, int rank) const;

private:
  void Track(const char* name, Json properties) const;
  std::string m_eventType, m_uniqueId;  // the id: none before a join in this run
};

}  // namespace game
