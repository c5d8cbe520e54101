#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// The system's own box with a message and one button.
struct AndroidPopup {
  static void ShowMessage(const std::string& title, const std::string& message, const std::string& ok, std::function<void()> callback);
  class AndroidPopupCallbackManager;
};

// Hears from the system that a box was closed; then everybody who waits is called.
class AndroidPopup::AndroidPopupCallbackManager : public Component {
public:
  static constexpr const char* CLASS_NAME = "com.marrowfen.nativepopup.PopupManager";
  void ShowMessagePopup(const std::string& title, const std::string& message, const std::string& ok, std::function<void()> callback);
  void OnPopupClosed();
  void Describe(Fields&) override;

private:
  std::vector<std::function<void()>> m_callbacks;
};

}  // namespace game
