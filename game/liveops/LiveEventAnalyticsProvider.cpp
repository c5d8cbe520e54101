#include "game/liveops/LiveEventAnalyticsProvider.h"

#include "engine/base/Json.h"
#include "game/system/Brindle.h"

namespace game {

void LiveEventAnalyticsProvider::Track(const char* name, Json properties) const {
  Json all = {{"live_ops_event_type", m_eventType}, {"live_ops_event_id", m_uniqueId.empty() ? Json() : Json(m_uniqueId)}};
  all.update(properties);
  Brindle::TrackCustomEvent(name, std::move(all), "custom");
}

void LiveEventAnalyticsProvider::TrackOnJoin() const { Track("live_ops_event_join", Json::object()); }
void LiveEventAnalyticsProvider::TrackOnFinish(int rank) const { Track("live_ops_event_finish", {{"rank", rank}}); }
void LiveEventAnalyticsProvider::TrackOnScoreChanged(int scoreDiff, int rank) const {
  Track("live_ops_event_score", {{"score_diff", scoreDiff}, {"total_score", rank}});
}

}  // namespace game
