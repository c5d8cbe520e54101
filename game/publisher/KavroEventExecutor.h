#pragma once
#include <functional>
#include <mutex>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Brings what the advert network's threads tell to ours, once a frame. It exists only when we start the network ourselves.
class KavroEventExecutor : public Component {
public:
  static void InitializeIfNeeded();
  static void ExecuteOnMainThread(std::function<void()> action);  // from any thread; waits for the next frame

private:
  void OnFrame() override;
};

}  // namespace game
