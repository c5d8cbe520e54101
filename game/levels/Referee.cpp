/*
 * Holds the current match and two static events, one of each per run, so listeners can subscribe
 * without having a Referee at hand.
 */
#include "game/levels/Referee.h"

#include "engine/scene/PerRun.h"

namespace game {

static PerRun<Ref<Referee>> s_instance;

Ref<Referee> Referee::Instance() { return *s_instance; }

void Referee::OnCreated() { *s_instance = this; }

Event<int, FallingObject&>& Referee::OnCollect() {
  static PerRun<Event<int, FallingObject&>> s_event;
  return *s_event;
}

Event<Hole&>& Referee::OnLocalPlayerSetup() {
  static PerRun<Event<Hole&>> s_event;
  return *s_event;
}

}  // namespace game
