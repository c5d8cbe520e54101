/*
 * Shows a native message box through Java and brings its closing back as a call. ShowMessage finds
 * the manager component or makes one; the manager queues the callback, calls the Java class, and
 * empties the queue in OnPopupClosed.
 */
#include "game/core/AndroidPopup.h"

#include "engine/base/Log.h"
#include "sdk/Java.h"

namespace game {

using Manager = AndroidPopup::AndroidPopupCallbackManager;
constexpr const char* ObjectName = "Marrowfen.AndroidPopupCallbackManager";  // the system sends its answer there

void AndroidPopup::ShowMessage(const std::string& title, const std::string& message, const std::string& ok,
                               std::function<void()> callback) {
  Ref<Manager> manager = FindFirst<Manager>();
  if (!manager) {
    const Ref<SceneObject> object = SceneObject::Make(ObjectName);
    // Waiting callbacks live in this component, so it has to outlast a scene change while a box is
    // open.
    object->KeepAcrossLoads();
    manager = object->Add<Manager>();
  }
  manager->ShowMessagePopup(title, message, ok, std::move(callback));
}

void Manager::ShowMessagePopup(const std::string& title, const std::string& message, const std::string& ok,
                               std::function<void()> callback) {
  m_callbacks.push_back(std::move(callback));
  try {
    sdk::JavaClass(CLASS_NAME)->Call("ShowMessagePopup", title, message, ok);
  } catch (const std::exception&) {
    Report(std::current_exception(), "the system's message box");
  }
}

void Manager::OnPopupClosed() {
  // The list is emptied before the first call, so a callback that opens another box adds to a
  // fresh list and does not disturb this loop.
  for (const std::function<void()>& callback : std::exchange(m_callbacks, {}))
    if (callback) callback();
}

void Manager::Describe(Fields& f) { f.Operation<&Manager::OnPopupClosed>("OnPopupClosed"); }

}  // namespace game
