/*
 * Ties moments of animation clips to code. A signal is an asset, a container lists the signals of
 * a clip, and a receiver maps each signal to its listeners. The asset itself is the key, not its
 * Description, so the clip and the listener must refer to the same one.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/motion/AnimationClip.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

// A moment of a clip that code can wait for.
class AnimationSignal : public Asset {
public:
  Ref<AnimationClip> Clip;
  std::string Description;
  void SetClip(Ref<AnimationClip> clip) { Clip = std::move(clip); }
  void Describe(Fields& fields) override { fields(NAMED(Clip))(NAMED(Description)); }
};

class AnimationSignalContainer : public Asset {  // those of one clip
public:
  Ref<AnimationClip> Clip;
  const std::vector<Ref<AnimationSignal>>& Signals() const { return _signals; }
  void Initialize(Ref<AnimationClip> clip);
  void AddSignal(Ref<AnimationSignal>);
  void RemoveSignal(Ref<AnimationSignal>);
  void Describe(Fields& fields) override { fields(NAMED(Clip))(NAMED(_signals)); }

private:
  std::vector<Ref<AnimationSignal>> _signals;
};

// Stands on the animated object; its clips call Register.
class AnimationSignalReceiver : public Component {
public:
  void Register(Ref<AnimationSignal>);
  void AddListener(Ref<AnimationSignal>, Handler<>);
  void RemoveListener(Ref<AnimationSignal>, const Handler<>&);
  // Only the operation is described, not the table, so listeners have to be added by code.
  void Describe(Fields& fields) override { fields.Operation<&AnimationSignalReceiver::Register>("Register"); }

private:
  // The events are held by shared pointers so that one can outlive a change of the table while it
  // is being raised.
  OrderedMap<Ref<AnimationSignal>, std::shared_ptr<Event<>>> m_signalTable;
};

}  // namespace game
