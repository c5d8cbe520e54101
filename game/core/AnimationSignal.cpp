/*
 * Edits the list of signals that belongs to a clip, and passes a raised signal on to its
 * listeners. AddListener makes an event for a signal on first use, and Register looks that event
 * up and raises it; a signal nobody listens to is ignored.
 */
#include "game/core/AnimationSignal.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace game {

void AnimationSignalContainer::Initialize(Ref<AnimationClip> clip) {
  Clip = std::move(clip);
  _signals.clear();
}

void AnimationSignalContainer::AddSignal(Ref<AnimationSignal> signal) {
  // Null and a signal already listed are skipped silently.
  if (signal && std::find(_signals.begin(), _signals.end(), signal) == _signals.end()) _signals.push_back(signal);
}

void AnimationSignalContainer::RemoveSignal(Ref<AnimationSignal> signal) { std::erase(_signals, signal); }

void AnimationSignalReceiver::Register(Ref<AnimationSignal> signal) {
  // The temporary copy of the pointer keeps the event alive until Raise returns, even if a
  // listener changes the table meanwhile.
  if (const std::shared_ptr<Event<>>* listeners = m_signalTable.Find(signal)) std::shared_ptr(*listeners)->Raise();
}

void AnimationSignalReceiver::AddListener(Ref<AnimationSignal> signal, Handler<> listener) {
  if (!signal || listener == Handler<>())
    return Log::Write(LogType::Error, "Attempted to add a null signal or listener to AnimationSignalReceiver.");
  std::shared_ptr<Event<>>& listeners = m_signalTable[signal];
  if (!listeners) listeners = std::make_shared<Event<>>();
  listeners->Add(std::move(listener));
}

void AnimationSignalReceiver::RemoveListener(Ref<AnimationSignal> signal, const Handler<>& listener) {
  if (!signal || listener == Handler<>())
    return Log::Write(LogType::Error, "Attempted to remove a null signal or listener to AnimationSignalReceiver.");
  if (const std::shared_ptr<Event<>>* listeners = m_signalTable.Find(signal)) (*listeners)->Remove(listener);
}

}  // namespace game
